import { isCode, type Code } from '@/core/values/codes'
import type { ReserveEmployee, ReserveRecord, ReserveStoreInfo } from './reserves'
import { momentAt, momentOf, timeText, type Moment } from './wallClock'

/** The values of an appointment's `Tag`. Queue tickets have other ones. */
export const RESERVE_TAG = { awaiting: 0, cancelled: 1, quotePending: 3, inService: 4, completed: 5 } as const

export type ReserveState = keyof typeof RESERVE_TAG

const STATES = Object.keys(RESERVE_TAG) as ReserveState[]

export const stateOf = ({ Tag }: Pick<ReserveRecord, 'Tag'>): ReserveState =>
  STATES.find((state) => RESERVE_TAG[state] === Number(Tag)) ?? 'awaiting'

export const isCancelled = (reserve: Pick<ReserveRecord, 'Tag'>) => stateOf(reserve) === 'cancelled'

export const isOnline = ({ Type }: Pick<ReserveRecord, 'Type'>) => isCode(Type, 2)

export const isRestRow = (employee?: ReserveEmployee) => isCode(employee?.IsRest, 1)

/** The backend's name, in every language, for the column of the appointments without an employee. */
export const UNASSIGNED = '未指定'

/** From `begin` up to, but not including, `end`. */
export interface Span {
  begin: Moment
  end: Moment
}

export const spanOf = ({ BegDate, EndDate }: Pick<ReserveRecord, 'BegDate' | 'EndDate'>): Span => ({
  begin: momentOf(BegDate),
  end: momentOf(EndDate),
})

/** 0 for a span that is reversed or unreadable. */
export const minutesOf = ({ begin, end }: Span) => (end > begin ? end - begin : 0)

export const holds = ({ begin, end }: Span, moment: Moment) => begin <= moment && moment < end

/** Spans that only touch do not overlap. */
export const overlaps = (a: Span, b: Span) => a.begin < b.end && b.begin < a.end

export const clip = ({ begin, end }: Span, limits: Span): Span => ({
  begin: Math.max(begin, limits.begin),
  end: Math.min(end, limits.end),
})

/** Returns a copy with the earliest first. Equal starts keep their order. */
export const byStart = <Reserve extends ReserveRecord>(reserves: Reserve[]) =>
  [...reserves].sort((a, b) => momentOf(a.BegDate) - momentOf(b.BegDate))

const idText = (id?: Code | null) => String(id ?? '')

/** An employee's appointments, earliest first. Without an id, those that have no employee. */
export const reservesOf = <Reserve extends ReserveRecord>(reserves: Reserve[], EmployeeID?: Code | null) =>
  byStart(reserves.filter((reserve) => idText(reserve.EmployeeID) === idText(EmployeeID)))

/**
 * The appointments that take up an employee's time, earliest first, without the one that is being changed (`except`).
 * A cancelled appointment frees its time, and appointments without an employee never block each other.
 */
export function blockingReserves<Reserve extends ReserveRecord>(
  reserves: Reserve[],
  EmployeeID?: Code | null,
  except?: Code,
) {
  if (!idText(EmployeeID)) return []
  return reservesOf(reserves, EmployeeID).filter(
    (reserve) => !isCancelled(reserve) && !(idText(except) && idText(reserve.PaperNO) === idText(except)),
  )
}

/** The first appointment that an employee would have at the same time as the wanted one. */
export function findConflict<Reserve extends ReserveRecord>(
  reserves: Reserve[],
  wanted: Pick<ReserveRecord, 'EmployeeID' | 'BegDate' | 'EndDate'> & { PaperNO?: Code },
) {
  const span = spanOf(wanted)
  return blockingReserves(reserves, wanted.EmployeeID, wanted.PaperNO).find((other) => overlaps(spanOf(other), span))
}

/** Of one employee's appointments, drops the cancelled ones whose time has been booked again. */
export function withoutReplaced<Reserve extends ReserveRecord>(own: Reserve[]) {
  const live = own.filter((reserve) => !isCancelled(reserve)).map(spanOf)
  return own.filter((reserve) => !isCancelled(reserve) || !live.some((span) => overlaps(span, spanOf(reserve))))
}

/** "1:30", "2h" or "45m", the same in every language. */
export function durationText(span: Span) {
  const { hours, minutes } = splitMinutes(minutesOf(span))
  if (hours && minutes) return `${hours}:${minutes}`
  return hours ? `${hours}h` : minutes ? `${minutes}m` : ''
}

export const splitMinutes = (total: number) => ({ hours: Math.floor(total / 60), minutes: total % 60 })

const OPENING = '09:00'
const CLOSING = '21:00'

