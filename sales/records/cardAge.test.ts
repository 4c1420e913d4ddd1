/*
 * Checks that card ages follow calendar days, and hours only for today.
 */
import { expect, it } from 'vitest'
import { dayjs } from '@/core/values/dates'
import { daysSince, timeSince } from './cardAge'

it.each([
  { day: '2026-03-09', opened: 'a day ago', used: 'a day ago' }, // 39 hours after that day's midnight
  { day: '2026-03-07', opened: '3 days ago', used: '3 days ago' },
  { day: '2026-03-10', opened: '2 hours ago', used: undefined },
])('a card opened and used on $day', ({ day, opened, used }) => {
  // Counted from the time itself, 39 hours would read as 2 days; from midnight to midnight it is
  // one.
  const now = dayjs('2026-03-10 15:00')
  expect([timeSince(`${day} 13:00:00`, now), daysSince(day, now)]).toEqual([opened, used])
})
