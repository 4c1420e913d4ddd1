import { normalizeCode } from './regionRules'
import type { RegistrationCountry } from '../backend/registrationCountryLoader'

type CallingCountry = Pick<RegistrationCountry, 'countryCode' | 'callingCode' | 'smsRegistrationEnabled'>

/** Accounts abroad are numbers with their calling code, in mainland China without; mail addresses stay as typed. */
export function buildLoginAccount(countryCode: string | undefined, callingCode: string | undefined, input: string) {
  const typed = input.trim()
  const digits = typed.replace(/[\s()-]/g, '')
  if (!/^\d+$/.test(digits)) return typed
  if (normalizeCode(countryCode) === 'CN') return digits
  const prefix = (callingCode ?? '').replace(/\D/g, '')
  // A number too short to hold the code as well begins with the same digits by chance.
  const hasPrefix = digits.startsWith(prefix) && digits.length >= prefix.length + 8
  return hasPrefix ? digits : prefix + digits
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
