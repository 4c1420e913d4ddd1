import { expect, it } from 'vitest'
import {
  changeCurrency,
  createMerchantBrandForm,
  createMerchantModifyPayload,
  getCurrencyCodeOptions,
  isCurrencyCodeValid,
  isCurrencySymbolValid,
} from './merchantBrandForm'

it('offers every currency under its name in the language', () => {
  const options = getCurrencyCodeOptions()
  expect(options).toHaveLength(178)
  expect(options[0]).toEqual({ value: 'AED', label: 'AED — United Arab Emirates Dirham' })
  expect(getCurrencyCodeOptions('zh-CN').find(({ value }) => value === 'CNY')?.label).toBe('CNY — 人民币')
  expect(getCurrencyCodeOptions('no locale')[0]?.label).toBe('AED')
  expect([' usd ', 'ABC', '', undefined].map(isCurrencyCodeValid)).toEqual([true, false, false, false])
  expect(['$', ' ', null].map(isCurrencySymbolValid)).toEqual([true, false, false])
})

it.each([
  { from: 'USD', symbol: '$', to: 'EUR', becomes: '€' },
  { from: 'USD', symbol: '', to: 'SAR', becomes: 'ر.س' },
  { from: 'USD', symbol: 'US$', to: 'EUR', becomes: 'US$' },
])('with $symbol for $from, the symbol becomes $becomes for $to', ({ from, symbol, to, becomes }) => {
  const form = { CurrencyCode: from, CurrencySymbol: symbol }
  changeCurrency(form, to)
  expect(form).toEqual({ CurrencyCode: to, CurrencySymbol: becomes })
})

it('edits a copy of the brand and sends back what may change', () => {
  const merchant = {
    MerchantDesc: 'Salon',
    Mobile: '1',
    LogoUrl: 'logo.png',
    CurrencySymbol: ' $ ',
    CurrencyCode: 'usd',
  }
  const form = createMerchantBrandForm(merchant)
  expect(form).toEqual({ ...merchant, Mail: '', LogoUrl: ['logo.png'], CurrencySymbol: '$', CurrencyCode: 'USD' })
  const { MerchantDesc, LogoUrl } = merchant
  expect(createMerchantModifyPayload(form)).toEqual({ MerchantDesc, LogoUrl, CurrencySymbol: '$', CurrencyCode: 'USD' })
  expect(JSON.stringify(createMerchantModifyPayload(createMerchantBrandForm()))).not.toContain('LogoUrl')
})
