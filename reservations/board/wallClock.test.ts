/*
 * Checks the store's clock: reading and writing times, steps of days and months, and the grid of a
 * month. Moments are compared through `dateTimeText`, which also turns an unreadable time into an
 * empty text.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { addDays, addMonths, dateTimeText, momentOf, monthGrid } from './wallClock'

afterEach(() => vi.unstubAllEnvs())

// Hour 24 is accepted and rolls over to the next day. Hour 31, or a space with no time after it,
// makes the whole text unreadable instead of falling back to midnight.
it.each([
  ['2024-03-01 10:05', '2024-03-01 10:05'],
  ['2024-03-01T10:05:59.000', '2024-03-01 10:05'],
  ['2024/3/1 9:05:00', '2024-03-01 09:05'],
  ['2024-03-01', '2024-03-01 00:00'],
  ['2024-03-01 24:00', '2024-03-02 00:00'],
  ['2024-03-01 31:00', ''],
  ['2024-03-01 ', ''],
  [null, ''],
])('reads %s as "%s"', (text, read) => {
  expect(dateTimeText(momentOf(text))).toBe(read)
})

// New York skips 02:30 on 10 March 2024 and has 25 hours on 3 November, so local arithmetic would
// miss these results.
it.each(['America/New_York', 'Pacific/Auckland'])('ignores the changes of the clocks on a phone in %s', (zone) => {
  vi.stubEnv('TZ', zone)
  expect(dateTimeText(momentOf('2024-03-10 01:30') + 60)).toBe('2024-03-10 02:30')
  expect(momentOf('2024-11-03 03:00') - momentOf('2024-11-03 00:00')).toBe(180)
  expect(addDays('2024-11-03', 1)).toBe('2024-11-04')
})

it.each([
  ['2024-01-31', 1, '2024-02-29'],
  ['2023-03-31', -1, '2023-02-28'],
  ['2024-12-15', 1, '2025-01-15'],
  ['2024-01-01', -1, '2023-12-01'],
])('moves %s by %i months to %s', (day, months, moved) => {
  expect(addMonths(day, months)).toBe(moved)
})

// September 2024 begins on a Sunday, so its grid has no days before the first.
it.each([
  { day: '2024-03-15', first: '2024-02-25', last: '2024-04-06', inMonth: 31 },
  { day: '2024-09-30', first: '2024-09-01', last: '2024-10-12', inMonth: 30 },
])('draws the month of $day from $first to $last', ({ day, first, last, inMonth }) => {
  const cells = monthGrid(day)
  expect([cells[0].date, cells[41].date]).toEqual([first, last])
  expect(cells.filter((cell) => cell.inMonth)).toHaveLength(inMonth)
  expect(cells.filter((cell) => cell.isSelected).map((cell) => cell.date)).toEqual([day])
})
