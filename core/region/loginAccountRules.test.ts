/*
 * Fixes how typed phone numbers become login accounts and which calling countries the login
 * offers. The first table holds hand-picked inputs, and the test after it runs the phone library's
 * own example numbers through the same function. The rest covers filtering the countries and
 * choosing one of them.
 */
import examples from 'libphonenumber-js/examples.mobile.json'
import { getCountries, getCountryCallingCode } from 'libphonenumber-js/mobile'
import { expect, it } from 'vitest'
import { buildLoginAccount, enabledCallingCountries, resolveLoginCallingCountry } from './loginAccountRules'

// The length decides whether the calling code is already there. For India 9123456789 has 10
// digits, fewer than 2 + 10, so 91 is put in front; 919123456789 has 12 and stays. A leading + or
// 00 overrules the chosen country, as with the American number typed under GB. Mainland accounts
// drop their 86.
it.each([
  ['CN', '86', ' 138 0013-8000 ', '13800138000'],
  ['US', '+1', '(212) 555-0123', '12125550123'],
  ['US', '+1', '12125550123', '12125550123'],
  ['US', '+1', '1234567', '11234567'], // too short to hold the calling code already
  ['US', '', '2125550123', '2125550123'],
  ['US', '1', ' Ann@Example.com ', 'Ann@Example.com'],
  [undefined, undefined, '2125550123', '2125550123'],
  // A national number may begin with the digits of its own calling code.
  ['IN', '91', '9123456789', '919123456789'],
  ['IN', '91', '919123456789', '919123456789'],
  ['BR', '55', '(55) 99123-4567', '5555991234567'],
  // Pasted from the phone's contacts.
  ['GB', '44', '+44 7911 123456', '447911123456'],
  ['GB', '44', '+44 (0)7911 123456', '447911123456'],
  ['GB', '44', '+1 212.555.0123', '12125550123'],
  ['CN', '86', '\u202a+86 138\u20110013\u20118000\u202c', '13800138000'],
  // Dialled from abroad, and typed on an Arabic or a Persian keyboard.
  ['GB', '44', '0044 7911 123456', '447911123456'],
  ['AE', '971', '٠٠٩٧١ ٥٠ ١٢٣ ٤٥٦٧', '971501234567'],
  ['AE', '971', '۵۰۱۲۳۴۵۶۷', '971501234567'],
  // The 0 that is dialled within a country has always been part of the account.
  ['GB', '44', '07911 123456', '4407911123456'],
])('signs in from %s (%s) with %s as %s', (country, callingCode, input, account) => {
  expect(buildLoginAccount(country, callingCode, input)).toBe(account)
})

// Types each example in three ways: national, with the calling code, and with "+" as well. All
// must give the same account. China is left out because its accounts don't carry the code.
it('takes the numbers of every country abroad with and without the calling code', () => {
  const wrong = getCountries().filter((country) => {
    const callingCode = getCountryCallingCode(country)
    const account = callingCode + examples[country]
    const typed = [examples[country], account, `+${account}`]
    return country !== 'CN' && typed.some((text) => buildLoginAccount(country, callingCode, text) !== account)
  })
  // Comparing a list instead of a flag makes a failure name the countries concerned.
  expect(wrong).toEqual([])
})

const country = (countryCode: string, callingCode = '1', smsRegistrationEnabled = true) => ({
  countryCode,
  callingCode,
  smsRegistrationEnabled,
})

it('offers countries that get text messages and have a calling code', () => {
  const enabled = country('US')
  // Three entries drop out: the missing one, the one without text messages and the one with an
  // empty calling code.
  expect(enabledCallingCountries([undefined, country('FR', '33', false), country('DE', ''), enabled])).toEqual([
    enabled,
  ])
  expect(enabledCallingCountries(undefined)).toEqual([])
})

// Codes are trimmed and capitalized before they are compared. FR is listed but gets no text
// messages, so the choice falls to CN, or to the first enabled country when CN isn't there. With
// no countries the result is an empty string.
it.each([
  [[country('US'), country('cn')], 'us ', 'US'],
  [[country('US'), country('cn'), country('FR', '33', false)], 'FR', 'CN'],
  [[country('us'), country('DE')], 'FR', 'US'],
  [[], 'FR', ''],
])('chooses among %j for %s: %s', (countries, requested, chosen) => {
  expect(resolveLoginCallingCountry(countries, requested)).toBe(chosen)
})
