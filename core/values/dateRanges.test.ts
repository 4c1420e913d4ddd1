/*
 * Checks the period codes against fixed days, handing today in as an argument so that no result
 * depends on the real clock. Ranges are computed from a code first, then matched back to a code
 * and a label. Locale and time zone are global state that single tests change, so both are reset
 * after each test.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { dayjs } from './dates'
import { getQuickTypeByDate, localDay, quickRanges, quickTypeLabel } from './dateRanges'

afterEach(() => {
  vi.unstubAllEnvs()
  dayjs.locale('en')
})

/**
 * Without a zone suffix the text is local time. Late evening is still the given day here, while a
 * detour through UTC would give the next one west of Greenwich.
 */
const at = (day: string) => new Date(`${day}T23:30`)

// A month before March 31 does not exist as a date, so dayjs settles on the last day of February,
// and the leap year 2024 gives the 29th.
it.each([
  // A Sunday: the week began six days earlier.
  ['2026-03-01', 20, '2026-02-23', '2026-03-01'],
  ['2026-03-01', 21, '2026-02-16', '2026-02-22'],
  ['2026-03-01', 30, '2026-03-01', '2026-03-01'],
  ['2026-03-01', 31, '2026-02-01', '2026-02-28'],
  ['2024-03-31', 31, '2024-02-01', '2024-02-29'],
  ['2026-01-05', 20, '2026-01-05', '2026-01-05'],
  ['2026-01-05', 31, '2025-12-01', '2025-12-31'],
  ['2026-01-05', 50, '2026-01-01', '2026-01-05'],
  ['2026-01-05', '1', '2026-01-05', '2026-01-05'],
])('on %s, %s is %s to %s', (today, code, begin, end) => {
  expect(quickRanges(at(today))[code]).toEqual([begin, end])
})

it('begins weeks on Monday where the language begins them on Sunday', async () => {
  dayjs.locale((await import('dayjs/locale/ar')).default)
  // For a Sunday `day()` is 0 in every locale, so (0 + 6) % 7 goes back 6 days, from March 1 to
  // February 23.
  expect(quickRanges(at('2026-03-01'))[20]).toEqual(['2026-02-23', '2026-03-01'])
})

it.each([
  ['2026-03-02', ['2026-03-02', '2026-03-02'], '1', 'today'], // a Monday, so this week as well
  ['2026-03-04', ['2026-02-01', '2026-02-28'], '31', 'lastMonth'],
  ['2026-03-04', ['2026-02-01', '2026-02-27'], undefined, 'custom'],
] as const)('on %s, %s is quick type %s', (today, [begin, end], code, label) => {
  expect(getQuickTypeByDate([begin, end], at(today))).toBe(code)
  expect(quickTypeLabel([at(begin), end], at(today))).toBe(`globalCore004.calendar.${label}`)
})

it('takes the day of the phone from a calendar’s answer', () => {
  // At UTC+8, 16:00 UTC is already midnight of the next day.
  vi.stubEnv('TZ', 'Asia/Shanghai')
  expect(localDay('2026-02-28T16:00:00.000Z')).toBe('2026-03-01')
  expect(localDay('2026-03-01')).toBe('2026-03-01')
})
