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
  value?: string | null
  /** The merchant's country, which is selected until the user picks another. */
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

/** Takes a country code in upper or lower case. Countries without a numbering plan fall back to the US. */
export function phoneCountry(code: string): CountryCode {
  const country = code.trim().toUpperCase()
  return isSupportedCountry(country) ? country : 'US'
}

/** The valid number of a country, if the text is one. */
function readNumber(text: string, country?: CountryCode) {
  const number = parsePhoneNumberFromString(text, country)
  if (number?.country && number.isValid()) return { number, country: number.country, text: number.formatNational() }
}

const isMobile = (found: ReturnType<typeof readNumber>) => found?.number.getType() === 'MOBILE'

/**
 * Bare digits are read as a number of the merchant's country first, and as a foreign one only if that fails. Accounts are
 * mobile numbers with their calling code and no plus sign. A German one also passes for a landline number without its 0.
 */
function readStored(value: string, merchantCountry: CountryCode) {
  const national = readNumber(value, merchantCountry)
  const withCode = readNumber(`+${value}`)
  const isAccount = withCode?.country === merchantCountry && isMobile(withCode) && !isMobile(national)
  return isAccount ? withCode : (national ?? withCode)
}

/**
 * Returns the text to store: the international number. A valid number with the merchant's own calling code goes without
 * its plus sign, as 60123456789. All others keep it, so that they can't be taken for a national number.
 */
export function phoneValue({ country, text }: ShownNumber, merchantCountry: CountryCode) {
  const valid = readNumber(text, country)?.number
  if (valid) {
    const bare = valid.number.slice(1)
    const isDomestic = valid.countryCallingCode === getCountryCallingCode(merchantCountry)
    const asNational = readNumber(bare, merchantCountry)?.number ?? valid
    return isDomestic && asNational.isEqual(valid) ? bare : valid.number
  }
  const digits = parseIncompletePhoneNumber(text)
  return !digits || digits.startsWith('+') ? digits : `+${getCountryCallingCode(country)}${digits}`
}

/** The reverse of `phoneValue`. It also reads numbers that were stored elsewhere without a calling code. */
export function initialPhoneNumber(stored: string | null | undefined, merchantCountry: CountryCode): ShownNumber {
  const value = stored ?? ''
  const valid = readStored(value, merchantCountry)
  if (valid) return { country: valid.country, text: valid.text }
  if (!value.startsWith('+')) return { country: merchantCountry, text: value }

  const unfinished = new AsYouType(merchantCountry)
  unfinished.input(value)
  const code = unfinished.getCallingCode()
  const country = code === getCountryCallingCode(merchantCountry) ? merchantCountry : unfinished.getCountry()
  return country ? { country, text: value.slice(`+${code}`.length) } : { country: merchantCountry, text: value }
}

/** Returns the number as it is dialled from any country, such as +12075550177. A text that is no number stays as it is. */
export const internationalNumber = (stored: string, merchantCountry: string) =>
  readStored(stored, phoneCountry(merchantCountry))?.number.number ?? stored

/** Switches to the country of a complete number, such as one pasted with its calling code. */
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
