import { isCode, type Code } from '@/core/values/codes'
import { readAmount, type Amount } from '@/core/values/money'
import type { EscapedPictureList } from '@/core/values/percentEscape'
import type { TrackLogKey } from '../logs/logs'

/** All that the member bought on one business day, in one order or several. */
export interface VisitHead {
  ChargeDay: string
  MemberID?: Code
  StoreDesc: string
  CreateDate: string
  SalePrice: Amount
  /** Taken from card balances. */
  CardAmount: Amount
  /** Due by other means. It includes `Arrears`, which is still owed. */
  CashAmount: Amount
  Arrears: Amount
  SignaturePicUrl: string
}

export interface HistoryLine {
  ChargeDay: string
  PaperNO: string
  Idx: Code
  RelContentName: string
  SalePrice: Amount
  OrigPrice: Amount
  /** The card or package that the line concerns, if any. */
  CardDesc: string
  Number: number
  /** A surcharge, or a discount below 0. */
  Extracharge: Amount
  /** Per cent of the list price that is charged. */
  Discount?: Code | null
  Arrears: Amount
  Memo: string
  /** 20: the order is not paid yet. */
  Tag: Code
}

/** What an employee is credited with on a line. Types 1 and 2 are commissions, all others performance. */
export interface EmployeeShare {
  PaperNO: string
  OrderIdx: Code
  Idx: Code
  EmployeeID: Code
  UserName: string
  WorkCommission?: Amount
  WorkCommissionType?: Code
  CashWorkCommission?: Amount
  SaleCommission?: Amount
  SaleCommissionType?: Code
}

export interface VisitServiceLog {
  MemberID: Code
  ChargeDay: string
  EmployeeName: string
  CreateDate: string
  Memo: string
  RelContentDescAll: string
  BeforePic: EscapedPictureList
  AfterPic: EscapedPictureList
  /** 1: the signed-in employee may edit it. */
  CanModify: Code
}

export interface VisitTrackLog extends TrackLogKey {
  RowID: Code
  ChargeDay: string
  EmpUserName: string
  /** Empty until the follow-up is done. */
  FinishDate: string
  TrackMemo: string
  RelContentDesc: string
  Pic: EscapedPictureList
  CanModify: Code
}

/** A page of visits as the backend sends it, with the lines, shares and logs of those visits beside them. */
export interface HistoryPage {
  $1?: VisitHead[] | null
  $2?: HistoryLine[] | null
  $3?: EmployeeShare[] | null
  $4?: VisitServiceLog[] | null
  $5?: VisitTrackLog[] | null
}

export type MemberVisit = ReturnType<typeof arrangeVisits>[number]

const onePer = <Row>(rows: Row[] | null | undefined, key: (row: Row) => unknown[]) => [
  ...new Map(rows?.map((row) => [key(row).join(), row])).values(),
]

/**
 * Puts lines, shares and logs into their visits. A new sale shifts the pages, so a visit can come twice: since it
 * brings all its own rows, the second copy simply replaces the first in the list.
 */
export function arrangeVisits({ $1, $2, $3, $4, $5 }: HistoryPage) {
  const shares = onePer($3, ({ PaperNO, OrderIdx, Idx, EmployeeID }) => [PaperNO, OrderIdx, Idx, EmployeeID])
  const lines = onePer($2, ({ PaperNO, Idx }) => [PaperNO, Idx]).map((line) => ({
    ...line,
    shares: shares.filter(({ PaperNO, OrderIdx }) => isCode(PaperNO, line.PaperNO) && isCode(OrderIdx, line.Idx)),
  }))
  const serviceLogs = onePer($4, ({ ChargeDay }) => [ChargeDay])
  const trackLogs = onePer($5, ({ RowID }) => [RowID])
  return ($1 ?? []).map((visit) => {
    const isOfVisit = ({ ChargeDay }: { ChargeDay: string }) => ChargeDay === visit.ChargeDay
    return {
      ...visit,
      lines: lines.filter(isOfVisit),
      serviceLogs: serviceLogs.filter(isOfVisit),
      trackLogs: trackLogs.filter(isOfVisit),
    }
  })
}

/** A line without a rate was sold at the full price. */
export const isDiscounted = ({ Discount }: HistoryLine) => Discount !== '' && Number(Discount ?? 100) < 100

/** The credits of a share that are not zero, each with the name of its text. */
export function shareFigures(share: EmployeeShare) {
  const figures = [
    [isCode(share.WorkCommissionType, 1, 2) ? 'workCommission' : 'workPerformance', share.WorkCommission],
    ['cashCommission', share.CashWorkCommission],
    [isCode(share.SaleCommissionType, 1, 2) ? 'saleCommission' : 'salePerformance', share.SaleCommission],
  ] as const
  return figures.filter(([, amount]) => !readAmount(amount).isZero()).map(([name, amount]) => ({ name, amount }))
}

/** What was paid for a visit, each with the name of its text. What is still owed has not been received. */
export function paidFigures({
  CardAmount,
  CashAmount,
  Arrears,
}: Pick<VisitHead, 'CardAmount' | 'CashAmount' | 'Arrears'>) {
  const figures: Array<{ name: 'card' | 'received'; amount: Amount }> = []
  if (readAmount(CardAmount).gt(0)) figures.push({ name: 'card', amount: CardAmount })
  if (readAmount(CashAmount).gt(0)) {
    figures.push({ name: 'received', amount: readAmount(CashAmount).minus(readAmount(Arrears)).toNumber() })
  }
  return figures
}
