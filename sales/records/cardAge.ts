import type { Dayjs } from 'dayjs'
import { dayjs } from '@/core/values/dates'

/** Counts calendar days, as in "2 days ago", since a card's last use has no time. Returns `undefined` for today. */
export function daysSince(time: string, now: Dayjs) {
  const [day, today] = [dayjs(time).startOf('day'), now.startOf('day')]
  return day.isBefore(today) ? day.from(today) : undefined
}

/** Counts days in the same way, so that a card never seems used before it was opened, and hours for today. */
export const timeSince = (time: string, now: Dayjs) => daysSince(time, now) ?? dayjs(time).from(now)
