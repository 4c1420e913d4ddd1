import { normalizeCode } from '@/core/region/regionRules'
import type { RegistrationCountry } from '@/core/backend/registrationCountryLoader'

/** The countries whose name or code holds the text. */
export function filterRegistrationCountries(countries: RegistrationCountry[], search: string) {
  const text = search.trim().toLowerCase()
  return countries.filter(({ countryCode, countryName }) =>
    [normalizeCode(countryCode), countryName].some((value) => value.toLowerCase().includes(text)),
  )
}

/** The country to begin with: the one chosen before, else where the user seems to be. */
export function resolveRegistrationCountry(countries: RegistrationCountry[], chosen: string, detected?: string) {
  const codes = countries.map(({ countryCode }) => normalizeCode(countryCode))
  return [normalizeCode(chosen), normalizeCode(detected), 'US'].find((code) => codes.includes(code)) ?? codes[0] ?? ''
}

export const findRegistrationCountry = (countries: RegistrationCountry[], code: string) =>
  countries.find(({ countryCode }) => normalizeCode(countryCode) === normalizeCode(code))
