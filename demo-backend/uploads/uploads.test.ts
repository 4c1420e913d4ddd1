import { expect, it } from 'vitest'
import { accounts } from '../accounts'
import { TestClient } from '../testClient'

it('never replaces a picture, whatever name is asked for', async () => {
  const client = new TestClient()
  await client.signIn(accounts.shop.employee)
  const ask = () => client.request('POST', '/aws/presignedUpload', { body: { fileName: 'logo.png' } })
  const put = (address: string, body: string) =>
    fetch(address, { method: 'PUT', headers: { 'Content-Type': 'image/png' }, body })
  const [first, second] = [(await ask()).data, (await ask()).data]
  await put(first.uploadUrl, 'first')
  await put(second.uploadUrl, 'second')
  const { data: third } = await ask()
  await put(first.url + new URL(third.uploadUrl).search, 'third')
  expect(await (await fetch(first.url)).text()).toBe('first')
})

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
