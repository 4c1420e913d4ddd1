import type { Code } from '@/core/values/codes'

// Days are "YYYY-MM-DD" and months "YYYY-MM". All arithmetic is in UTC, so the phone's time zone never moves a day.

export interface RotaCell {
  EmployeeID: string
  ChargeDay: string
}

/** A cell with the shift that it is set to. */
export interface RotaChange extends RotaCell {
  ScheduleNO: string
}

export interface RotaAssignment extends RotaChange {
  RowID: string
  ScheduleDesc?: string
}

/** By `assignmentKey`. A cell without a shift has no entry. */
export type Assignments = Record<string, RotaAssignment>

/** As the backend sends it: each field has two possible names. */
export interface AssignmentRecord {
  EmployeeID?: Code | null
  nEmployeeID?: Code | null
  ChargeDay?: string | null
  sChargeDay?: string | null
  ScheduleNO?: Code | null
  sScheduleNO?: Code | null
  ScheduleDesc?: string
}

const DAY = /^\d{4}-\d\d-\d\d$/
const DAY_LENGTH = 86_400_000

const dayText = (date: Date) => date.toISOString().slice(0, 10)

function readDay(day: string) {
  const date = new Date(`${day}T00:00:00Z`)
  // `Date` turns 30 February into a day of March, so the day is written back and compared.
  if (!DAY.test(day) || Number.isNaN(date.getTime()) || dayText(date) !== day) throw new Error(`Invalid date: ${day}`)
  return date
}

export const addDays = (day: string, count: number) => dayText(new Date(readDay(day).getTime() + count * DAY_LENGTH))

export const monthOf = (day: string) => day.slice(0, 7)

const daysFrom = (first: string, length: number) => Array.from({ length }, (_, index) => addDays(first, index))

export function buildStoreMonth(month: string) {
  if (!/^\d{4}-\d\d$/.test(month)) throw new Error(`Invalid month: ${month}`)
  return daysFrom(`${month}-01`, 31).filter((day) => monthOf(day) === month)
}

export const lastDayOf = (month: string) => `${month}-${buildStoreMonth(month).length}`

/** Monday to Sunday, in every language. */
export const buildVisibleWeek = (day: string) => daysFrom(addDays(day, -((readDay(day).getUTCDay() + 6) % 7)), 7)

export const assignmentKey = (EmployeeID: Code, day: string) => `${EmployeeID}|${day}`

export const keyOf = ({ EmployeeID, ChargeDay }: RotaCell) => assignmentKey(EmployeeID, ChargeDay)

const assignmentOf = ({ EmployeeID, ChargeDay, ScheduleNO }: RotaChange): RotaAssignment => ({
  EmployeeID,
  ChargeDay,
  ScheduleNO,
  RowID: `SCH:${EmployeeID}:${ChargeDay}`,
})

/** Drops malformed records and, if a month is given, those of other months. The later of two for one cell wins. */
export function normalizeMonthData(records: AssignmentRecord[] | null | undefined, month = '') {
  const assignments: Assignments = {}
  for (const record of Array.isArray(records) ? records : []) {
    const EmployeeID = String(record?.EmployeeID ?? record?.nEmployeeID ?? '')
    const ChargeDay = String(record?.ChargeDay ?? record?.sChargeDay ?? '').slice(0, 10)
    const ScheduleNO = String(record?.ScheduleNO ?? record?.sScheduleNO ?? '')
    if (!EmployeeID || !DAY.test(ChargeDay) || !ScheduleNO || !ChargeDay.startsWith(month)) continue
    const change = { EmployeeID, ChargeDay, ScheduleNO }
    assignments[keyOf(change)] = { ...record, ...assignmentOf(change) }
  }
  return assignments
}

/** Returns a copy with the changes made. An empty shift number clears its cell. */
export function applyChanges(assignments: Assignments | undefined, changes: Iterable<RotaChange>) {
  const changed = { ...assignments }
  for (const change of changes) {
    if (change.ScheduleNO) changed[keyOf(change)] = assignmentOf(change)
    else delete changed[keyOf(change)]
  }
  return changed
}

/** Returns a copy with one shift in all the cells. Without a shift, the cells are cleared. */
export function setAssignments(
  assignments: Assignments | undefined,
  cells: Array<{ EmployeeID?: Code; ChargeDay?: string }> | undefined,
  shift?: Code | null,
) {
  const ScheduleNO = String(shift ?? '')
  const changes = (Array.isArray(cells) ? cells : []).flatMap(({ EmployeeID, ChargeDay }) =>
    EmployeeID && ChargeDay ? [{ EmployeeID: String(EmployeeID), ChargeDay, ScheduleNO }] : [],
  )
  return applyChanges(assignments, changes)
}

/** The cells of `keys` whose shift differs between the two maps, with the shift that they have in `draft`. */
export function differences(stored: Assignments, draft: Assignments, keys: Iterable<string>): RotaChange[] {
  return [...new Set(keys)].flatMap((key) => {
    const cell = draft[key] ?? stored[key]
    if (!cell || draft[key]?.ScheduleNO === stored[key]?.ScheduleNO) return []
    return [{ EmployeeID: cell.EmployeeID, ChargeDay: cell.ChargeDay, ScheduleNO: draft[key]?.ScheduleNO ?? '' }]
  })
}

export interface CycleOptions {
  employeeIDs: Code[]
  startDay: string
  endDay: string
  mode: 'sequence' | 'weekday'
  sequence?: Code[]
  /** By weekday, 0 for Sunday. A weekday without a shift is left alone. */
  weekdayMap?: Record<number, Code | null | undefined>
}

