import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'
import type { Amount } from '@/core/values/money'

/** An order line that the customer has not paid in full. */
export interface ArrearsLine {
  PaperNO: string
  Idx: number
  MemberID: Code
  MemberName: string
  /** 1 for a walk-in customer. Not every backend sends it. */
  NonMember?: number
  ChargeDay: string
  /** The backend spells it so. */
  CraeteDate: string
  RelContentName: string
  /** What was owed after the sale. */
  Arrears: Amount
  /** What is still owed. */
  OrderArrears: Amount
}

/** The backend picks the lines that the signed-in user may see. */
export const listArrears = (page: { start: number; length: number }) =>
  $frame.getStdQueryData<ArrearsLine, Pick<ArrearsLine, 'OrderArrears'>>('App_V2ArrearOrder', page)
