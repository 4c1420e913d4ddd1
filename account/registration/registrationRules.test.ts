/*
 * Tests the rules of registration without a backend: which country to begin with, which account
 * comes out of the form, what each step finds wrong and what is sent. Most cases start from one
 * complete form, shop, and change a few of its fields.
 */
import { expect, it } from 'vitest'
import { buildRegistrationRequest } from './registration'
import {
  emptyRegistration,
  registrationAccount,
  resolveDefaultCallingCountry,
  type RegistrationForm,
} from './registrationAccountRules'
import { validateAccountStep, validateStoreStep } from './registrationChecks'
import { filterRegistrationCountries, resolveRegistrationCountry } from './registrationCountryRules'
import type { Channel } from '@/core/backend/loginAccount'
import { isValidMail } from '@/core/values/mail'

const country = (countryCode: string, countryName: string, callingCode = '1', smsRegistrationEnabled = true) => ({
  countryCode,
  countryName,
  callingCode,
  smsRegistrationEnabled,
  timeZones: [],
})
/**
 * Germany gets no text messages: it can be the merchant's country, but not the calling country.
 */
const countries = [country('FR', 'France', '33'), country('US', 'United States'), country('DE', 'Germany', '49', false)]

// The choice comes first, then the detected country, then US, then the first in the list. 'CN' is
// not in the list and so leads to US; with France alone there is no US either, and an empty list
// gives ''.
it.each([
  { chosen: ' de ', detected: 'FR', code: 'DE' },
  { chosen: 'XX', detected: 'fr', code: 'FR' },
  { chosen: '', detected: 'CN', code: 'US' },
  { chosen: '', detected: undefined, list: [countries[0]!], code: 'FR' },
  { chosen: 'FR', detected: 'FR', list: [], code: '' },
])('begins with $code when "$chosen" was chosen and $detected detected', ({ chosen, detected, list, code }) => {
  expect(resolveRegistrationCountry(list ?? countries, chosen, detected)).toBe(code)
})

// 'us' is found through the country code, as it is not in the name "United States"; ' GERM' is
// found through the name.
it.each([
  { search: ' ', codes: ['FR', 'US', 'DE'] },
  { search: 'us', codes: ['US'] },
  { search: ' GERM', codes: ['DE'] },
])('finds $codes for "$search"', ({ search, codes }) => {
  expect(filterRegistrationCountries(countries, search).map(({ countryCode }) => countryCode)).toEqual(codes)
})

it('preselects a calling code only where text messages arrive', () => {
  // 'fr' is found in spite of its case. DE is in the list but without text messages, so it gives
  // '' just like no country at all.
  expect(['fr', 'DE', ''].map((code) => resolveDefaultCallingCountry(countries, code))).toEqual(['FR', '', ''])
})

/**
 * Passes both steps as it stands. It holds two numbers and a mail address at once, so the tests
 * can tell which of them was used; their spaces and signs show what is cleaned up.
 */
const shop: RegistrationForm = {
  ...emptyRegistration(),
  RegisterCountry: 'GB',
  TimeZoneIana: 'Europe/London',
  TimeZoneMssql: 'GMT Standard Time',
  MerchantDesc: 'Corner Shop',
  SysVersion: 'lingshou',
  StoreType: 400,
  UserName: 'Ann',
  mobile: ' 13800009999 ',
  localMobile: '(020) 7946-0000',
  mail: ' Ann@Corner.Example ',
  logNO: 'log',
  code: '1234',
  password: 'secret',
  password2: 'secret',
}

// In mainland China the number stays without a calling code, although 44 is handed in. Abroad,
// '(020) 7946-0000' loses its signs, keeps its leading zero and gets 44 in front: 4402079460000.
it.each<{ country: string; channel: Channel; account: string }>([
  { country: 'cn', channel: 'mobile', account: '13800009999' },
  { country: 'GB', channel: 'mobile', account: '4402079460000' },
  { country: 'GB', channel: 'mail', account: 'ann@corner.example' },
])('registers $account in $country', ({ country: RegisterCountry, channel, account }) => {
  expect(registrationAccount({ ...shop, RegisterCountry }, channel, country(RegisterCountry, '', '44'))).toBe(account)
})

