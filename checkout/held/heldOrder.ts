import { dayjs } from '@/core/values/dates'
import { writeEscapedJson } from '@/core/values/percentEscape'
import type { Code } from '@/core/backend/session'
import type { OrderConfirmValue } from '../order/orderValue'

/** What is kept of an order that is put aside. */
export type HeldOrderSnapshot = Pick<
  OrderConfirmValue,
  'Sex' | 'data_service_qty' | 'data' | 'employee' | 'data_pay' | 'commission'
> & {
  /** To the minute, in the phone's time. */
  OrderDate: string
  /** Not every kind of till gives one. */
  SubmitNO?: string
}

/** 1: a single sale; 2: paid from a member's card. */
export type HeldOrderType = 1 | 2

interface HeldOrderOwner {
  MemberID?: Code | null
  StoreID: Code
  /** The number that the user gives the order. */
  ServicePaperNO: string
  /** The order's own number, once it has been put aside before. */
  PaperNO?: Code
  Type: HeldOrderType
  CardID?: Code
  CardIdx?: Code
}

export function heldOrderRecord(value: OrderConfirmValue, owner: HeldOrderOwner) {
  const { SubmitNO, Sex, data_service_qty, data, OrderDate, employee, data_pay, commission } = value
  const snapshot: HeldOrderSnapshot = {
    SubmitNO,
    Sex,
    data_service_qty,
    data,
    OrderDate: dayjs(OrderDate).format('YYYY-MM-DD HH:mm'),
    employee,
    data_pay,
    commission,
  }
  const { MemberID, StoreID, ServicePaperNO, PaperNO, Type, CardID, CardIdx } = owner
  return {
    JSON: writeEscapedJson(snapshot),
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

/** The first step back. The page then works out its totals and commissions for these lines. */
export function restoreLines(value: OrderConfirmValue, snapshot: HeldOrderSnapshot) {
  const { SubmitNO = value.SubmitNO, Sex, OrderDate, data_service_qty, data, data_pay } = snapshot
  Object.assign(value, { SubmitNO, Sex, OrderDate: dayjs(OrderDate).toDate(), data_service_qty, data, data_pay })
}

/** The second step, after the page's own: what was credited when the order was put aside stands. */
export function restoreCredits(value: OrderConfirmValue, { employee, commission }: HeldOrderSnapshot) {
  Object.assign(value, { employee, commission })
}
