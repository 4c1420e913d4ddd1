import { i18nState, textsOf } from '@/core/language/language'
import { $toast } from '@/core/ui/toast'
import { isCode, type Code } from '@/core/values/codes'
import type { ShiftRecord } from './schedule'

const t = textsOf('employeeScheduling')

export const isRest = (ScheduleNO: Code | undefined) => isCode(ScheduleNO, -1)

export const shiftLabel = ({ ScheduleNO, ScheduleDesc }: Partial<ShiftRecord>) =>
  isRest(ScheduleNO) ? t('cells.rest') : ScheduleDesc || '-'

/** The invisible marks keep the times from left to right in every language. */
export const hoursOf = ({ DateRange }: ShiftRecord) => (DateRange ? `\u2066${DateRange}\u2069` : '')

/** The shifts as the options of a picker. */
export const shiftOptions = (shifts: ShiftRecord[]) =>
  shifts.map((shift) => ({ value: String(shift.ScheduleNO), text: shiftLabel(shift), hint: hoursOf(shift) }))

/** Returns a function that names a day in the app's language. The schedule's months are Gregorian everywhere. */
export function dayFormat(options: Intl.DateTimeFormatOptions) {
  const format = new Intl.DateTimeFormat(`${i18nState.locale}-u-ca-gregory-nu-latn`, { ...options, timeZone: 'UTC' })
  return (day: string) => format.format(new Date(`${day}T00:00:00Z`))
}

/** The `catch` of a post: adds to the backend's message that nothing typed was lost. */
export function tellChangesKept(error: unknown): never {
  $toast.fail(t('messages.saveFailedKeepChanges'))
  throw error
}
