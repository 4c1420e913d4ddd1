import { localDay, quickRanges, type DateRange } from '@/core/values/dateRanges'
import { dayjs } from '@/core/values/dates'

export type QuickDate = 'now' | 'yesterday' | 'month' | 'prev_month'

/** The periods that have a button. Of two equal ones the first names the range. */
export function quickDates(today: Date): Record<QuickDate, DateRange> {
  const { 1: now, 30: month, 31: prev_month } = quickRanges(today)
  const yesterday = localDay(dayjs(today).subtract(1, 'day').toDate())
  return { now, yesterday: [yesterday, yesterday], month, prev_month }
}

export function quickDateOf(range: DateRange, today: Date): QuickDate | 'other' {
  const ranges = quickDates(today)
  const names: QuickDate[] = ['now', 'yesterday', 'month', 'prev_month']
  return names.find((name) => String(ranges[name]) === String(range)) ?? 'other'
}

/** The single day before or after the first day of a range; never one to come. */
export function stepDay([begin]: DateRange, step: -1 | 1, today: Date): DateRange {
  const day = [localDay(dayjs(begin).add(step, 'day').toDate()), localDay(today)].sort()[0]
  return [day, day]
}
