import type { DayRange } from '@/core/values/dateRanges'
import { dayjs } from '@/core/values/dates'
import { readAmount, thousandFormat, type Amount } from '@/core/values/money'

/** From the same day so many months before `today`, or that month's last day, until `EndDate`. */
export const lastMonths = (months: number, today: Date, EndDate: string): DayRange => ({
  BegDate: dayjs(today).subtract(months, 'month').format('YYYY-MM-DD'),
  EndDate,
})

export const isSameRange = (a: DayRange, b: DayRange) => a.BegDate === b.BegDate && a.EndDate === b.EndDate

/** The exact sum of one field. Empty values count as 0. */
export const sumOf = <Field extends string>(rows: Array<Partial<Record<Field, Amount>>>, field: Field) =>
  rows.reduce((total, row) => total.plus(readAmount(row[field])), readAmount(0)).toNumber()

/** Grouped by thousands, with at most two decimals. */
export const quantityText = (quantity: Amount) => thousandFormat(readAmount(quantity).toDecimalPlaces(2).toNumber())

/** "2026-03-01 08:20", or "-" when there is no time. */
export const minuteText = (moment?: string | null) => moment?.replace('T', ' ').slice(0, 16) || '-'