/** The store's appointment hours on a day. */
export const openingHours = ({ ReserveBegTime, ReserveEndTime }: ReserveStoreInfo, day: string): Span => ({
  begin: momentAt(day, ReserveBegTime || OPENING),
  end: momentAt(day, ReserveEndTime || CLOSING),
})

/** The part of a day that the board shows. */
export interface DayWindow extends Span {
  /** Employees may be booked earlier, but their free time begins here. */
  opening: Moment
}

/** The appointment hours, extended to the earliest of the `reserves` and to the end of the day's last appointment. */
export function dayWindow(storeInfo: ReserveStoreInfo, day: string, reserves: ReserveRecord[] = []): DayWindow {
  const { begin, end } = openingHours(storeInfo, day)
  const last = momentAt(day, storeInfo.LastDateTime ?? '')
  const spans = reserves.filter((reserve) => !isCancelled(reserve)).map(spanOf)
  const begins = spans.filter(minutesOf).map((span) => span.begin)
  return { begin: Math.min(begin, ...begins), end: last > end ? last : end, opening: begin }
}

/** The minutes of one slot, or `usual` if the store has no positive number for it. */
export function slotLength({ ReserveTime }: ReserveStoreInfo, usual: number) {
  const minutes = Math.floor(Number(ReserveTime))
  return minutes > 0 ? minutes : usual
}

/** The span's begin and every step after it that lies before its end. */
export const stepsOf = (span: Span, step: number): Moment[] =>
  Array.from({ length: Math.ceil(minutesOf(span) / step) }, (_, index) => span.begin + index * step)

/** The start times of a day's slots. The closing time is one of them if the steps reach it. */
export function buildTimeSlots(storeInfo: ReserveStoreInfo, day: string) {
  const { begin, end } = openingHours(storeInfo, day)
  const last = end >= begin ? end : momentAt(day, CLOSING)
  return stepsOf({ begin, end: last + 1 }, slotLength(storeInfo, 60)).map(timeText)
}

/** The part of the day that the lanes show, or `undefined` if the store's hours give no slot. */
export function laneWindow(storeInfo: ReserveStoreInfo, day: string, reserves: ReserveRecord[]) {
  const lastSlot = buildTimeSlots(storeInfo, day).at(-1)
  if (!lastSlot) return
  const window = dayWindow(storeInfo, day, reserves)
  return { ...window, end: Math.max(window.end || 0, momentAt(day, lastSlot)) }
}

export interface Column<Reserve> {
  employee: ReserveEmployee
  /** Earliest first. */
  reserves: Reserve[]
}

/** The employees with their appointments. The unassigned and nameless ones get a column only if it has appointments. */
export const columnsOf = <Reserve extends ReserveRecord>(
  employees: ReserveEmployee[],
  reserves: Reserve[],
): Column<Reserve>[] =>
  employees
    .map((employee) => ({ employee, reserves: reservesOf(reserves, employee.EmployeeID) }))
    .filter(({ employee, reserves }) => reserves.length || !['', UNASSIGNED].includes(employee.UserName?.trim() ?? ''))

/** A stretch of an employee's day: an appointment, or free time if there is none. */
export interface Segment<Reserve> extends Span {
  reserve?: Reserve
}

/** The free time between two moments, as a list of one stretch or none. */
export function freeTime({ opening }: DayWindow, from: Moment, end: Moment): Span[] {
  const begin = Math.max(from, opening)
  return end > begin ? [{ begin, end }] : []
}

/** One employee's day as a list of appointments and the free time between them. Overlapping ones each get a line. */
export function laneOf<Reserve extends ReserveRecord>(own: Reserve[], window: DayWindow) {
  const lane: Segment<Reserve>[] = []
  let cursor = window.begin
  for (const reserve of withoutReplaced(byStart(own))) {
    const span = clip(spanOf(reserve), window)
    if (!minutesOf(span)) continue
    lane.push(...freeTime(window, cursor, span.begin), { ...span, reserve })
    cursor = Math.max(cursor, span.end)
  }
  return [...lane, ...freeTime(window, cursor, window.end)]
}

const LONG_IDLE = 180

/** The lines that are nearest to `now`. Long stretches of free time don't count, since they say nothing about it. */
export function nearestSegments<Line extends Segment<unknown>>(segments: Line[], now: Moment) {
  const distance = ({ begin, end }: Span) => Math.max(begin - now, now - end, 0)
  const candidates = segments.filter((segment) => segment.reserve || minutesOf(segment) <= LONG_IDLE)
  const least = Math.min(...candidates.map(distance))
  return candidates.filter((segment) => distance(segment) === least)
}
