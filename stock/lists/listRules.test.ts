/*
 * Pins down the edge cases of the list helpers: month ends, exact decimal sums and the texts for
 * missing values.
 */
import { expect, it } from 'vitest'
import { lastMonths, minuteText, quantityText, sumOf } from './listRules'

// 31 March less one month would be 31 February, so the day falls back to the 28th, or to the 29th
// in leap year 2028.
it.each([
  { today: '2026-03-31', months: 1, BegDate: '2026-02-28' },
  { today: '2026-01-15', months: 1, BegDate: '2025-12-15' },
  { today: '2028-05-31', months: 3, BegDate: '2028-02-29' },
])('$months months before $today is $BegDate', ({ today, months, BegDate }) => {
  // Without a zone the time is local, so at 00:30 a detour through UTC would show up as the day
  // before in zones ahead of it.
  expect(lastMonths(months, new Date(`${today}T00:30`), today)).toEqual({ BegDate, EndDate: today })
})

// Plain floating-point addition would give 0.30000000000000004 here.
it('adds quantities exactly, and counts empty ones as 0', () => {
  expect(sumOf([{ Qty: 0.1 }, { Qty: '0.2' }, { Qty: null }, { Qty: '' }, {}], 'Qty')).toBe(0.3)
})

it.each([
  [1234.567, '1,234.57'],
  ['1000000', '1,000,000'],
  [undefined, '0'],
])('writes the quantity %s as %s', (quantity, text) => {
  expect(quantityText(quantity)).toBe(text)
})

it.each([
  ['2026-03-01 08:20:59', '2026-03-01 08:20'],
  ['2026-03-01T08:20:59', '2026-03-01 08:20'],
  ['', '-'],
])('writes the time "%s" as %s', (moment, text) => {
  expect(minuteText(moment)).toBe(text)
})
