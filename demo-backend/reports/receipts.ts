import { subtract } from '../amounts'
import { passes } from '../filters'
import { paymentsReceived } from '../ledger/arrears'
import { total } from '../ledger/draft'
import type { Scope } from '../ledger/figures'
import { paymentsAtSale, payoutsOf } from '../ledger/refunds'
import { ORDER, PAY_CODES, REFUND, type MerchantData, type Order, type Payments } from '../model'
import { businessDay } from '../storeTime'
import { totalOf, written } from './grouping'

/** Money that came in or went back, tips included, on the day on which it did. */
interface Receipt {
  order: Order
  StoreID: string
  ChargeDay: string
  CreateDate: string
  /** Who took the money or paid it out. */
  EmployeeID: string
  payments: Payments
  back: Payments
}

export const within = <Item extends { StoreID: string; ChargeDay: string }>(
  items: Item[],
  { StoreID, BegDate, EndDate }: Scope,
) => items.filter((item) => item.ChargeDay >= BegDate && item.ChargeDay <= EndDate && passes(item.StoreID, StoreID))

/** Orders that have brought in money. That of a voided one stays in the till until somebody pays it out. */
function salesOf({ orders, refunds }: MerchantData): Receipt[] {
  const voided = new Set(
    refunds.filter(({ Type, Tag }) => Type === 0 && Tag !== REFUND.rejected).map(({ PaperNO }) => PaperNO),
  )
  return orders
    .filter(({ Tag, PaperNO }) => Tag !== ORDER.cancelled || voided.has(PaperNO))
    .map((order) => {
      const { StoreID, ChargeDay, CreateDate, EmployeeID } = order
      return { order, StoreID, ChargeDay, CreateDate, EmployeeID, payments: paymentsAtSale(order), back: {} }
    })
}

function repaymentsOf(data: MerchantData): Receipt[] {
  return data.repayments.flatMap((repayment) => {
    const { PaperNO, StoreID, ChargeDay, CreateDate, EmployeeID } = repayment
    const order = data.orders.find((item) => item.PaperNO === PaperNO)
    const payments = paymentsReceived(repayment)
    return order ? [{ order, StoreID, ChargeDay, CreateDate, EmployeeID, payments, back: {} }] : []
  })
}

function refundsOf(data: MerchantData): Receipt[] {
  return data.refunds.flatMap((refund) => {
    const { PaperNO, StoreID } = refund
    const order = data.orders.find((item) => item.PaperNO === PaperNO)
    const store = data.stores.find((item) => item.StoreID === StoreID)
    if (!order || !store) return []
    return payoutsOf(refund).map(({ payments, CreateDate, EmployeeID }) => {
      const ChargeDay = businessDay(CreateDate, store)
      return { order, StoreID, ChargeDay, CreateDate, EmployeeID, payments: {}, back: payments }
    })
  })
}

/** Every time that money changed hands: at a sale, at a repayment of arrears, at a refund. The latest first. */
export const receiptsIn = (data: MerchantData, scope: Scope) =>
  within([...salesOf(data), ...repaymentsOf(data), ...refundsOf(data)], scope)
    .filter(({ payments, back }) => total(payments) || total(back))
    .map((receipt) => {
      const { NonMember, MemberID } = receipt.order
      return { ...receipt, member: NonMember ? undefined : data.members.find((item) => item.MemberID === MemberID) }
    })
    .sort((a, b) => b.CreateDate.localeCompare(a.CreateDate))

/** Each method shows what is left in it, as the drawer has it. The methods and the refunds add up to the amount. */
export function amountsOf(receipts: Array<Pick<Receipt, 'payments' | 'back'>>) {
  const methods = PAY_CODES.map((code) => [
    `${code}Money`,
    written(
      subtract(
        totalOf(receipts, ({ payments }) => payments[code]),
        totalOf(receipts, ({ back }) => back[code]),
      ),
    ),
  ])
  return {
    AmountMoney: written(totalOf(receipts, ({ payments }) => total(payments))),
    RefundAmount: written(totalOf(receipts, ({ back }) => total(back))),
    ...Object.fromEntries(methods),
  }
}
