/*
 * Checks the search for calling countries by name, country code and calling code. Germany has text
 * messages switched off, so even the blank search must leave it out.
 */
import { expect, it } from 'vitest'
import { searchCallingCountries } from './callingCodes'

const country = (countryCode: string, countryName: string, callingCode: string, smsRegistrationEnabled = true) => ({
  countryCode,
  countryName,
  callingCode,
  smsRegistrationEnabled,
  timeZones: [],
})
const countries = [
  country('CN', 'China', '86'),
  country('KH', 'Cambodia', '855'),
  country('GB', 'United Kingdom', '44'),
  country('DE', 'Germany', '49', false),
]

// Only one "+" is taken off: '+8' becomes '8' and finds 86 and 855, while '++8' becomes '+8',
// which is in no calling code.
it.each([
  { search: '  ', found: ['CN', 'KH', 'GB'] },
  { search: '+8', found: ['CN', 'KH'] },
  { search: '++8', found: [] },
  { search: 'gb', found: ['GB'] },
  { search: ' KING', found: ['GB'] },
])('finds $found for "$search"', ({ search, found }) => {
  expect(searchCallingCountries(countries, search).map(({ countryCode }) => countryCode)).toEqual(found)
})
