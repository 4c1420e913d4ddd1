import examples from 'libphonenumber-js/examples.mobile.json'
import { expect, it } from 'vitest'
import { getCountries, initialPhoneNumber, isValidNumber, phoneValue, type CountryCode } from './phoneNumbers'

it.each<{ typed: string; country: CountryCode; value: string; text?: string }>([
  { typed: '0123456789', country: 'MY', value: '60123456789', text: '012-345 6789' },
  { typed: '012-345 6789', country: 'MY', value: '60123456789' },
  { typed: '(207) 555-0177', country: 'US', value: '12075550177' },
  { typed: '(204) 234-5678', country: 'CA', value: '12042345678' },
  { typed: '06 1234 5678', country: 'IT', value: '390612345678' }, // the 0 belongs to the number
  { typed: '9123 4567', country: 'SG', value: '6591234567' },
  // Half typed, or no number at all.
  { typed: '012', country: 'MY', value: '+60012' },
  { typed: '9', country: 'SG', value: '+659' },
  { typed: '204', country: 'US', value: '+1204' },
  { typed: '+6', country: 'MY', value: '+6' },
  { typed: '', country: 'MY', value: '' },
])('stores $typed of $country as $value, and shows it again', ({ typed, country, value, text = typed }) => {
  expect(phoneValue({ country, text: typed })).toBe(value)
  const shown = initialPhoneNumber(value, country === 'US' ? 'US' : 'MY')
  expect(shown).toEqual({ country, text })
  expect(phoneValue(shown)).toBe(value)
})

it('shows the number of every country again, also while it is typed', () => {
  const wrong = getCountries().filter((country) => {
    const number = examples[country]
    return [...number].some((_, index) => {
      const value = phoneValue({ country, text: number.slice(0, index + 1) })
      return phoneValue(initialPhoneNumber(value, 'MY')) !== value
    })
  })
  expect(wrong).toEqual([])
})

it.each([
  ['0123456789', '60123456789'],
  ['123456789', '60123456789'],
  ['+60 12-345 6789', '60123456789'],
])('takes %s, stored elsewhere, for a number of the merchant’s country', (stored, value) => {
  expect(phoneValue(initialPhoneNumber(stored, 'MY'))).toBe(value)
})

it('leaves a stored text that is no number as it is', () => {
  expect(initialPhoneNumber('123', 'MY')).toEqual({ country: 'MY', text: '123' })
})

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
