import Decimal from 'decimal.js'
import { columns, orderTime } from '@/checkout/order/orderPayload'
import type { LineEmployees, OrderPay, TipValue, UnsentSale } from '@/checkout/order/orderValue'
import type { TipServiceRow } from '@/checkout/tips/tipRules'
import { toCents } from '@/checkout/order/totals'
import { equalShare, readAmount, toNumber, type Amount } from '@/core/values/money'
import type { Code } from '@/core/values/codes'
import type { PayingCard } from './quickSales'

/** The one service of a quick sale: it has no number in the catalogue. */
export const SERVICE = 'service'

export interface QuickOrder extends TipValue, UnsentSale {
  Price: Amount
  debitCard?: PayingCard
  UseDebitCardDiscount: boolean
  pay: OrderPay
  /** Only if somebody has chosen another time than that of the payment. */
  OrderDate?: Date
  employee: { [SERVICE]: LineEmployees }
}

/** What the service costs, with the discount that the card gives. */
function chargeOf({ Price, debitCard, UseDebitCardDiscount }: QuickOrder) {
  const discount = readAmount(UseDebitCardDiscount ? debitCard?.ProjectDiscount : 0)
  return toCents(discount.isZero() ? Price : readAmount(Price).times(discount).div(100))
}

/** The card pays as far as its balance goes, and the rest is due in cash. */
export function calcTotal(order: QuickOrder) {
  const balance = readAmount(order.debitCard?.Amount)
  const charge = chargeOf(order)
  const consume = Decimal.min(charge, balance)
  const cash = charge.minus(consume)
  Object.assign(order.pay, {
    consume: consume.toNumber(),
    balance: balance.minus(consume).toNumber(),
    xianjin: cash.toNumber(),
    amount: cash.plus(readAmount(order.TipAmount)).toNumber(),
  })
}

/** Everybody gets the same of what the service costs without discount. */
export function calcCommission({ Price, employee }: QuickOrder) {
  const employees = Object.values(employee[SERVICE])
  for (const one of employees) one.workCommission = equalShare(Price, employees.length)
}

export const tipServiceRows = (order: QuickOrder): TipServiceRow[] =>
  Object.entries(order.employee[SERVICE]).map(([employeeId, { name }]) => ({
    orderIdx: 1,
    employeeId,
    employeeName: name || employeeId,
    amount: chargeOf(order).toNumber(),
  }))

interface Sale {
  /** Nothing for somebody who walks in. */
  MemberID?: Code | null
  StoreID: Code
  now: Date
}

export function quickOrderForm(order: QuickOrder, { MemberID, StoreID, now }: Sale) {
  const { Price, pay, TipAmount, EmployeeTipDetails, debitCard } = order
  const tipOf = (id: string) => EmployeeTipDetails?.find(({ employeeId }) => employeeId === id)?.tipAmount
  return {
    OrderDate: orderTime(order.OrderDate, now),
    Amount: toNumber(pay.amount),
    TipAmount: toNumber(TipAmount),
    XianJin: toNumber(pay.xianjin),
    QRCode: toNumber(pay.qrcode),
    ConsumeAmount: toNumber(pay.consume),
    StoreID,
    ServiceTotal: Price,
    ServiceWorkCommission: Price,
    ...columns(Object.entries(order.employee[SERVICE]), {
      ServiceEmployeeID: ([id]) => id,
      ServiceEmployeeWorkCommission: ([, { workCommission }]) => workCommission,
      ServiceEmployeeTipAmount: ([id]) => toNumber(tipOf(id)),
    }),
    ...(debitCard && { CardID: debitCard.CardID, CardIdx: debitCard.CardIdx, MemberID }),
  }
}
export type QuickOrderForm = ReturnType<typeof quickOrderForm>
