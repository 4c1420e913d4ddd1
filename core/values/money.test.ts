/*
 * Pins how amounts are read, rounded and written. Numeric results pass through `readAmount`, which
 * turns unreadable input into 0, while `thousandFormat` works on the text alone. Flooring is done
 * in exact decimals and rounding in doubles, so the two must not be swapped for one another.
 */
import Decimal from 'decimal.js'
import { expect, it } from 'vitest'
import { decimalText, equalShare, floorToCents, readAmount, roundMoney, thousandFormat, toMoney } from './money'

it.each([
  [12.5, '12.5'],
  [new Decimal('0.1'), '0.1'],
  [' 8.20 ', '8.2'],
  ['3.', '3'],
  ['.5', '0.5'],
  ['-', '0'],
  ['.', '0'],
  ['', '0'],
  ['1,5', '0'],
  [null, '0'],
  [undefined, '0'],
  [NaN, '0'],
])('reads %o as %s', (value, amount) => {
  expect(readAmount(value).toString()).toBe(amount)
})

// Flooring goes towards minus infinity, not towards zero: -1.234 becomes -1.24.
it.each([
  [1.15, 1.15], // times 100, doubles fall just below 115
  [8.2, 8.2],
  ['19.90', 19.9],
  [1.239, 1.23],
  [-1.234, -1.24],
  [new Decimal(10).div(3), 3.33],
  ['', 0],
  ['-', 0],
])('floors %s to %d', (value, cents) => {
  expect(floorToCents(value)).toBe(cents)
})

// In doubles 1.005 * 100 is just below 100.5 and rounds to 100. `Math.round` takes halves upwards,
// so -12.5 becomes -12. The point is written even when no digits are asked for, hence "5.".
it.each([
  [5, 2, '5.00'],
  [5.5, 2, '5.50'],
  ['12.345', 2, '12.35'],
  [1.005, 2, '1.00'], // rounded in double precision, as the backend does
  [-0.125, 2, '-0.12'],
  [1.234, 1, '1.23'],
  [1.5, 4, '1.5000'],
  ['abc', 2, '0.00'],
  [null, 2, '0.00'],
  [5, undefined, '5.'],
])('rounds %s with %s digits to %s', (value, digits, text) => {
  expect(decimalText(value, digits)).toBe(text)
})

it('leaves the cents that cannot be shared to nobody', () => {
  // Three shares of 3.33 make 9.99 and leave one cent over. Below zero, three times -3.34 makes
  // -10.02, beyond the total.
  expect([equalShare(10, 3), equalShare('0.05', 2), equalShare(-10, 3)]).toEqual([3.33, 0.02, -3.34])
})

it('rounds as the backend does', () => {
  expect([0.125, 1.005, -0.125, 'x'].map(roundMoney)).toEqual([0.13, 1, -0.12, 0])
})

// Commas are dropped before grouping, so misplaced ones do no harm. Leading zeros go too, but the
// pattern needs one digit, which keeps a single 0 of "000".
it.each([
  ['-1234567.5', '-1,234,567.5'],
  ['1,234567', '1,234,567'],
  ['+0012', '+12'],
  ['0.50', '0.50'],
  ['000', '0'],
  ['12a4', '12a4'],
  [999, '999'],
  [0, '0'],
  [undefined, '0'],
])('groups %s as %s', (value, text) => {
  expect(thousandFormat(value)).toBe(text)
})

it('shows money with grouped thousands and its decimals', () => {
  expect([1234567.891, 0, '1000'].map((value) => toMoney(value, 2))).toEqual(['1,234,567.89', '0.00', '1,000.00'])
})
