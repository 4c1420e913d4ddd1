import Decimal from 'decimal.js'
import type { CounterSale } from '@/checkout/counter/counterSale'
import type { OrderPay } from '@/checkout/order/orderValue'
import { sumOf, toCents } from '@/checkout/order/totals'
import { firstPayField, payFields, payInOne } from '@/checkout/payment/paySplit'
import { OWN_PAY_CODES } from '@/core/orders/payCodes'
import { readAmount } from '@/core/values/money'
import type { TableOrderRecord } from './tableOrders'

/** A loaded order with the customer, the tip and the split that the pay panel edits. */
export type TableOrder = TableOrderRecord & CounterSale

/** Voids can leave a discount that is larger than the order. The guest then pays nothing. */
export const amountDue = ({ Amount, Discount }: TableOrderRecord) =>
  toCents(Decimal.max(0, readAmount(Amount).minus(readAmount(Discount))))

/** Starts without customer and tip, and with everything by QR code. */
export function startSettlement(record: TableOrderRecord): TableOrder {
  const amount = amountDue(record).toNumber()
  const { XianJin: xianjin = 0, ...own } = record.Received ?? {}
  const received = sumOf([xianjin, ...Object.values(own)])
  const isCounted = received.lte(amount)
  const qrcode = isCounted ? toCents(readAmount(amount).minus(received)).toNumber() : amount
  return {
    ...record,
    userinfo: { username: '', mobile: '', memberID: '', balance: 0 },
    pay: isCounted ? { amount, qrcode, xianjin, ...own } : { amount, qrcode, xianjin: 0 },
    TipAmount: 0,
    OrderTipChoise: record.OrderTipChoise ?? '',
  }
}

/** Takes what it can of the bill from the customer's card. The rest, and the tip, go to the default method. */
export function calcTotal(order: TableOrder) {
  const due = amountDue(order)
  const balance = Decimal.max(0, readAmount(order.userinfo.balance))
  const deduction = Decimal.min(due, balance)
  order.pay.consume = deduction.toFixed(2)
  order.pay.balance = balance.minus(deduction).toFixed(2)
  order.pay.amount = due.minus(deduction).plus(readAmount(order.TipAmount)).toNumber()
  payInOne(order.pay, firstPayField(order))
}

/** After the tip has changed, a single method takes the new amount. A split of several is left to the cashier. */
export function followTip(order: TableOrder) {
  const { pay } = order
  const methods: Array<'xianjin' | 'qrcode' | (typeof OWN_PAY_CODES)[number]> = ['xianjin', 'qrcode', ...OWN_PAY_CODES]
  const [method = firstPayField(order), ...others] = methods.filter((field) => readAmount(pay[field]).gt(0))
  if (!others.length) pay[method] = pay.amount
}

export const hasQrPart = ({ qrcode }: OrderPay) => readAmount(qrcode).gt(0)

/** Returns the post that settles the order. */
export const settlementOf = ({ PaperNO, Amount, TipAmount, pay, userinfo }: TableOrder) => ({
  ...payFields(pay),
  TipAmount: readAmount(TipAmount).toNumber(),
  ConsumeAmount: readAmount(pay.consume).toNumber(),
  PaperNO,
  OrderAmount: Amount,
  ...(userinfo.memberID && { MemberID: userinfo.memberID, Balance: userinfo.balance }),
})

export type SettlementForm = ReturnType<typeof settlementOf>

/** Returns the post behind a preliminary bill. It ignores the pay panel, since cash or a card would count as paid. */
export const preBillOf = (record: TableOrderRecord) => settlementOf(startSettlement(record))
