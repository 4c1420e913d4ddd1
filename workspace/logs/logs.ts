import type { ServiceLogContent } from '@/controls/logs/logEditors'
import type { Visitor } from '@/controls/logs/visitors'
import { $frame } from '@/core/backend/frame'
import { currentSession } from '@/core/backend/session'
import type { Code } from '@/core/values/codes'
import type { DayRange } from '@/core/values/dateRanges'
import type { Amount } from '@/core/values/money'

export interface Paging {
  start: number
  length: number
}

/** How many logs an employee has not written in a period. */
export interface MissingCount {
  EmployeeID?: Code
  /** In the follow-up report: the employee in charge. It takes precedence over `EmployeeID`. */
  TrackEmployeeID?: Code
  EmpUserName?: string | null
  Qtys?: number | null
}

/** Whose missing logs a manager looks at, and for which days. */
export type MissingQuery = Partial<DayRange> & Paging & { EmployeeID?: Code }

export const ALL_EMPLOYEES: Code = '-1'

/** What a manager searches the written logs by. */
export interface LogQuery extends DayRange, Paging {
  /** A customer's name or mobile number. */
  UserName: string
  /** An employee, or `ALL_EMPLOYEES`. */
  EmployeeID: Code
}

/** A written service log with the services and amounts of its visit. */
export interface CareLog extends Visitor, ServiceLogContent {
  MemberID: Code
  ChargeDay: string
  CreateDate: string
  EmpUserName?: string
  /** The services of the visit, as one text. */
  ProjectDesc: string
  CardAmount: Amount
  CashAmount: Amount
}

/** A row with its position in the whole list, for queries whose rows may have no key. */
export type Placed<Row> = Row & { place: number }

export const placeRows = <Row>(rows: Row[], { start }: Paging): Placed<Row>[] =>
  rows.map((row, index) => ({ ...row, place: start + index }))

/** Returns the rows of a query about the current store. */
export async function queryStore<Row>(name: string, query: object) {
  return (await $frame.getStdQueryData<Row>(name, { StoreID: currentSession().storeID, ...query })).StdQuery ?? []
}

/** Like `queryStore`, but asks nothing unless the employee and both days are given. */
export const queryMissing = async <Row>(
  name: string,
  query: MissingQuery & { TrackEmployeeID?: Code },
): Promise<Row[]> => (query.EmployeeID && query.BegDate && query.EndDate ? queryStore<Row>(name, query) : [])

export const listCareLogs = (query: LogQuery) => queryStore<CareLog>('PC_NurseLog', query)
