import { expect, it } from 'vitest'
import { accounts } from '../accounts'
import { TestClient } from '../testClient'

it.each([
  { type: 'image/png', isKept: true },
  { type: 'image/SVG+xml', isKept: false },
  { type: 'image/png, text/html', isKept: false },
  { type: 'text/html', isKept: false },
])('keeps an upload of the type $type: $isKept', async ({ type, isKept }) => {
  const client = new TestClient()
  await client.signIn(accounts.shop.employee)
  const { data } = await client.request('POST', '/aws/presignedUpload', { body: { fileName: crypto.randomUUID() } })
  await fetch(data.uploadUrl, { method: 'PUT', headers: { 'Content-Type': type }, body: '<script></script>' })
  const { headers } = await fetch(data.url)
  expect(headers.get('Content-Type')).toBe(isKept ? type : 'application/json')
  if (isKept) expect(headers.get('X-Content-Type-Options')).toBe('nosniff')
})
