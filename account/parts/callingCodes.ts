/*
 * Searches and looks up calling countries, in both cases only among those that
 * enabledCallingCountries lets through.
 */
import { enabledCallingCountries } from '@/core/region/loginAccountRules'
import { normalizeCode } from '@/core/region/regionRules'
import type { RegistrationCountry } from '@/core/backend/registrationCountryLoader'

/** The countries whose name, code or calling code (with or without "+") holds the text. */
export function searchCallingCountries(countries: RegistrationCountry[], search: string) {
  // Trimming comes first, so that a "+" after spaces is at the start and is removed. An empty text
  // is part of every string and finds all enabled countries.
  const text = search.trim().toLowerCase().replace(/^\+/, '')
  return enabledCallingCountries(countries).filter(({ countryName, countryCode, callingCode }) =>
    [countryName.toLowerCase(), countryCode.toLowerCase(), callingCode].some((value) => value.includes(text)),
  )
}

/**
 * The given code must be normalized already; only the codes in the list are normalized here.
 */
export const findCallingCountry = (countries: RegistrationCountry[], code: string) =>
  enabledCallingCountries(countries).find(({ countryCode }) => normalizeCode(countryCode) === code)
