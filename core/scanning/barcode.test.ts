// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { $barcode } from './barcode'
import { fakeBackend, fakeShell } from '../testing/fakes'

it.each([
  { code: ' 9787111213826 ', kind: 'isbn13', asks: ['/aliyun/isbn'] },
  { code: '6901234567892', kind: 'ean13', asks: ['/aliyun/barcode'] },
  { code: 7111213823, kind: 'isbn10', asks: ['/aliyun/isbn'] },
  { code: '711121382X', kind: 'unknown', asks: ['/aliyun/barcode'] },
  { code: '123456789', kind: 'unknown', asks: ['/aliyun/barcode'] },
  { code: '012345678905', kind: 'upca', asks: ['/aliyun/barcode'] },
  { code: ' ', kind: 'unknown', asks: [] },
])('takes "$code" for $kind', async ({ code, kind, asks }) => {
  fakeShell({ session: { token: 't' } })
  const paths = fakeBackend({})
  expect($barcode.detectBarcodeType(code)).toBe(kind)
  await $barcode.query(code)
  expect(paths).toEqual(asks)
})
