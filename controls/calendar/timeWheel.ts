import { dayjs } from '@/core/dates'

export const WHEELS = ['year', 'month', 'day', 'hour', 'minute'] as const
export type Wheel = (typeof WHEELS)[number]

export interface TimeLimits {
  min: Date
  max: Date
  /** Which hours and minutes are on offer; all of them when absent. */
  hours?: (hour: number) => boolean
  minutes?: (minute: number) => boolean
}

/** Year, month, day, hour and minute. */
export type TimeParts = number[]

export const partsOf = (time: Date): TimeParts => [
  time.getFullYear(),
  time.getMonth() + 1,
  time.getDate(),
  time.getHours(),
  time.getMinutes(),
]

export const timeOf = ([year = 0, month = 1, day, hour, minute]: TimeParts) =>
  new Date(year, month - 1, day, hour, minute)

const upTo = (first: number, last: number) => Array.from({ length: last - first + 1 }, (_, index) => first + index)

/** The first and the last time on offer, so that no day or hour in between is without one. */
function bounds({ min, max, hours = () => true, minutes = () => true }: TimeLimits) {
  const times = upTo(0, 23)
    .filter(hours)
    .flatMap((hour) =>
      upTo(0, 59)
        .filter(minutes)
        .map((minute) => ({ hour, minute })),
    )
  const on = (date: Date, step: number) => {
    const day = dayjs(date).startOf('day').add(step, 'day')
    return times.map(({ hour, minute }) => day.hour(hour).minute(minute).toDate())
  }
  const first = [...on(min, 0), ...on(min, 1)].find((time) => time >= dayjs(min).startOf('minute').toDate())
  const last = [...on(max, -1), ...on(max, 0)].findLast((time) => time <= max)
  return first && last && first <= last ? { first, last } : undefined
}

const nearest = (values: number[], wanted: number) =>
  values.reduce((best, value) => (Math.abs(value - wanted) < Math.abs(best - wanted) ? value : best), values[0]!)

/** What each wheel offers, given those before it, and what it stands on: the value nearest to the wanted one. */
export function turnWheels(wanted: Date | TimeParts, limits: TimeLimits) {
  const range = bounds(limits)
  if (!range) return
  const { first, last } = range
  const { hours = () => true, minutes = () => true } = limits
  const time = wanted instanceof Date && wanted < first ? first : wanted instanceof Date && wanted > last ? last : wanted
  const goal = time instanceof Date ? partsOf(time) : time
  const [lowest, highest] = [partsOf(first), partsOf(last)]

  const columns: number[][] = []
  const parts: TimeParts = []
  WHEELS.forEach((wheel, index) => {
    const isFirst = parts.every((part, before) => part === lowest[before])
    const isLast = parts.every((part, before) => part === highest[before])
    const [from, to] = {
      year: [0, 0],
      month: [1, 12],
      day: [1, new Date(parts[0]!, parts[1]!, 0).getDate()],
      hour: [0, 23],
      minute: [0, 59],
    }[wheel] as [number, number]
    const values = upTo(isFirst ? lowest[index]! : from, isLast ? highest[index]! : to).filter(
      wheel === 'hour' ? hours : wheel === 'minute' ? minutes : () => true,
    )
    columns.push(values)
    parts.push(nearest(values, goal[index]!))
  })
  return { columns, parts }
}
