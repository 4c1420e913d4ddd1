/*
 * Checks which hours and minutes the time wheels offer, and the range of dates around them.
 */
import { expect, it } from 'vitest'
import { dayjs } from '@/core/values/dates'
import { bookableRange, hoursBetween, minutesEvery } from './bookableTimes'

const below = (count: number) => [...Array(count).keys()]

// The count starts afresh each hour, so a step of 25 ends at 50. A step of 0 or none leaves minute
// 0.
it.each([
  ['30', [0, 30]],
  ['25', [0, 25, 50]],
  ['60', [0]],
  ['0', [0]],
  [undefined, [0]],
])('a step of %s offers the minutes %j', (step, minutes) => {
  expect(below(60).filter(minutesEvery(step))).toEqual(minutes)
})

it.each([
  ['09:30', '11:00', [9, 10, 11]],
  ['21:00', '', [21, 22, 23]],
  [null, '01:30', [0, 1]],
])('hours from %s to %s', (first, last, hours) => {
  expect(below(24).filter(hoursBetween(first, last))).toEqual(hours)
})

// 14:00 has already begun at 14:00:20, so 14:01 is the first minute.
it('offers nothing in the past, and ends with a shorter month', () => {
  expect(bookableRange(dayjs('2023-01-31 14:00:20'))).toEqual({
    min: '2023-01-31 14:01',
    max: '2023-02-28 14:00',
  })
})
