import type { OpportunityEntry } from '@/controls/opportunities/opportunities'
import { $frame } from '@/core/backend/frame'
import { booking } from '@/core/booking/booking'
import { currentSession } from '@/core/backend/session'
import type { Code } from '@/core/values/codes'
import type { Amount } from '@/core/values/money'
import type { MemoField, Progress, Tick } from './stages'

export interface OpportunityDetail extends OpportunityEntry, Progress {
  EmpUserName: string
}

/** An opportunity in the manager's list. */
export interface StaffOpportunity extends OpportunityEntry {
  EmpUserName: string
  /** Its age in days. */
  DayToNow: number
}

export interface TypeCount {
  OPPTypeDesc: string
  StatusTypeDesc: string
  RowsCount: number
}

export interface OverdueCount {
  EmployeeID: Code
  EmpUserName: string
  Qtys: number
}

export interface NewOpportunity {
  MemberID: string
  /** The kinds and the numbers of its types, in the same order. */
  OPPType: Code[]
  OPPTypeNO: Code[]
  StatusType: number
  EstimatedAmount: Amount
}

/** A post holds one of the optional fields. The others stay as they are. */
export interface OpportunityChange extends Partial<Record<MemoField, string>> {
  PaperNO: string
  StatusType?: number
  EstimatedAmount?: number
}

export interface TaskChange extends Omit<Tick, 'CreateDate'> {
  PaperNO: string
  /** The state that it leads to, so that two phones that tick one task don't untick it. */
  IsCheck: 0 | 1
}

interface Paging {
  start: number
  length: number
}

export interface OpportunityQuery extends Paging {
  /** A stage, "x" for the open ones, or "a" for all. */
  StatusType: string
  /** Type ids joined by commas, or nothing for all types. */
  OPPType: string
}

export const loadOpportunity = (PaperNO: string) =>
  $frame.getDataObjectData<OpportunityDetail>('App_V2OpportunityOrder', { PaperNO })

/** A booking, so that a retry after a lost answer adds no second opportunity. */
export const newOpportunity = (form: NewOpportunity) => booking('App_V2OpportunityMemberAdd', form)

export const changeOpportunity = (change: OpportunityChange) => $frame.postBusiness('App_V2OppModify', change)

export const tickTask = (task: TaskChange) => $frame.postBusiness('App_V2OppChangeCheck', task)

export const listOwnOpportunities = (query: OpportunityQuery) =>
  $frame.getStdQueryData<OpportunityEntry>('App_V2EmpOpp', query)

export const listAllOpportunities = (query: OpportunityQuery) =>
  $frame.getStdQueryData<StaffOpportunity>('App_V2Role1AllOpp', query)

export const countOwnByType = () => $frame.getStdQueryData<TypeCount>('App_V2EmpOppReport')

export const countAllByType = () => $frame.getStdQueryData<TypeCount>('App_V2Role1OppReport')

export const countOverdue = () =>
  $frame.getStdQueryData<OverdueCount>('App_V2OppLogReport', { StoreID: currentSession().storeID })

export const listOverdue = (query: Paging & { EmployeeID?: Code }) =>
  $frame.getStdQueryData<OpportunityEntry>('App_V2OppLogReportDtl', { StoreID: currentSession().storeID, ...query })
