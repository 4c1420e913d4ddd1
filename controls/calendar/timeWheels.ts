export type Wheel = 'year' | 'month' | 'day' | 'hour' | 'minute'
export const WHEELS: Wheel[] = ['year', 'month', 'day', 'hour', 'minute']

/** The times are "YYYY-MM-DD HH:mm", by any clock: a time that the phone's own clock skips is one like any other. */
export interface TimeLimits {
  min: string
  max: string
  /** Which hours and minutes are on offer; all of them when absent. */
  hours?: (hour: number) => boolean
  minutes?: (minute: number) => boolean
}

const upTo = (first: number, last: number) => Array.from({ length: last - first + 1 }, (_, index) => first + index)

/** Year, month, day, hour and minute. */
export const partsOf = (time: string) => time.split(/\D/, 5).map(Number)

/** A part that is too large or too small carries over to the one before it. */
export const timeOf = ([year = 0, month = 1, day, hour, minute]: number[]) =>
  new Date(Date.UTC(year, month - 1, day, hour, minute)).toISOString().slice(0, 16).replace('T', ' ')

/** Returns the first and last selectable time. As limits, they leave no day or hour without a time to pick. */
function edges({ min, max, hours = () => true, minutes = () => true }: TimeLimits) {
  const offered = upTo(0, 24 * 60 - 1).filter((minute) => hours(Math.floor(minute / 60)) && minutes(minute % 60))
  if (!offered.length) return
  const latest = [...offered].reverse()
  const minuteOf = (time: string) => Number(time.slice(11, 13)) * 60 + Number(time.slice(14, 16))
  const at = (time: string, minute: number) => timeOf([...partsOf(time).slice(0, 3), 0, minute])
  const first = at(min, offered.find((minute) => minute >= minuteOf(min)) ?? offered[0] + 24 * 60)
  const last = at(max, latest.find((minute) => minute <= minuteOf(max)) ?? latest[0] - 24 * 60)
  if (first <= last) return { first: partsOf(first), last: partsOf(last) }
}

const sortable = (parts: number[]) => parts.map((part) => String(part).padStart(4, '0')).join()
const nearest = (values: number[], wanted: number) =>
  values.reduce((best, value) => (Math.abs(value - wanted) < Math.abs(best - wanted) ? value : best))

/**
 * Returns each wheel's options, which depend on the wheels before it, and its position nearest to the wanted time.
 * Returns `undefined` if the limits leave no time to pick.
 */
export function turnWheels(wanted: number[], limits: TimeLimits) {
  const range = edges(limits)
  if (!range) return
  const { first, last } = range
  const [, goal] = [first, wanted, last].sort((a, b) => sortable(a).localeCompare(sortable(b)))

  const offers: number[][] = []
  const parts: number[] = []
  const offer = (lowest: number, highest: number, isOffered: (value: number) => boolean = () => true) => {
    const wheel = parts.length
    const from = sortable(parts) === sortable(first.slice(0, wheel)) ? first[wheel] : lowest
    const to = sortable(parts) === sortable(last.slice(0, wheel)) ? last[wheel] : highest
    const values = upTo(from, to).filter(isOffered)
    offers.push(values)
    parts.push(nearest(values, goal[wheel]))
  }
  offer(first[0], last[0])
  offer(1, 12)
  offer(1, new Date(parts[0], parts[1], 0).getDate())
  offer(0, 23, limits.hours)
  offer(0, 59, limits.minutes)
  return { offers, parts }
}
