import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'
import type { Amount } from '@/core/values/money'
import type { ListQuery, ListScope, ReportQuery } from '../frame/reportQuery'
import type { VisitFigures } from './visitFigures'

/** Only the customers whom this employee has served. For the walk-in reports, which the employee's home opens. */
export interface ServedBy {
  EmployeeID?: Code
}

/** With `ChargeDay`, a list holds only that day of the range. */
export type DayScope = ListScope & ServedBy & { ChargeDay?: string }
export type DayQuery = ListQuery<{ ChargeDay: string }> & ServedBy

export const dayQuery = ({ StoreID, BegDate, EndDate, ChargeDay, EmployeeID }: DayScope) => ({
  StoreID,
  BegDate,
  EndDate,
  ChargeDay: ChargeDay ?? '',
  EmployeeID,
})

const SUMMARIES = {
  member: 'APP_ReportMemberVisitSummary',
  newMember: 'APP_ReportMemberNewSummary',
  walkIn: 'APP_ReportOutsiderVisitSummary',
}

export type VisitKind = keyof typeof SUMMARIES

export interface VisitDay extends VisitFigures {
  ChargeDay: string
  Qty?: Amount
}

interface VisitTotals extends VisitFigures {
  TotalQty?: Amount
  /** How many different members made these visits. This is the figure that the home shows. */
  MemberDistinctCount?: Amount
}

export const listVisitDays = (kind: VisitKind, query: ReportQuery & ServedBy) =>
  $frame.getStdQueryData<VisitDay, VisitTotals>(SUMMARIES[kind], query)

export interface MemberVisit extends VisitFigures {
  RowID?: Code
  /** The day of the orders. It differs from `ChargeDay` when the member only repaid arrears. */
  ReportDate?: string
  ChargeDay?: string
  MemberID: Code
  UserName?: string
  Mobile2?: string
}

export const listMemberVisits = async (query: DayQuery) =>
  (await $frame.getStdQueryData<MemberVisit>('APP_ReportMemberVisitList', query)).StdQuery

export interface VisitOrder {
  RowID?: Code
  PaperNO?: string
  ChargeDay?: string
  CreateDate?: string
  MemberID?: Code
  UserName?: string
  Mobile?: string
  Mobile2?: string
  /** "name^quantity^amount" for each item, joined by "|". */
  ItemSummary?: string
}

export interface WalkInOrder extends VisitOrder {
  SalePrice?: Amount
  CashAmount?: Amount
  ItemQty?: Amount
}

export const listWalkInOrders = (query: DayQuery) =>
  $frame.getStdQueryData<WalkInOrder, Pick<WalkInOrder, 'CashAmount' | 'ItemQty'>>('APP_ReportOutsiderVisitList', query)

const MEMBER_ORDERS = { single: 'APP_ReportMemberSingleConsume', cashSupp: 'APP_ReportMemberCashSupp' }

export type MemberOrderKind = keyof typeof MEMBER_ORDERS

type MemberAmounts = Pick<VisitFigures, 'CashMemberTotalAmount' | 'CashMemberSuppTotalAmount'>
export type MemberOrder = VisitOrder & MemberAmounts

export const listMemberOrders = (kind: MemberOrderKind, query: ReportQuery) =>
  $frame.getStdQueryData<MemberOrder, MemberAmounts & { MemberCount?: Amount }>(MEMBER_ORDERS[kind], query)
