import Decimal from 'decimal.js'
import type { CounterSale } from '@/checkout/counter/counterSale'
import type { OrderPay } from '@/checkout/order/orderValue'
import { sumOf, toCents } from '@/checkout/order/totals'
import { firstPayField, payFields, payInOne } from '@/checkout/payment/paySplit'
import { OWN_PAY_CODES } from '@/core/orders/payCodes'
import { readAmount } from '@/core/values/money'
import type { TableOrderRecord } from './tableOrders'

const RECEIVED_CODES = [...OWN_PAY_CODES, 'XianJin'] as const

/** A loaded order with the customer, the tip and the split that the pay panel edits. */
export interface TableOrder extends TableOrderRecord, CounterSale {
  /** The guests get back all that they have paid, and pay this bill anew. */
  isRefunded?: boolean
}

/** Voids can leave a discount that is larger than the order. The guest then pays nothing. */
const amountDue = ({ Amount, Discount }: TableOrderRecord) =>
  toCents(Decimal.max(0, readAmount(Amount).minus(readAmount(Discount))))

export const paidBefore = ({ Received = {} }: TableOrderRecord) => sumOf(RECEIVED_CODES.map((code) => Received[code]))

/** What of the money paid before counts for this bill. If that is less than all, the cash goes back first. */
function countedOf(order: TableOrder) {
  let left = order.isRefunded ? new Decimal(0) : amountDue(order)
  return RECEIVED_CODES.map((code) => {
    const amount = Decimal.min(left, readAmount(order.Received?.[code]))
    left = left.minus(amount)
    return { code, amount }
  }).filter(({ amount }) => amount.gt(0))
}
const totalCounted = (order: TableOrder) => sumOf(countedOf(order).map(({ amount }) => amount))

/** What the guests get back by each way of payment, because the order has become cheaper or they pay in another way. */
export function refundsOf(order: TableOrder) {
  const refunds = { ...order.Received }
  for (const { code, amount } of countedOf(order)) refunds[code] = readAmount(refunds[code]).minus(amount).toNumber()
  return refunds
}
export const refundDue = (order: TableOrder) => sumOf(Object.values(refundsOf(order)))

/** What is still to be paid, without the tip. */
export const openAmount = (order: TableOrder) => amountDue(order).minus(totalCounted(order))

/** Starts without customer and tip, and with everything by QR code. */
export function startSettlement(record: TableOrderRecord): TableOrder {
  const order: TableOrder = {
    ...record,
    isRefunded: false,
    userinfo: { username: '', mobile: '', memberID: '', balance: 0 },
    pay: { amount: 0, qrcode: 0, xianjin: 0 },
    TipAmount: 0,
    OrderTipChoise: record.OrderTipChoise ?? '',
  }
  order.pay.amount = order.pay.qrcode = openAmount(order).toNumber()
  return order
}

/** Takes what it can of the bill from the customer's card. The rest, and the tip, go to the default method. */
export function calcTotal(order: TableOrder) {
  const due = openAmount(order)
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

/** Returns the post that settles the order. Each method has what was paid before too. */
export function settlementOf(order: TableOrder) {
  const { PaperNO, Amount, TipAmount, pay, userinfo } = order
  const fields = payFields(pay)
  for (const { code, amount } of countedOf(order)) {
    fields[code] = amount.plus(fields[code] ?? 0).toNumber()
    fields.Amount = amount.plus(fields.Amount).toNumber()
  }
  return {
    ...fields,
    TipAmount: readAmount(TipAmount).toNumber(),
    ConsumeAmount: readAmount(pay.consume).toNumber(),
    PaperNO,
    OrderAmount: Amount,
    Received: order.Received,
    ...(userinfo.memberID && { MemberID: userinfo.memberID, Balance: userinfo.balance }),
  }
}

export type SettlementForm = ReturnType<typeof settlementOf>

/** Returns the post behind a preliminary bill. It ignores the pay panel, since cash or a card would count as paid. */
export const preBillOf = (record: TableOrderRecord) => settlementOf(startSettlement(record))
