import { expect, it } from 'vitest'
import { buildLoginAccount, enabledCallingCountries, resolveLoginCallingCountry } from './loginAccountRules'

it.each([
  ['CN', '86', ' 138 0013-8000 ', '13800138000'],
  ['US', '+1', '(212) 555-0123', '12125550123'],
  ['US', '+1', '12125550123', '12125550123'],
  ['US', '+1', '1234567', '11234567'], // too short to hold the calling code already
  ['US', '', '2125550123', '2125550123'],
  ['US', '1', ' Ann@Example.com ', 'Ann@Example.com'],
  [undefined, undefined, '2125550123', '2125550123'],
])('signs in from %s (%s) with %s as %s', (country, callingCode, input, account) => {
  expect(buildLoginAccount(country, callingCode, input)).toBe(account)
})

const country = (countryCode: string, callingCode = '1', smsRegistrationEnabled = true) => ({
  countryCode,
  callingCode,
  smsRegistrationEnabled,
})

it('offers countries that get text messages and have a calling code', () => {
  const enabled = country('US')
  expect(enabledCallingCountries([undefined, country('FR', '33', false), country('DE', ''), enabled])).toEqual([
    enabled,
  ])
  expect(enabledCallingCountries(undefined)).toEqual([])
})

it.each([
  [[country('US'), country('cn')], 'us ', 'US'],
  [[country('US'), country('cn'), country('FR', '33', false)], 'FR', 'CN'],
  [[country('us'), country('DE')], 'FR', 'US'],
  [[], 'FR', ''],
])('chooses among %j for %s: %s', (countries, requested, chosen) => {
  expect(resolveLoginCallingCountry(countries, requested)).toBe(chosen)
})
