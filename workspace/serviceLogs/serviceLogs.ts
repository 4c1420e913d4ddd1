import type { ServiceLogContent } from '@/controls/logs/logEditors'
import type { Visitor } from '@/controls/logs/visitors'
import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'
import type { DayRange } from '@/core/values/dateRanges'
import type { Amount } from '@/core/values/money'
import { queryMissing, queryStore, type MissingCount, type MissingQuery, type Paging } from '../logs/logs'

/** A visit is one customer's services on one business day. */
export interface VisitKey {
  MemberID: Code
  ChargeDay: string
}

export interface Visit extends VisitKey, Visitor {
  RowID: Code
  CreateDate: string
}

export interface ServiceLine extends VisitKey {
  RowID: Code
  RelContentName: string
  SalePrice: Amount
  /** The employees credited with the line, as one text. */
  Employees: string
}

export interface VisitsToLog {
  $1: Visit[]
  $2: ServiceLine[]
}

/** A service line of a visit without a log, with the fields of its visit. */
export interface MissingLine extends Visitor, Partial<Omit<ServiceLine, 'RowID' | 'ChargeDay'>> {
  RowID: Code
  ChargeDay: string
  /** The key of the visit. */
  GroupRowID?: Code
  /** Used when `MemberID` is empty. */
  nMemberID?: Code
  MemberUserName?: string
  PaperNO?: string
  RelContentDesc?: string
}

export type NewServiceLog = Partial<VisitKey> & ServiceLogContent

export const loadVisitsToLog = (query: Paging & Partial<DayRange>) =>
  $frame.getDataObjectData<Partial<VisitsToLog>>('App_V2ServiceLogOrder', query)

export const addServiceLog = (log: NewServiceLog) => $frame.postBusiness('App_V2ServiceLogOrderModify', log, false)

export const countMissingLogs = (days: DayRange) => queryStore<MissingCount>('App_V2ServiceLogReport', days)

export const listMissingLines = (query: MissingQuery) => queryMissing<MissingLine>('App_V2ServiceLogReportDtl', query)
