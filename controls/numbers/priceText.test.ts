/*
 * Checks that a price gets two decimals and grouped thousands, rounds halves away from zero, and
 * shows no minus sign once it rounds to zero.
 */
import Decimal from 'decimal.js'
import { expect, it } from 'vitest'
import { priceText } from './priceText'

it.each([
  [0, '0.00'],
  ['', '0.00'],
  [undefined, '0.00'],
  [1234.5, '1,234.50'],
  ['1234567.891', '1,234,567.89'],
  [new Decimal('999.995'), '1,000.00'],
  [1.005, '1.01'], // not 1.00, as floats would have it
  [-0.005, '-0.01'],
  [-0.004, '0.00'],
  [-123456, '-123,456.00'],
])('shows %s as %s', (value, text) => {
  expect(priceText(value)).toBe(text)
})
