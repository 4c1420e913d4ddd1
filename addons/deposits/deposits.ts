import { $frame } from '@/core/backend/frame'
import { currentSession } from '@/core/backend/session'
import { booking } from '@/core/booking/booking'
import type { Code } from '@/core/values/codes'
import { getLikeValue } from './depositRules'

export const PAGE_LENGTH = 20

export interface Depositor {
  MemberID?: Code | null
  UserName?: string
  Mobile?: string
}

export interface ItemName {
  GoodsDesc?: string
  SpecType?: string
}

/** One item that one member has left at the store. */
export interface DepositOrder extends ItemName {
  RowID?: Code
  PaperNO: string
  MemberID: Code
  GoodsID: Code
  TotalQtys: Code
  /** What is left. */
  Qtys: Code
  CreateDate: string
  ExpireDate: string
  Tag: Code
  TagDesc?: string
}

export interface DepositLogEntry {
  RowID?: Code
  Idx: number
  LogType?: string
  CreateDate: string
  /** Above 0 for a deposit, below 0 for a collection. */
  Qty: Code
  CreateUserName?: string
  CreateUser?: string
  Memo?: string
}

export type DepositTotals = Partial<
  Record<'TotalQtys' | 'RemainQtys' | 'OrderCount' | 'MemberCount' | 'GoodsCount', Code | null>
>

type ReportRow = DepositTotals & { RowID?: Code; LastCreateDate?: string }
export type DepositMemberTotals = ReportRow & Depositor & { MemberID: Code }
export type DepositItemTotals = ReportRow & ItemName & { GoodsID: Code }

export interface NewDeposits {
  StoreID: Code
  MemberID: Code
  GoodsID: Code[]
  /** The quantity of each item, in the order of `GoodsID`. */
  Qtys: number[]
}

export interface Collection extends Pick<DepositOrder, 'PaperNO' | 'MemberID' | 'GoodsID'> {
  /** What is collected now, not what is left. */
  Qtys: number
  UpdateFlag: 'U'
}

interface Paging {
  start: number
  length: number
}

const listInStore = <Row>(name: string, query: object) =>
  $frame.getStdQueryData<Row, DepositTotals>(name, { StoreID: currentSession().storeID || '-1', ...query })

export const listDepositors = (query: Paging & { Tag: number }, keywords: string) =>
  listInStore<DepositMemberTotals>('APP_DepositMemberSummaryStd', { ...query, Name: getLikeValue(keywords) })

export const listDepositsOf = (MemberID: Depositor['MemberID'], paging: Paging) =>
  listInStore<DepositOrder>('APP_DepositMemberOrderStd', { MemberID, Tag: -1, ...paging })

export const listMovements = (PaperNO: string) =>
  $frame.getStdQueryData<DepositLogEntry>('APP_DepositOrderLogStd', { PaperNO, start: 0, length: 100000 })

const reportPattern = (keywords: string) => getLikeValue(keywords) || '%%'

export const listItemTotals = (paging: Paging, keywords: string) =>
  listInStore<DepositItemTotals>('APP_DepositGoodsReportStd', { ...paging, GoodsDesc: reportPattern(keywords) })

export const listDepositorsOfItem = (query: Paging & { GoodsID: Code }, keywords: string) =>
  listInStore<DepositMemberTotals>('APP_DepositGoodsMemberReportStd', { ...query, Name: reportPattern(keywords) })

export const addDeposits = (form: NewDeposits) => booking('APP_DepositOrderBatchAdd', form)

/** The same quantity out of another remainder is another collection, not a second try of the first one. */
export function collectDeposit({ PaperNO, MemberID, GoodsID, Qtys }: DepositOrder, quantity: number) {
  const form: Collection = { GoodsID, Qtys: quantity, MemberID, PaperNO, UpdateFlag: 'U' }
  return booking('APP_DepositOrderModify', form, { about: `${PaperNO} ${Qtys}` })
}
