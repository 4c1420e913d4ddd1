import type { TextKey } from '../language/textKeys'
import { dayjs } from './dates'

/** First and last day, "YYYY-MM-DD" on the phone's calendar. */
export type DateRange = [begin: string, end: string]

const DAY = 'YYYY-MM-DD'

/** The day of a date on the phone's calendar. A calendar's answer crosses the event channel as a moment in UTC. */
export const localDay = (date: Date | string) => dayjs(date).format(DAY)

/** The codes under which screens, popups and stored choices know a period. */
export const QUICK_TYPE_LABELS: Record<string, TextKey> = {
  1: 'globalCore004.calendar.today',
  2: 'globalCore004.calendar.yesterday',
  20: 'globalCore004.calendar.thisWeek',
  21: 'globalCore004.calendar.lastWeek',
  30: 'globalCore004.calendar.thisMonth',
  31: 'globalCore004.calendar.lastMonth',
  40: 'globalCore004.calendar.thisQuarter',
  41: 'globalCore004.calendar.lastQuarter',
  50: 'globalCore004.calendar.thisYear',
  51: 'globalCore004.calendar.lastYear',
}
export const CUSTOM_RANGE_LABEL = 'globalCore004.calendar.custom'

/** The periods that calendars offer, by code. Weeks run from Monday to Sunday in every language. */
export function quickRanges(today: Date): Record<string, DateRange> {
  const now = dayjs(today)
  const monday = now.subtract((now.day() + 6) % 7, 'day')
  const lastMonth = now.subtract(1, 'month')
  const range = (begin: dayjs.Dayjs, end: dayjs.Dayjs): DateRange => [begin.format(DAY), end.format(DAY)]
  return {
    1: range(now, now),
    20: range(monday, now),
    21: range(monday.subtract(7, 'day'), monday.subtract(1, 'day')),
    30: range(now.startOf('month'), now),
    31: range(lastMonth.startOf('month'), lastMonth.endOf('month')),
    50: range(now.startOf('year'), now),
  }
}

/** The lowest code whose period the range is: on a Monday, this week is today. */
export function getQuickTypeByDate([begin, end]: [Date | string, Date | string], today: Date) {
  const [first, last] = [localDay(begin), localDay(end)]
  const match = Object.entries(quickRanges(today)).find(([, range]) => range[0] === first && range[1] === last)
  return match?.[0]
}

/** The key of the text that names a range. */
export const quickTypeLabel = (range: [Date | string, Date | string], today: Date) =>
  QUICK_TYPE_LABELS[getQuickTypeByDate(range, today) ?? ''] ?? CUSTOM_RANGE_LABEL

/** A date range as the backend and the reports take it: the first and the last day. */
export interface DayRange {
  BegDate: string
  EndDate: string
}

/** What a screen gives the calendar popup, as page parameters or by event. The answer has the same fields. */
export interface CalendarOptions {
  /** Ends the names of the popup's frame and events. Without one it is the frame that all pages share. */
  classID?: string
  /** The event that brings the answer. */
  callbackEvent?: string
  /** A range ("during", the default) or one day. */
  mode?: 'during' | 'single'
  /** The codes of the periods on offer. */
  showQuickType?: Array<string | number>
  /** The chosen period. It goes without `defaultDate`. */
  quickType?: string | number
  /** First and last day, or the one day. */
  defaultDate?: Date | string | Array<Date | string>
  /** Today when absent. */
  maxDate?: string
}
