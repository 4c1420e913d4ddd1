/**
 * A reading of the store's clock, in whole minutes since 1970. It has no time zone, so adding and subtracting gives the
 * same result on every phone, also on a day on which the clocks change. An unreadable time is `NaN`.
 */
export type Moment = number

const MINUTE = 60_000
const DATE_TIME = /^(\d{4})[-/](\d\d?)[-/](\d\d?)(?:[ T]([01]?\d|2[0-4]):([0-5]\d).*)?$/

/** Reads "YYYY-MM-DD HH:mm". Seconds are dropped, and a day alone means its start. */
export function momentOf(text: string | null | undefined): Moment {
  const [, year, month, day, hour = 0, minute = 0] = DATE_TIME.exec(text ?? '') ?? []
  return Date.UTC(Number(year), Number(month) - 1, Number(day), Number(hour), Number(minute)) / MINUTE
}

/** A time of day, "HH:mm", on a day. */
export const momentAt = (day: string, time: string) => momentOf(`${day} ${time}`)

/** "YYYY-MM-DD HH:mm", the form in which times go to the backend and to other pages. Empty for `NaN`. */
export const dateTimeText = (moment: Moment) =>
  Number.isFinite(moment) ? new Date(moment * MINUTE).toISOString().slice(0, 16).replace('T', ' ') : ''

/** "YYYY-MM-DD" */
export const dayText = (moment: Moment) => dateTimeText(moment).slice(0, 10)

/** "HH:mm" */
export const timeText = (moment: Moment) => dateTimeText(moment).slice(11)

export const addDays = (day: string, days: number) => dayText(momentOf(day) + days * 24 * 60)

/** The month counts from 1, the weekday from 0 for Sunday. */
export function partsOf(day: string) {
  const date = new Date(momentOf(day) * MINUTE)
  return {
    year: date.getUTCFullYear(),
    month: date.getUTCMonth() + 1,
    day: date.getUTCDate(),
    weekday: date.getUTCDay(),
  }
}

/** The first and the last day of a day's month, or of the month that many months away. */
export function monthRange(day: string, months = 0) {
  const { year, month } = partsOf(day)
  const first = dayText(Date.UTC(year, month - 1 + months, 1) / MINUTE)
  const last = dayText(Date.UTC(year, month + months, 0) / MINUTE)
  return { first, last }
}

/** The same day of another month, or that month's last day if it is shorter. */
export function addMonths(day: string, months: number) {
  const { first, last } = monthRange(day, months)
  return addDays(first, Math.min(partsOf(day).day, partsOf(last).day) - 1)
}

/** Six weeks, from the Sunday on or before the first of the chosen day's month. */
export function monthGrid(chosen: string) {
  const { first, last } = monthRange(chosen)
  const sunday = addDays(first, -partsOf(first).weekday)
  return Array.from({ length: 42 }, (_, index) => {
    const date = addDays(sunday, index)
    return { date, day: String(partsOf(date).day), inMonth: date >= first && date <= last, isSelected: date === chosen }
  })
}
