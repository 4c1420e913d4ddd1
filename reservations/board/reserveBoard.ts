import { currentSession } from '@/core/backend/session'
import { storeNow } from '@/core/backend/storeClock'
import { translate } from '@/core/language/language'
import type { TextKey } from '@/core/language/textKeys'
import { sendEvent } from '@/core/shell/shell'
import { tellChanged } from '@/core/ui/seesAll'
import { openTabLayout } from '@/core/ui/windows'
import { isCode, type Code } from '@/core/values/codes'
import { isSame } from '@/core/values/versions'
import { durationText, isOnline, spanOf, stateOf, UNASSIGNED, type ReserveState } from './reserveRules'
import { listReserves, loadReserveStoreInfo, type ReserveEmployee, type ReserveRecord } from './reserves'
import { addDays, momentOf, monthRange, partsOf, timeText } from './wallClock'

const RESERVE_COLORS = ['pink', 'blue', 'orange', 'purple', 'green'] as const

/** An appointment with what the board's views show of it. */
export interface BoardReserve extends ReserveRecord {
  RowID: Code
  color: (typeof RESERVE_COLORS)[number]
  begTime: string
  endTime: string
  duration: string
  employeeName: string
  statusText: string
}

const STATE_TEXTS = {
  awaiting: 'workerCore007.reserve.pendingService',
  cancelled: 'worker.queue.cancel',
  quotePending: 'workerCore007.reserve.pendingQuote',
  inService: 'worker.queue.inService',
  completed: 'worker.queue.complete',
} as const satisfies Record<ReserveState, TextKey>

export function statusTextOf(reserve: Pick<ReserveRecord, 'Tag' | 'Type'>) {
  const state = stateOf(reserve)
  return translate(state === 'awaiting' && isOnline(reserve) ? 'workerCore007.reserve.online' : STATE_TEXTS[state])
}

/** The colour follows the record's position in the backend's reply. */
export function withBoardFields(reserve: ReserveRecord, position = 0): BoardReserve {
  const span = spanOf(reserve)
  return {
    ...reserve,
    RowID: reserve.RowID || reserve.PaperNO || [reserve.EmployeeID, reserve.BegDate, reserve.EndDate].join('_'),
    color: RESERVE_COLORS[position % RESERVE_COLORS.length] ?? 'pink',
    begTime: timeText(span.begin),
    endTime: timeText(span.end),
    duration: durationText(span),
    employeeName: reserve.EmployeeName || reserve.EmpUserName || translate('workerCore007.reserve.unspecified'),
    statusText: statusTextOf(reserve),
  }
}

/** Loads the current store's booking settings for the first day, and its appointments of all the days. */
export async function loadReserveBoard(beginDay: string, endDay = beginDay) {
  const sessionObject = currentSession()
  const [storeInfo, reserves] = await Promise.all([
    loadReserveStoreInfo(sessionObject.storeID, beginDay),
    listReserves(sessionObject.storeID, beginDay, endDay),
  ])
  const employees = Array.isArray(storeInfo?.$1) ? storeInfo.$1 : []
  return {
    sessionObject,
    storeInfo: storeInfo ?? {},
    employees: employees.map((employee) => ({ ...employee, RowID: employee.RowID || employee.EmployeeID })),
    reserves: reserves.map(withBoardFields),
  }
}

/** How far from its former day a moved appointment is looked for. */
const MOVED_DAYS = 31

/** Finds an appointment as it is stored now. It is listed by its day only, and a colleague may have moved it. */
export async function findReserve({ PaperNO, BegDate }: ReserveRecord) {
  for (const days of [0, MOVED_DAYS]) {
    const reserves = await listReserves(currentSession().storeID, addDays(BegDate, -days), addDays(BegDate, days))
    const found = reserves.find((reserve) => isCode(reserve.PaperNO, PaperNO))
    if (found) return withBoardFields(found)
  }
}

const listDay = (day: string) => listReserves(currentSession().storeID, day)

/**
 * For a step from a board that may be old: if a colleague has moved, ended or deleted the appointment, shows that first
 * and returns `false`. `list` reads the board's appointments of a day.
 */
export async function isAsShown(shown: ReserveRecord, list = listDay) {
  const termsOf = (reserve: ReserveRecord) => [spanOf(reserve), reserve.EmployeeID, stateOf(reserve)]
  const stored = (await list(addDays(shown.BegDate, 0))).find(({ PaperNO }) => isCode(PaperNO, shown.PaperNO))
  if (stored && isSame(termsOf(stored), termsOf(shown))) return true
  sendEvent('event_reload_reserve_list')
  await tellChanged()
  return false
}

export const storeMoment = () => momentOf(storeNow().format('YYYY-MM-DD HH:mm'))

export const WEEKDAYS = ['d0', 'd1', 'd2', 'd3', 'd4', 'd5', 'd6'] as const

export const weekdayName = (day: string) =>
  translate(`workerCore007.reserve.weekdays.${WEEKDAYS[partsOf(day).weekday] ?? 'd0'}`)

export function monthDays(day: string) {
  const { first, last } = monthRange(day)
  return Array.from({ length: partsOf(last).day }, (_, index) => {
    const date = addDays(first, index)
    return { date, week: translate('workerCore007.reserve.week', { day: weekdayName(date) }), day: date.slice(8) }
  })
}

/** The name at the head of an employee's column. */
export const columnName = ({ UserName = '' }: ReserveEmployee) =>
  UserName?.trim() === UNASSIGNED ? translate('workerCore007.reserve.unspecified') : UserName

/** The backend joins the names without a space, which leaves a narrow card no place to break the line. */
export const servicesText = ({ ProjectDesc }: ReserveRecord) => ProjectDesc?.replace(/,(?=\S)/g, ', ')

export function openReserveDetail(reserve?: BoardReserve) {
  if (!reserve) return
  const title = translate('workerCore007.reserve.detail')
  openTabLayout({ name: 'worker_role1_reserve_v2_detail', title, pageParam: { reserve } })
}
