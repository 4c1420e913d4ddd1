/*
 * Covers the brand name in texts and nested content, the name shown before and after login, and
 * the currency symbol of a record. Text for mainland merchants has to come back unchanged.
 */
import { expect, it } from 'vitest'
import {
  localizeMerchantBrand,
  localizeMerchantBrandContent,
  loginBrandName,
  merchantBrandName,
  resolveCurrencySymbol,
} from './merchantBrandRules'

// QLPJs stays because the short form must be a whole word, and Qilan alone stays because it needs
// one of its known endings.
it.each([
  ['欢迎使用栖岚铺记，棲嵐舖記', '欢迎使用Lumra，Lumra'],
  ['Open qlpj now, not QLPJs', 'Open Lumra now, not QLPJs'],
  ['Qilan  Smart Advisor and Qilan Intelligence', 'Lumra and Lumra'],
  ['Qilan - Puji, QILANPUJI, Qilan', 'Lumra, Lumra, Qilan'],
  ['치란 스마트어드바이저, 치란푸지, 시란푸지', 'Lumra, Lumra, Lumra'],
])('names the brand for merchants abroad: %s', (text, abroad) => {
  // A missing or empty country counts as abroad here, although the picture storage treats it as
  // mainland.
  expect([undefined, '', 'HK'].map((country) => localizeMerchantBrand(text, country))).toEqual([abroad, abroad, abroad])
  expect(localizeMerchantBrand(text, ' cn ')).toBe(text)
})

it('reaches the texts inside lists and records, and nothing else', () => {
  const date = new Date(0)
  const content = { title: 'QLPJ', steps: ['QLPJ', 1, null, { text: 'QLPJ' }], date }
  const abroad = localizeMerchantBrandContent(content, 'US')
  expect(abroad).toEqual({ title: 'Lumra', steps: ['Lumra', 1, null, { text: 'Lumra' }], date })
  // A Date is no plain record, so the very same object is passed on, while the list and records
  // around it are copied.
  expect(abroad.date).toBe(date)
  expect(content.title).toBe('QLPJ')
})

it('names the brand by country, and by language before the login', () => {
  expect([' cn ', 'US', null].map(merchantBrandName)).toEqual(['栖岚铺记', 'Lumra', 'Lumra'])
  // Language codes are trimmed but must match in case, so zh-hk gets the overseas name.
  expect(['zh-CN', ' zh-TW ', 'zh-HK', 'zh-MO', 'zh-hk', undefined].map(loginBrandName)).toEqual([
    '栖岚铺记',
    '棲嵐舖記',
    '棲嵐舖記',
    'Lumra',
    'Lumra',
    'Lumra',
  ])
})

// The rows follow the order of the sources: own symbol, currency code, then country. CAD isn't in
// the table and gets its "$" from Intl; CHF has no short symbol there, so the code itself is
// shown.
it.each([
  [{ CurrencySymbol: ' Fr. ', CurrencyCode: 'USD' }, 'Fr.'],
  [{ CurrencySymbol: ' ', CurrencyCode: 'JPY' }, '\uffe5'],
  [{ CurrencyCode: ' cny ' }, '\u00a5'],
  [{ RegisterCountry: 'DE' }, '€'],
  [{ RegisterCountry: '', RegionCode: 'us' }, '$'],
  [{ CurrencyCode: 'CAD' }, '$'],
  [{ CurrencyCode: 'CHF' }, 'CHF'],
  [{ CurrencyCode: 'no code' }, 'NO CODE'],
  [{ RegisterCountry: 'CH' }, '¤'],
  [{ registerCountry: 'CN' } as object, '¤'], // a session has its country under another name
  [undefined, '¤'],
])('shows the currency of %o as %s', (record, symbol) => {
  expect(resolveCurrencySymbol(record)).toBe(symbol)
})