it.each([
  { mail: ' A@b.co ', valid: true },
  { mail: 'a@b', valid: false },
  { mail: 'a@b.', valid: false },
  { mail: 'a@@b.co', valid: false },
  { mail: 'a b@c.co', valid: false },
  { mail: `${'a'.repeat(315)}@b.co`, valid: true },
  { mail: `${'a'.repeat(316)}@b.co`, valid: false },
])('$mail is an address: $valid', ({ mail, valid }) => {
  expect(isValidMail(mail)).toBe(valid)
})

it('asks for what the store step lacks, from the top down', () => {
  const complete = { ...shop }
  const order = ['UserName', 'StoreType', 'SysVersion', 'MerchantDesc', 'TimeZoneMssql', 'RegisterCountry'] as const
  // The fields are emptied from the bottom up and stay empty. Each newly emptied one stands above
  // all the earlier ones, so it is reported only if the checks run from the top down.
  const fields = order.map((name) => {
    // Changes the copy only, so that shop is still complete for the check below and for the other
    // tests.
    Object.assign(complete, { [name]: emptyRegistration()[name] })
    return validateStoreStep(complete)?.field
  })
  expect(validateStoreStep(shop)).toBeUndefined()
  expect(fields).toEqual(['UserName', 'StoreType', 'SysVersion', 'MerchantDesc', 'TimeZone', 'RegisterCountry'])
})

// Rows without a messageKey must pass, among them mail without a calling country. An empty logNO
// is reported before an empty code, and 'short' is given twice so that only its length is wrong.
it.each<{ wrong: Partial<RegistrationForm>; channel?: Channel; withoutCode?: true; messageKey?: string }>([
  { wrong: {} },
  { wrong: {}, withoutCode: true, messageKey: 'registrationChannel.callingCodeRequired' },
  { wrong: {}, withoutCode: true, channel: 'mail' },
  { wrong: { localMobile: '' }, messageKey: 'registrationChannel.mobileRequired' },
  { wrong: { localMobile: '12345' }, messageKey: 'registrationChannel.mobileInvalid' },
  { wrong: { localMobile: '123456' } },
  { wrong: { RegisterCountry: 'CN', mobile: ' ' }, messageKey: 'auth.mobile' },
  { wrong: { RegisterCountry: 'CN', mobile: '1380000' }, messageKey: 'registrationChannel.mobileInvalid' },
  { wrong: { mail: '' }, channel: 'mail', messageKey: 'registerMail.mailRequired' },
  { wrong: { mail: 'ann' }, channel: 'mail', messageKey: 'registerMail.mailInvalid' },
  { wrong: { logNO: '', code: '' }, messageKey: 'authExtra.validation.getSmsFirst' },
  { wrong: { logNO: '' }, channel: 'mail', messageKey: 'registerMail.getMailCodeFirst' },
  { wrong: { code: '' }, messageKey: 'authExtra.field.smsCode' },
  { wrong: { password: 'short', password2: 'short' }, messageKey: 'authExtra.validation.passwordLength' },
  { wrong: { password2: 'Secret' }, messageKey: 'authExtra.validation.passwordMismatch' },
])('account step, $channel $withoutCode $wrong: $messageKey', ({ wrong, channel, withoutCode, messageKey }) => {
  // Without a country in the row, the calling country is GB, as in shop.
  const calling = withoutCode ? undefined : country(wrong.RegisterCountry ?? 'GB', '', '44')
  const mistake = validateAccountStep({ ...shop, ...wrong }, channel ?? 'mobile', calling)
  expect(mistake?.messageKey).toBe(messageKey)
})

it('sends what each way of registering expects', () => {
  // What both ways send alike; only the address and the names for the contact and the log number
  // differ.
  const store = {
    UserName: 'Ann',
    MerchantDesc: 'Corner Shop',
    RegType: 1,
    SysVersion: 'lingshou',
    StoreType: 400,
    RegisterCountry: 'GB',
    TimeZoneIana: 'Europe/London',
    TimeZoneMssql: 'GMT Standard Time',
  }
  // '441' is the account passed in, not the number in the form. A second password in the data
  // would make the comparison fail.
  expect(buildRegistrationRequest('mobile', '441', shop)).toEqual({
    url: '/userApi/regMerchant',
    data: { Mobile: '441', Password: 'secret', SmsLogNO: 'log', ValidateCode: '1234', ...store },
  })
  expect(buildRegistrationRequest('mail', 'a@b.co', shop)).toEqual({
    url: '/userApi/regMerchantMail',
    data: { Mail: 'a@b.co', Password: 'secret', MailLogNO: 'log', ValidateCode: '1234', ...store },
  })
})
