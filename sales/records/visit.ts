import type { EmployeeCredit } from '@/checkout/employees/creditFigures'
import { dedupeTipLines } from '@/checkout/tips/tipRules'
import { sumOf } from '@/checkout/order/totals'
import { $frame } from '@/core/backend/frame'
import { booking } from '@/core/booking/booking'
import type { Amount } from '@/core/values/money'
import type { EscapedPictureList } from '@/core/values/percentEscape'
import type { Code } from '@/core/values/codes'

/** Whose visit it was: a customer on a business day. Lists name the customer, walk-ins too. */
export interface VisitKey {
  ChargeDay: string
  MemberID: Code
  /** 1 for a walk-in customer. */
  NonMember: Code
}

export const ORDER_TAG = { paid: 0, cancelled: 2, unpaid: 20 }

export interface SaleOrder {
  PaperNO: string
  Tag: number
  StoreDesc: string
  CreateUserName: string
  CreateDate: string
  /** Paid from cards, and by other means. */
  CardAmount: Amount
  CashAmount: Amount
  TipAmount: Amount
  /** Still to come while the order is unpaid. */
  QRCodePayAmount: Amount
  SignaturePicUrl: string
  /** What went back. */
  RefundJSON?: unknown
  /** 0: nothing is left to be voided. */
  ReturnOrderPower?: number
}

export interface OrderLine {
  PaperNO: string
  Idx: number
  RelContentName: string
  SalePrice: Amount
  GiveAmount: Amount
  /** The kind of sale. */
  Type: number
  CardDesc: string
  Number: number
  /** A surcharge, or a discount below 0. */
  Extracharge: Amount
  /** Owed after the sale, and now. */
  Arrears: Amount
  SurplusArrears: Amount
  Memo: string
  /** The platform voucher that paid for the line. */
  DM_TypeDesc: string
  DM_Title: string
}

export interface OrderEmployeeLine extends EmployeeCredit {
  PaperNO: string
  OrderIdx: number
  Idx: number
  EmployeeID: Code
  UserName: string
}

interface VisitHead {
  IsNonMember: number
  MemberID: Code
  UserName: string
  MemberNO: string
  NonMemberUserName: string
  NonMemberMobile: string
  /** Since the visit. */
  Days: number
  CreateDate: string
  /** 1: the user may change credits, and cancel orders. */
  ModifyCommission: number
  ReturnOrderPower: number
  /** 1 when somebody has written one. */
  IsServiceLog: number
  ServiceLogMemo: string
  ServiceLogBeforePic: EscapedPictureList
  ServiceLogAfterPic: EscapedPictureList
}

export interface VisitRecord extends VisitHead {
  $1: SaleOrder[]
  $2: OrderLine[]
  $3: OrderEmployeeLine[]
  /** How each order was paid, and what the merchant's own methods are called. */
  $4?: Array<{ RelPaperNO: string }> | null
}

export type Visit = ReturnType<typeof arrangeVisit>
export type VisitOrder = Visit['orders'][number]
export type VisitLine = VisitOrder['lines'][number]

/** Puts the lines below their orders, and those who served below their lines. */
export function arrangeVisit({ $1, $2, $3, $4, ...head }: VisitRecord) {
  const employees = dedupeTipLines($3)
  const orders = $1.map((order) => ({
    ...order,
    // Some backends send the state as text.
    Tag: Number(order.Tag),
    payment: $4?.find(({ RelPaperNO }) => RelPaperNO === order.PaperNO),
    lines: $2
      .filter(({ PaperNO }) => PaperNO === order.PaperNO)
      .map((line) => ({
        ...line,
        employees: employees.filter(({ PaperNO, OrderIdx }) => PaperNO === line.PaperNO && OrderIdx === line.Idx),
      })),
  }))
  return { ...head, orders }
}

/**
 * What was paid in a visit; cancelled orders don't count. Of an order that waits for the customer's phone, the card and
 * the cash are there already, its tip is not.
 */
export const sumOrderAmount = (orders: SaleOrder[], field: 'CardAmount' | 'CashAmount' | 'TipAmount') =>
  sumOf(
    orders
      .filter(({ Tag }) => Tag === ORDER_TAG.paid || (Tag === ORDER_TAG.unpaid && field !== 'TipAmount'))
      .map((order) => order[field]),
  )

export const loadVisit = async (key: Partial<VisitKey>) =>
  arrangeVisit(await $frame.getDataObjectData<VisitRecord>('AppV2MemberOrderDtl', key))

/** The answer holds the refund that the void asks for, with its state. */
export const voidBooking = (PaperNO: string) =>
  booking<{ Tag?: Code } | null>('App_V2MemberOrderReturn', { PaperNO }, { about: PaperNO })
