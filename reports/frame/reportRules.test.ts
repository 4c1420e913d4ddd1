/*
 * Pins down the rounding, fallbacks and date ranges that the reports share, mostly as tables of
 * input and expected result.
 */
import { expect, test } from 'vitest'
import { toNumber } from '@/core/values/money'
import { averageOf, formatAmount, formatRate, getNumberText, getPercent, totalOr } from './reportNumbers'
import { firstRange, rangeOf } from './reportRange'

// Grouped text such as "1,250.5" counts as 0 for `toNumber`, but `formatAmount` strips the commas
// first. 1.005 gives "1.01" because the rounding is decimal, and -0.004 must not show as "-0.00".
test.each([
  ['1,250.5', 0, '1250.50'],
  ['12.345', 12.345, '12.35'],
  [1.005, 1.005, '1.01'],
  [-0.004, -0.004, '0.00'],
  [-5, -5, '-5.00'],
  ['n/a', 0, '0.00'],
  [null, 0, '0.00'],
])('%j reads as the number %d and the amount %s', (value, number, amount) => {
  expect([toNumber(value), formatAmount(value)]).toEqual([number, amount])
})

// A share may exceed 100, and a total that is 0 or missing gives 0 instead of a division by zero.
test.each([
  [1, 3, 33.3],
  [2, '3', 66.7],
  [30, 20, 150],
  [5, 0, 0],
  [5, undefined, 0],
])('%d of %s is %d per cent', (part, total, share) => expect(getPercent(part, total)).toBe(share))

test('a margin is a fraction', () =>
  expect([0.2534, '-1', null].map(formatRate)).toEqual(['25.34%', '-100.00%', '0.00%']))

test('a count has at most two decimals', () =>
  expect([3, '2.50', 2.345, undefined].map(getNumberText)).toEqual(['3', '2.5', '2.35', '0']))

// A sent 0 counts as no average, so 20 by 3 gives 6.67.
test('an average is worked out unless the backend sent one', () =>
  expect([averageOf(100, 4), averageOf(100, 4, '30'), averageOf(20, 3, 0), averageOf(100, 0)]).toEqual([
    25, 30, 6.67, 0,
  ]))

// Here a sent 0 does stand. The sum is exactly 0.3, which plain floating-point addition would
// miss.
test('only a missing total is replaced by the sum of the rows', () =>
  expect([0, '7', undefined, null].map((sent) => totalOr(sent, [0.1, '0.2', null]))).toEqual([0, 7, 0.3, 0.3]))

const march = { BegDate: '2024-03-05', EndDate: '2024-03-09' }

test.each([
  [{ BegDate: '2024-03-05 08:00:00', EndDate: '2024-03-09' }, march],
  [{ pageParam: march }, march],
  [{ BegDate: '2024-03-05' }, undefined],
  [{ BegDate: 'soon', EndDate: '2024-03-09' }, undefined],
  [undefined, undefined],
])('the range of %j', (given, range) => expect(rangeOf(given)).toEqual(range))

test('a month starts on its first day and ends today', () => {
  // Months count from 0, so this is 29 February.
  expect(firstRange('month', new Date(2024, 1, 29, 23, 59))).toEqual({ BegDate: '2024-02-01', EndDate: '2024-02-29' })
})
