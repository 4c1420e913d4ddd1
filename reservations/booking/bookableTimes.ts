import type { Dayjs } from 'dayjs'

/** From now to one calendar month ahead. The wheels count in whole minutes, and a minute that has begun is past. */
export const bookableRange = (now: Dayjs) => ({
  min: now.subtract(1, 'millisecond').add(1, 'minute').format('YYYY-MM-DD HH:mm'),
  max: now.add(1, 'month').format('YYYY-MM-DD HH:mm'),
})

/** Every hour from that of the first time to that of the last. A missing time sets no limit. */
export function hoursBetween(firstTime?: string | null, lastTime?: string | null) {
  const first = parseInt(firstTime || '0')
  const last = parseInt(lastTime || '23')
  return (hour: number) => hour >= first && hour <= last
}

/** Minute 0 and the multiples of the step. Without a usable step, only full hours are on offer. */
export function minutesEvery(step?: string | number) {
  const length = parseInt(String(step))
  return (minute: number) => minute === 0 || (length > 0 && minute % length === 0)
}
