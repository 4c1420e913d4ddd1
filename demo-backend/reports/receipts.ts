import { subtract, sum } from '../amounts'
import { passes } from '../filters'
import { paymentsReceived } from '../ledger/arrears'
import { balanceOf } from '../ledger/draft'
import type { Scope } from '../ledger/figures'
import { paymentsAtSale, payoutsOf } from '../ledger/refunds'
import { receivedEarlier } from '../ledger/tableState'
import { ORDER, PAY_CODES, REFUND, type MerchantData, type Order, type Payments } from '../model'
import { businessDay } from '../storeTime'
import { totalOf, written } from './grouping'

/** Money that came in, or went back, tips included, on the day on which it did. */
interface Receipt {
  order: Order
  StoreID: string
  ChargeDay: string
  CreateDate: string
  /** Who took the money or paid it out. */
  EmployeeID: string
  /** What went back is below 0. */
  payments: Payments
}

export const within = <Item extends { StoreID: string; ChargeDay: string }>(
  items: Item[],
  { StoreID, BegDate, EndDate }: Scope,
) => items.filter((item) => item.ChargeDay >= BegDate && item.ChargeDay <= EndDate && passes(item.StoreID, StoreID))

/** Orders that have brought in money. That of a voided one stays in the till until somebody pays it out. */
function salesOf({ orders, refunds, tableOrders }: MerchantData): Receipt[] {
  const voided = new Set(
    refunds.filter(({ Type, Tag }) => Type === 0 && Tag !== REFUND.rejected).map(({ PaperNO }) => PaperNO),
  )
  const earlier = new Map(
    tableOrders
      .filter(({ receipts }) => receipts.length)
      .map((tableOrder) => [tableOrder.OrderPaperNO, receivedEarlier(tableOrder)]),
  )
  return orders
    .filter(({ Tag, PaperNO }) => Tag !== ORDER.cancelled || voided.has(PaperNO))
    .map((order) => {
      const { PaperNO, StoreID, ChargeDay, CreateDate, EmployeeID } = order
      const before = earlier.get(PaperNO)
      const payments = before ? balanceOf([paymentsAtSale(order)], [before]) : paymentsAtSale(order)
      return { order, StoreID, ChargeDay, CreateDate, EmployeeID, payments }
    })
}

function repaymentsOf(data: MerchantData): Receipt[] {
  return data.repayments.flatMap((repayment) => {
    const { PaperNO, StoreID, ChargeDay, CreateDate, EmployeeID } = repayment
    const order = data.orders.find((item) => item.PaperNO === PaperNO)
    return order ? [{ order, StoreID, ChargeDay, CreateDate, EmployeeID, payments: paymentsReceived(repayment) }] : []
  })
}

/** Refunds, and what the guests of a table have paid for bills that stand no more. */
function othersOf(data: MerchantData): Receipt[] {
  const refunds = data.refunds.flatMap((refund) =>
    payoutsOf(refund).map(({ payments, ...payout }) => ({
      ...payout,
      PaperNO: refund.PaperNO,
      payments: balanceOf([], [payments]),
    })),
  )
  return [...refunds, ...data.tableOrders.flatMap(({ receipts }) => receipts)].flatMap(({ PaperNO, ...receipt }) => {
    const order = data.orders.find((item) => item.PaperNO === PaperNO)
    const store = data.stores.find((item) => item.StoreID === order?.StoreID)
    if (!order || !store) return []
    return [{ ...receipt, order, StoreID: store.StoreID, ChargeDay: businessDay(receipt.CreateDate, store) }]
  })
}

/** Every time that money changed hands: at a sale, at a table before its bill, at a repayment, at a refund. The latest first. */
export const receiptsIn = (data: MerchantData, scope: Scope) =>
  within([...salesOf(data), ...repaymentsOf(data), ...othersOf(data)], scope)
    .filter(({ payments }) => Object.values(payments).some(Boolean))
    .map((receipt) => {
      const { NonMember, MemberID } = receipt.order
      return { ...receipt, member: NonMember ? undefined : data.members.find((item) => item.MemberID === MemberID) }
    })
    .sort((a, b) => b.CreateDate.localeCompare(a.CreateDate))

/** Each method shows what is left in it, as the drawer has it. The methods and the refunds add up to the amount. */
export function amountsOf(receipts: Array<Pick<Receipt, 'payments'>>) {
  const amounts = receipts.flatMap(({ payments }) => Object.values(payments))
  const methods = PAY_CODES.map((code) => [
    `${code}Money`,
    written(totalOf(receipts, ({ payments }) => payments[code])),
  ])
  return {
    AmountMoney: written(sum(...amounts.filter((amount) => amount > 0))),
    RefundAmount: written(subtract(0, ...amounts.filter((amount) => amount < 0))),
    ...Object.fromEntries(methods),
  }
}
