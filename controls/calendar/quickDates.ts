import { localDay, quickRanges, type DateRange } from '@/core/values/dateRanges'
import { dayjs } from '@/core/values/dates'

export type QuickDate = 'now' | 'yesterday' | 'month' | 'prev_month'

/** The periods that have a button. If two cover the same days, the first one is highlighted. */
export function quickDates(today: Date): Record<QuickDate, DateRange> {
  const { 1: now, 30: month, 31: prev_month } = quickRanges(today)
  const yesterday = localDay(dayjs(today).subtract(1, 'day').toDate())
  return { now, yesterday: [yesterday, yesterday], month, prev_month }
}

export function quickDateOf(range: DateRange, today: Date): QuickDate | 'other' {
  const ranges = quickDates(today)
  const names: QuickDate[] = ['now', 'yesterday', 'month', 'prev_month']
  return names.find((name) => ranges[name].join() === range.join()) ?? 'other'
}

/** Returns the day before or after the range's first day, but never a day in the future. */
export function stepDay([begin]: DateRange, step: -1 | 1, today: Date): DateRange {
  const day = [localDay(dayjs(begin).add(step, 'day').toDate()), localDay(today)].sort()[0]
  return [day, day]
}