/** The sequence begins on the start day for every employee, so they all rotate in step. */
export function buildCycleChanges(options: CycleOptions): RotaChange[] {
  const { employeeIDs, startDay, endDay, mode, sequence = [], weekdayMap = {} } = options
  const length = (readDay(endDay).getTime() - readDay(startDay).getTime()) / DAY_LENGTH + 1
  if (length < 1) throw new Error('End date must not precede start date')
  const turns = sequence.map(String).filter(Boolean)
  const days = daysFrom(startDay, length).flatMap((ChargeDay, index) => {
    const shift = mode === 'weekday' ? weekdayMap[readDay(ChargeDay).getUTCDay()] : turns[index % turns.length]
    const ScheduleNO = String(shift ?? '')
    return ScheduleNO ? [{ ChargeDay, ScheduleNO }] : []
  })
  return employeeIDs.flatMap((id) => days.map((day) => ({ EmployeeID: String(id), ...day })))
}

export interface DatePair {
  sourceDay: string
  targetDay: string
}

type CopyDays = { datePairs: DatePair[] } | { sourceStart: string; targetStart: string; dayCount: number }

export type CopyStrategy = 'fill-empty' | 'overwrite'

export type CopyOptions = { assignments?: Assignments; employeeIDs: Code[]; strategy: CopyStrategy } & CopyDays

function pairsOf(days: CopyDays): DatePair[] {
  if ('datePairs' in days) return days.datePairs.filter(({ sourceDay, targetDay }) => sourceDay && targetDay)
  return daysFrom(days.sourceStart, days.dayCount).map((sourceDay, index) => ({
    sourceDay,
    targetDay: addDays(days.targetStart, index),
  }))
}

/** A source day without a shift copies nothing and is not counted. */
export function buildCopyChanges(options: CopyOptions) {
  const { assignments = {}, employeeIDs, strategy } = options
  const pairs = pairsOf(options)
  const changes: RotaChange[] = []
  const counts = { added: 0, overwritten: 0, unchanged: 0 }
  for (const EmployeeID of employeeIDs.map(String)) {
    for (const { sourceDay, targetDay } of pairs) {
      const ScheduleNO = assignments[assignmentKey(EmployeeID, sourceDay)]?.ScheduleNO
      if (!ScheduleNO) continue
      const target = assignments[assignmentKey(EmployeeID, targetDay)]
      if (target && (strategy === 'fill-empty' || target.ScheduleNO === ScheduleNO)) {
        counts.unchanged++
      } else {
        counts[target ? 'overwritten' : 'added']++
        changes.push({ EmployeeID, ChargeDay: targetDay, ScheduleNO })
      }
    }
  }
  return { changes, counts }
}

/** Seven days, or fewer where the target's month ends. */
export function weekToCopy(sourceStart: string, targetStart: string): CopyDays {
  const daysLeft = buildStoreMonth(monthOf(targetStart)).filter((day) => day >= targetStart)
  return { sourceStart, targetStart, dayCount: Math.min(7, daysLeft.length) }
}

/** Pairs each day with the same day number of the month before, as far as both months go. */
export function monthToCopy(month: string): CopyDays {
  const before = buildStoreMonth(monthOf(addDays(`${month}-01`, -1)))
  const datePairs = buildStoreMonth(month).flatMap((targetDay, index) => {
    const sourceDay = before[index]
    return sourceDay ? [{ sourceDay, targetDay }] : []
  })
  return { datePairs }
}

/** Every assigned cell of the month, changed or not, because a save replaces the whole month. */
export function serializeMonthAssignments(assignments: Assignments, month: string): RotaChange[] {
  return Object.values(normalizeMonthData(Object.values(assignments), month))
    .sort((a, b) => a.EmployeeID.localeCompare(b.EmployeeID) || a.ChargeDay.localeCompare(b.ChargeDay))
    .map(({ EmployeeID, ChargeDay, ScheduleNO }) => ({ EmployeeID, ChargeDay, ScheduleNO }))
}

export interface ShiftSegment {
  BegTime?: string | null
  EndTime?: string | null
  dBegTime?: string | null
  dEndTime?: string | null
}

export type SegmentFault = 'required' | 'incomplete' | 'invalid' | 'equal' | 'range' | 'duplicate' | 'overlap'

const CLOCK = /^([01]\d|2[0-3]):[0-5]\d$/

/** The two times as "HH:mm", which compare correctly as texts. */
export const timesOf = ({ BegTime, EndTime, dBegTime, dEndTime }: ShiftSegment) => ({
  BegTime: (BegTime || dBegTime || '').slice(0, 5),
  EndTime: (EndTime || dEndTime || '').slice(0, 5),
})

function faultOf(segments: ShiftSegment[] | undefined): SegmentFault | '' {
  if (!Array.isArray(segments) || !segments.length) return 'required'
  const times = segments.map(timesOf)
  const seen = new Set<string>()
  for (const { BegTime, EndTime } of times) {
    if (!BegTime || !EndTime) return 'incomplete'
    if (!CLOCK.test(BegTime) || !CLOCK.test(EndTime)) return 'invalid'
    if (BegTime === EndTime) return 'equal'
    if (EndTime < BegTime) return 'range'
    if (seen.has(BegTime + EndTime)) return 'duplicate'
    seen.add(BegTime + EndTime)
  }
  times.sort((a, b) => a.BegTime.localeCompare(b.BegTime))
  return times.some(({ BegTime }, index) => BegTime < (times[index - 1]?.EndTime ?? '')) ? 'overlap' : ''
}

/** Segments may touch, but not overlap or run past midnight. */
export function validateShiftSegments(segments: ShiftSegment[] | undefined) {
  const code = faultOf(segments)
  return { valid: !code, code }
}
