import { dayjs } from '../values/dates'
import { readSession } from './session'

/** What the clock in the user's store shows now. The backend's times are read by that clock, not by the phone's. */
export function storeNow(now = new Date()) {
  try {
    return dayjs(now.toLocaleString('sv-SE', { timeZone: readSession()?.timeZoneIana || undefined }))
  } catch {
    return dayjs(now) // a zone that the phone does not know
  }
}

/** The start of the business day that is running in the user's store: it ends some hours after midnight. */
export function storeBusinessDay(now?: Date) {
  const time = storeNow(now)
  const isStillYesterday = time.format('HH:mm:ss') < (readSession()?.dayCutoff ?? '')
  return time.startOf('day').subtract(isStillYesterday ? 1 : 0, 'day')
}

/** Today in the user's store, as "YYYY-MM-DD". */
export const storeToday = () => storeNow().format('YYYY-MM-DD')

/** The phone's day, or the store's if that is later: a list that ends there shows what has just been added to it. */
export const latestToday = () => {
  const today = dayjs().format('YYYY-MM-DD')
  return storeToday() > today ? storeToday() : today
}
