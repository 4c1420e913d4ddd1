import {
  AsYouType,
  getCountries,
  getCountryCallingCode,
  isSupportedCountry,
  parseIncompletePhoneNumber,
  parsePhoneNumberFromString,
  type CountryCode,
  type NumberType as NumberKind,
} from 'libphonenumber-js/max'

export { getCountries, getCountryCallingCode }
export type { CountryCode }
export type NumberType = NonNullable<NumberKind>

export interface PhoneInputProps {
  /** Whose numbers are typed, as long as no other country is picked. */
  country: string
  placeholder?: string
  disabled?: boolean
  /** The kinds of number that are valid; every kind when the list is empty. */
  validationNumberTypes?: NumberType[]
  /** The layout for phones. */
  mobile?: boolean
}

/** A number as the field shows it: the country with its calling code, and the national number. */
export interface ShownNumber {
  country: CountryCode
  text: string
}

/** A merchant's country, in any case. Antarctica and the like have no numbers of their own. */
export function phoneCountry(code: string): CountryCode {
  const country = code.trim().toUpperCase()
  return isSupportedCountry(country) ? country : 'US'
}

/** Phones draw the two letters, lifted into a range of their own, as the country's flag. */
export const countryFlag = (country: CountryCode) =>
  String.fromCodePoint(...[...country].map((letter) => letter.charCodeAt(0) + 0x1f1a5))

/** The valid number of a country, if the text is one. */
function readNumber(text: string, country?: CountryCode) {
  const number = parsePhoneNumberFromString(text, country)
  if (number?.country && number.isValid()) return { number, country: number.country, text: number.formatNational() }
}

/**
 * What is stored: all digits of the international number, as 60123456789. As long as a number is not valid it keeps
 * its plus sign, which tells it from one that was stored without a calling code.
 */
export function phoneValue({ country, text }: ShownNumber) {
  const valid = readNumber(text, country)
  if (valid) return valid.number.number.slice(1)
  const digits = parseIncompletePhoneNumber(text)
  return !digits || digits.startsWith('+') ? digits : `+${getCountryCallingCode(country)}${digits}`
}

/** The exact opposite. Numbers that came from elsewhere, without a calling code, belong to the merchant's country. */
export function initialPhoneNumber(value: string, merchantCountry: CountryCode): ShownNumber {
  const valid = readNumber(`+${value}`) ?? readNumber(value, merchantCountry)
  if (valid) return { country: valid.country, text: valid.text }
  if (!value.startsWith('+')) return { country: merchantCountry, text: value }

  const unfinished = new AsYouType(merchantCountry)
  unfinished.input(value)
  const code = unfinished.getCallingCode()
  const country = code === getCountryCallingCode(merchantCountry) ? merchantCountry : unfinished.getCountry()
  return country ? { country, text: value.slice(`+${code}`.length) } : { country: merchantCountry, text: value }
}

/** A typed number tells its country itself once it is complete, as when it was pasted with its calling code. */
export function settleCountry(typed: ShownNumber): ShownNumber {
  const valid = readNumber(typed.text, typed.country)
  if (!valid || (valid.country === typed.country && !typed.text.trim().startsWith('+'))) return typed
  return { country: valid.country, text: valid.text }
}

/** Whether it is a number of one of the kinds; without any, every valid number will do. */
export function isValidNumber({ country, text }: ShownNumber, types: NumberType[]) {
  const valid = readNumber(text, country)
  if (!valid) return false
  const type = valid.number.getType()
  const either = type === 'FIXED_LINE_OR_MOBILE'
  return !types.length || types.some((kind) => kind === type || (either && ['FIXED_LINE', 'MOBILE'].includes(kind)))
}
