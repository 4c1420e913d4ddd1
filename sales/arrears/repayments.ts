import { $frame } from '@/core/backend/frame'
import { booking } from '@/core/booking/booking'
import type { Amount } from '@/core/values/money'
import type { Code } from '@/core/values/codes'

/** An order's line of which a part was left unpaid. */
export interface OwedLine {
  PaperNO: string
  Idx: Code
}

export interface Arrears {
  ArrearPaperNO: string
  MemberName: string
  CreateDate: string
  RelContentName: string
  TotalAmount: Amount
  /** Repaid already. */
  Amount: Amount
  SurplusArrears: Amount
}

export interface Repayment {
  RowID: string
  PayPaperNO: string
  CreateDate: string
  CreateUserName: string
  Amount: Amount
  /** 20 while the customer has still to pay by phone. */
  Tag: number
}

export const loadArrears = (line: Partial<OwedLine>) => $frame.getDataObjectData<Arrears>('App_V2ArrearPayInfo', line)

export interface RepaymentForm {
  /** The store that takes the money, which need not be that of the order. */
  StoreID: Code
  Amount: number
  XianJin: number
  QRCode: number
  ArrearPaperNO: string
  PaperNO: string
  /** The repayment by phone that this one takes the place of. */
  UnpaidPaperNO?: string
}

/** The reply has the number that the QR share is collected for. */
export const repaymentBooking = (repayment: RepaymentForm) =>
  booking<{ OrderPaperNO: string }>('App_V2ArrearsPay', repayment)

export async function listRepayments(line: Partial<OwedLine>) {
  const { StdQuery } = await $frame.getStdQueryData<Repayment>('App_V2ArrearPayLog', line)
  return StdQuery
}

/** Tells a repayment of one's own from one that a colleague has taken on another phone. */
export async function isLatestRepaymentBy(userName: string, line: Partial<OwedLine>) {
  const repayments = await listRepayments(line)
  const [latest] = repayments.sort((one, other) => other.CreateDate.localeCompare(one.CreateDate))
  return latest?.CreateUserName === userName
}
