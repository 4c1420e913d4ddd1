import { now } from './clock'
import type { Store } from './model'

// Moments are texts in the store's own time, "2024-05-31 18:05:00", and days are "2024-05-31": both sort as they stand.

/** Stand for "no date": of production, and of expiry. */
export const NO_PRODUCTION_DATE = '1900-01-01'
export const NO_EXPIRY_DATE = '9999-12-31'

/** Whether a day, with or without a time, is one that the calendar has. */
export function isMoment(text: string) {
  const day = text.slice(0, 10)
  const time = text.slice(11, 19) || '00:00'
  return !!new Date(day).toJSON()?.startsWith(day) && !Number.isNaN(Date.parse(`1970-01-01T${time}Z`))
}

type StoreClock = Pick<Store, 'TimeZoneIana' | 'DayCutoff'>

const clocks = new Map<string, Intl.DateTimeFormat>()

function clockOf(timeZone: string) {
  const clock =
    clocks.get(timeZone) ?? new Intl.DateTimeFormat('sv-SE', { timeZone, dateStyle: 'short', timeStyle: 'medium' })
  clocks.set(timeZone, clock)
  return clock
}

export function storeTime({ TimeZoneIana }: Pick<Store, 'TimeZoneIana'>, at = now()) {
  return clockOf(TimeZoneIana).format(at)
}

/** The business day of a moment: what happens before the cut-off still belongs to the day before. */
export function businessDay(moment: string, { DayCutoff }: Pick<Store, 'DayCutoff'>) {
  const day = moment.slice(0, 10)
  return moment.slice(11) < DayCutoff ? addDays(day, -1) : day
}

/** The business day that is running in the store. */
export function today(store: StoreClock, at = now()) {
  return businessDay(storeTime(store, at), store)
}

export function addDays(day: string, days: number) {
  const date = new Date(`${day}T00:00:00Z`)
  date.setUTCDate(date.getUTCDate() + days)
  return date.toISOString().slice(0, 10)
}

/** The same day some months away, or that month's last day when it is shorter. */
export function addMonths(day: string, months: number) {
  const date = new Date(`${day.slice(0, 7)}-01T00:00:00Z`)
  date.setUTCMonth(date.getUTCMonth() + months + 1, 0)
  const dayOfMonth = Math.min(Number(day.slice(8, 10)), date.getUTCDate())
  return `${date.toISOString().slice(0, 8)}${String(dayOfMonth).padStart(2, '0')}`
}

export function addMinutes(moment: string, minutes: number) {
  const date = new Date(`${moment.replace(' ', 'T')}Z`)
  date.setUTCMinutes(date.getUTCMinutes() + minutes)
  return date.toISOString().slice(0, 19).replace('T', ' ')
}

export function daysBetween(from: string, to: string) {
  return Math.round((Date.parse(to.slice(0, 10)) - Date.parse(from.slice(0, 10))) / 86_400_000)
}
