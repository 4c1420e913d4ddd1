/*
 * Checks which values each wheel offers and where it stops, with limits given as written times and
 * the wanted time as parts. What a wheel offers depends on the wheels before it, so the lists
 * expected here hold for the position in `stands`.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { partsOf, timeOf, turnWheels } from './timeWheels'

// Keeps the time zone stubbed by the last test from leaking into others.
afterEach(() => vi.unstubAllEnvs())

const step = (minutes: number) => (minute: number) => minute % minutes === 0
/**
 * Hour 21 is included, so 21:30 is the last half hour of a day.
 */
const opening = (hour: number) => hour >= 9 && hour <= 21

// In the third case 21:30 has passed, which removes March altogether. The maximum of 08:00 lies
// before opening, so the days end at 29.
it.each([
  {
    case: 'nothing before the first half hour to come',
    limits: { min: '2026-01-31 14:07', max: '2026-02-28 14:07', hours: opening, minutes: step(30) },
    wanted: '2026-01-31 14:07',
    stands: '2026-01-31 14:30',
    last: [[2026], [1, 2], [31], [14, 15, 16, 17, 18, 19, 20, 21], [30]],
  },
  {
    case: 'no hour whose full hour has passed',
    limits: { min: '2026-03-10 14:40', max: '2026-04-10 14:40', minutes: step(60) },
    wanted: '2026-03-10 14:40',
    stands: '2026-03-10 15:00',
    last: [[2026], [3, 4], upTo(10, 31), upTo(15, 23), [0]],
  },
  {
    case: 'not the day whose last hour has passed',
    limits: { min: '2026-03-31 21:45', max: '2026-04-30 08:00', hours: opening, minutes: step(30) },
    wanted: '2026-03-31 21:45',
    stands: '2026-04-01 09:00',
    last: [[2026], [4], upTo(1, 29), upTo(9, 21), [0, 30]],
  },
  {
    case: 'the last time for one beyond it',
    limits: { min: '2020-01-01 00:00', max: '2026-03-10 14:07' },
    wanted: '2026-05-01 10:00',
    stands: '2026-03-10 14:07',
    last: [upTo(2020, 2026), [1, 2, 3], upTo(1, 10), upTo(0, 14), upTo(0, 7)],
  },
])('offers $case', ({ limits, wanted, stands, last }) => {
  const wheels = turnWheels(partsOf(wanted), limits)
  expect(wheels?.parts).toEqual(partsOf(stands))
  expect(wheels?.offers).toEqual(last)
})

it('stays in the month that a wheel is turned to', () => {
  const limits = { min: '2024-01-01 00:00', max: '2026-12-31 23:59' }
  // The day gives way to the month: 31 becomes 28, or 29 in a leap year, instead of rolling over
  // into March.
  expect(turnWheels([2026, 2, 31, 10, 5], limits)?.parts).toEqual([2026, 2, 28, 10, 5])
  expect(turnWheels([2024, 2, 31, 10, 5], limits)?.parts).toEqual([2024, 2, 29, 10, 5])
})

it('says when no time is left', () => {
  const closed = {
    min: '2026-03-10 21:40',
    max: '2026-03-10 23:00',
    hours: opening,
    minutes: step(30),
  }
  // 21:30 is before the minimum and 22:00 is after closing, so nothing remains.
  expect(turnWheels(partsOf('2026-03-10 22:00'), closed)).toBeUndefined()
  expect(turnWheels(partsOf('2026-03-10 22:00'), { ...closed, hours: () => false })).toBeUndefined()
})

it('keeps a time that the clock of the phone skips', () => {
  vi.stubEnv('TZ', 'America/New_York')
  // Clocks there jump from 02:00 to 03:00 that night. A detour through a `Date` would move 02:30.
  const wheels = turnWheels(partsOf('2024-03-10 02:30'), { min: '2024-03-09 14:07', max: '2024-04-09 14:07' })
  expect(timeOf(wheels?.parts ?? [])).toBe('2024-03-10 02:30')
})

/**
 * Includes both ends. As a hoisted declaration it can be called by the table above, which is built
 * while the module loads.
 */
function upTo(first: number, last: number) {
  return Array.from({ length: last - first + 1 }, (_, index) => first + index)
}
