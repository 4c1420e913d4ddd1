import { dayjs } from '@/core/values/dates'
import { writeEscapedJson } from '@/core/values/percentEscape'
import type { Code } from '@/core/values/codes'
import type { OrderConfirmValue } from '../order/orderValue'

/** The part of an order that is saved when it is held. */
export type HeldOrderSnapshot = Pick<
  OrderConfirmValue,
  'Sex' | 'data_service_qty' | 'data' | 'employee' | 'data_pay' | 'commission'
> & {
  /** To the minute, in the store's time, and only if somebody has chosen it. Older versions stored when it was parked. */
  OrderDate?: string
  /** The name and number of a walk-in customer. Older versions left them out. */
  userinfo?: OrderConfirmValue['userinfo']
  /** Only if the sale was submitted and got no answer, so that it is not booked again after resuming. */
  SubmitNO?: string
}

/** 1: a single sale; 2: paid from a member's card. */
export type HeldOrderType = 1 | 2

interface HeldOrderOwner {
  MemberID?: Code | null
  StoreID: Code
  /** The number that the user gives the order. */
  ServicePaperNO: string
  /** The backend's order number, if the order has been held before. */
  PaperNO?: Code
  Type: HeldOrderType
  CardID?: Code
  CardIdx?: Code
}

export function snapshotOf(value: OrderConfirmValue, SubmitNO?: string): HeldOrderSnapshot {
  const { Sex, userinfo, data_service_qty, data, OrderDate, employee, data_pay, commission } = value
  return {
    SubmitNO,
    Sex,
    userinfo,
    data_service_qty,
    data,
    OrderDate: OrderDate && dayjs(OrderDate).format('YYYY-MM-DD HH:mm'),
    employee,
    data_pay,
    commission,
  }
}

export function heldOrderRecord(value: OrderConfirmValue, owner: HeldOrderOwner, SubmitNO?: string) {
  const { MemberID, StoreID, ServicePaperNO, PaperNO, Type, CardID, CardIdx } = owner
  return {
    JSON: writeEscapedJson(snapshotOf(value, SubmitNO)),
    MemberID: MemberID || null,
    StoreID,
    ServicePaperNO,
    UpdateFlag: PaperNO ? 'U' : 'I',
    PaperNO,
    Type,
    CardID,
    CardIdx,
  }
}
export type HeldOrderForm = ReturnType<typeof heldOrderRecord>

/** First step of resuming: restores the lines. The page then calculates their totals and commissions. */
export function restoreLines(value: OrderConfirmValue, snapshot: HeldOrderSnapshot) {
  const { Sex, userinfo = value.userinfo, data_service_qty, data, data_pay } = snapshot
  const OrderDate = snapshot.OrderDate ? dayjs(snapshot.OrderDate).toDate() : undefined
  Object.assign(value, { Sex, userinfo, OrderDate, data_service_qty, data, data_pay })
}

/** Second step of resuming: replaces the page's calculated commissions with the saved ones. */
export function restoreCredits(value: OrderConfirmValue, { employee, commission }: HeldOrderSnapshot) {
  Object.assign(value, { employee, commission, savedShares: JSON.parse(JSON.stringify(employee)) })
}
