import { parsePhoneNumberFromString } from 'libphonenumber-js/mobile'
import { plainDigits } from '../values/digits'
import { normalizeCode } from './regionRules'
import type { RegistrationCountry } from '../backend/registrationCountryLoader'

type CallingCountry = Pick<RegistrationCountry, 'countryCode' | 'callingCode' | 'smsRegistrationEnabled'>

/** Blanks, brackets, dots, slashes, dashes of all kinds, and the invisible signs that come with a pasted number. */
const SEPARATORS = /[\s()./\p{Pd}\p{Cf}]/gu

/** The account of a number that begins with "+" and its calling code. */
export const internationalAccount = (number: string) =>
  (parsePhoneNumberFromString(number)?.number ?? number).replace(/^\+(86)?/, '')

/** Accounts abroad are numbers with their calling code, in mainland China without; mail addresses stay as typed. */
export function buildLoginAccount(countryCode: string | undefined, callingCode: string | undefined, input: string) {
  const typed = input.trim()
  const number = plainDigits(typed.replace(SEPARATORS, ''))
  // A few digits after 00 are the end of a number that somebody looks for.
  const withCode = /^(?:\+|00(?=\d{7}))(\d+)$/.exec(number)
  if (withCode) return internationalAccount(`+${withCode[1]}`)
  if (!/^\d+$/.test(number)) return typed
  if (normalizeCode(countryCode) === 'CN') return number
  const prefix = (callingCode ?? '').replace(/\D/g, '')
  // A number too short to hold the code as well begins with the same digits by chance.
  const national = parsePhoneNumberFromString(number, { defaultCallingCode: prefix })
  const length = national?.isValid() ? national.nationalNumber.length : 8
  const hasPrefix = number.startsWith(prefix) && number.length >= prefix.length + length
  return hasPrefix ? number : prefix + number
}

/** The countries whose numbers can get a text message. */
export function enabledCallingCountries<Country extends CallingCountry>(countries?: Array<Country | undefined>) {
  return (Array.isArray(countries) ? countries : []).filter(
    (country): country is Country =>
      country?.smsRegistrationEnabled === true && /^\d+$/.test(normalizeCode(country.callingCode)),
  )
}

/** The requested country when it is enabled, else mainland China, else the first one. */
export function resolveLoginCallingCountry(countries: CallingCountry[] | undefined, requested?: string) {
  const codes = enabledCallingCountries(countries).map(({ countryCode }) => normalizeCode(countryCode))
  return [normalizeCode(requested), 'CN'].find((code) => codes.includes(code)) ?? codes[0] ?? ''
}
