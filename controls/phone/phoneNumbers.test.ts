/*
 * Checks that a phone number survives the way from the input field into storage and back.
 * `phoneValue` makes the stored text and `initialPhoneNumber` reads it; both depend on the
 * merchant's country, so the cases vary that as well as the number's own. The library's example
 * mobile numbers cover the countries that the tables leave out. Dialling and the check of a
 * number's kind come last.
 */
import examples from 'libphonenumber-js/examples.mobile.json'
import { expect, it } from 'vitest'
import {
  getCountries,
  initialPhoneNumber,
  internationalNumber,
  isValidNumber,
  phoneValue,
  type CountryCode,
} from './phoneNumbers'

// `text` is given only where the field shows something else than was typed: a valid number comes
// back in its national format.
it.each<{ typed: string; country: CountryCode; value: string; text?: string }>([
  { typed: '0123456789', country: 'MY', value: '60123456789', text: '012-345 6789' },
  { typed: '012-345 6789', country: 'MY', value: '60123456789' },
  { typed: '(207) 555-0177', country: 'US', value: '12075550177' },
  { typed: '(204) 234-5678', country: 'CA', value: '+12042345678' },
  { typed: '06 1234 5678', country: 'IT', value: '+390612345678' }, // the 0 belongs to the number
  { typed: '9123 4567', country: 'SG', value: '+6591234567' },
  // Half typed, or no number at all.
  { typed: '012', country: 'MY', value: '+60012' },
  { typed: '9', country: 'SG', value: '+659' },
  { typed: '204', country: 'US', value: '+1204' },
  { typed: '+6', country: 'MY', value: '+6' },
  { typed: '', country: 'MY', value: '' },
])('stores $typed of $country as $value, and shows it again', ({ typed, country, value, text = typed }) => {
  // The Canadian row thus belongs to a Malaysian merchant: calling code 1 is not 60, so its value
  // keeps the plus sign that the American row loses.
  const merchant = country === 'US' ? 'US' : 'MY'
  expect(phoneValue({ country, text: typed }, merchant)).toBe(value)
  const shown = initialPhoneNumber(value, merchant)
  expect(shown).toEqual({ country, text })
  // Opening a stored number and saving it unchanged must not alter it.
  expect(phoneValue(shown, merchant)).toBe(value)
})

it('shows the number of every country again, also while it is typed', () => {
  const wrong = getCountries().filter((country) => {
    const number = examples[country]
    return [...number].some((_, index) => {
      // Each beginning of the number is tried, from its first digit to the whole.
      const value = phoneValue({ country, text: number.slice(0, index + 1) }, 'MY')
      // Only stored values are compared, since a few digits after a shared calling code such as 1
      // can't tell which country was picked.
      return phoneValue(initialPhoneNumber(value, 'MY'), 'MY') !== value
    })
  })
  // Comparing the list, not its length, makes a failure name the countries.
  expect(wrong).toEqual([])
})

it.each([
  ['0123456789', '60123456789'],
  ['123456789', '60123456789'],
  ['+60 12-345 6789', '60123456789'],
])('takes %s, stored elsewhere, for a number of the merchant’s country', (stored, value) => {
  expect(phoneValue(initialPhoneNumber(stored, 'MY'), 'MY')).toBe(value)
})

// Without a plus sign the merchant's country is tried first. 6591234567 is no Malaysian number, so
// 65 is then read as a calling code.
it.each<[stored: string | null, merchant: CountryCode, shown: { country: string; text: string }]>([
  ['6462345678', 'US', { country: 'US', text: '(646) 234-5678' }], // +64 62345678 is valid in New Zealand
  ['+6462345678', 'US', { country: 'NZ', text: '06 234 5678' }],
  ['6591234567', 'MY', { country: 'SG', text: '9123 4567' }],
  ['4915112345678', 'DE', { country: 'DE', text: '01511 2345678' }], // 0491 5112345678 is valid too
  [null, 'US', { country: 'US', text: '' }],
])('shows %s to a merchant in %s', (stored, merchant, shown) => {
  expect(initialPhoneNumber(stored, merchant)).toEqual(shown)
})

it('reads a merchant’s own numbers back in every country, with and without the calling code', () => {
  const wrong = getCountries().filter((country) => {
    const value = phoneValue({ country, text: examples[country] }, country)
    // The second form is the bare national number, as other systems may have stored it.
    return [value, examples[country]].some(
      (stored) => phoneValue(initialPhoneNumber(stored, country), country) !== value,
    )
  })
  expect(wrong).toEqual([])
})

it('leaves a stored text that is no number as it is', () => {
  expect(initialPhoneNumber('123', 'MY')).toEqual({ country: 'MY', text: '123' })
})

it.each([
  ['12075550177', 'US', '+12075550177'],
  ['0123456789', 'MY', '+60123456789'],
  ['+447911123456', 'US', '+447911123456'],
  ['123', 'US', '123'],
])('dials %s of a merchant in %s as %s', (stored, country, dialled) => {
  expect(internationalNumber(stored, country)).toBe(dialled)
})

// An empty list of types accepts every kind, so the British landline passes there but fails as a
// mobile.
it.each<{ text: string; country: CountryCode; types: Array<'MOBILE' | 'FIXED_LINE'>; valid: boolean }>([
  { text: '0123456789', country: 'MY', types: ['MOBILE'], valid: true },
  { text: '01234', country: 'MY', types: ['MOBILE'], valid: false },
  { text: '020 7946 0018', country: 'GB', types: ['MOBILE'], valid: false },
  { text: '020 7946 0018', country: 'GB', types: ['FIXED_LINE'], valid: true },
  { text: '020 7946 0018', country: 'GB', types: [], valid: true },
  { text: '2075550177', country: 'US', types: ['MOBILE'], valid: true }, // either kind
])('$text of $country as $types: $valid', ({ text, country, types, valid }) => {
  expect(isValidNumber({ country, text }, types)).toBe(valid)
})
