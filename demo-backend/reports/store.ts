import { groupsOf } from '@/core/values/records'
import type { Receipt, SoldItems, StoreTip } from '@/reports/store/storeReports'
import { findsPerson, mobileFor } from '../access'
import { subtract } from '../amounts'
import { passes } from '../filters'
import { paymentsReceived } from '../ledger/arrears'
import { total } from '../ledger/draft'
import { netPriceOf, netQtyOf, type Scope } from '../ledger/figures'
import { isRefunded, paidOutRefunds } from '../ledger/refunds'
import { GOODS_LINES, SERVICE_LINES } from '../ledger/sales'
import { ORDER, PAY_CODES, type MerchantData, type Order, type Repayment } from '../model'
import { answerObject, answerQuery } from '../server'
import { employeeName } from '../staff/names'
import { averageOf, pageOf, scopeOf, soldLines, totalOf, written } from './grouping'

const within = <Item extends Order | Repayment>(items: Item[], { StoreID, BegDate, EndDate }: Scope) =>
  items.filter((item) => item.ChargeDay >= BegDate && item.ChargeDay <= EndDate && passes(item.StoreID, StoreID))

const paidIn = (orders: Order[], scope: Scope) => within(orders, scope).filter(({ Tag }) => Tag === ORDER.paid)

/** Every time that money came in, tips included: an order, or a repayment of its arrears. The latest first. */
export function receiptsIn(data: MerchantData, scope: Scope) {
  // A void in which cash replaced a payment by phone leaves less in the drawer, and more at the acquirer.
  const shifted = new Set(data.refunds.filter(({ QRCodeInCash }) => QRCodeInCash).map(({ PaperNO }) => PaperNO))
  const counts = (order: Order) => order.Tag === ORDER.paid || (shifted.has(order.PaperNO) && isRefunded(data, order))
  const sales = within(data.orders.filter(counts), scope).map((order) => ({
    order,
    paid: order,
    refunds: paidOutRefunds(data, order),
  }))
  const repayments = within(data.repayments, scope).flatMap((repayment) => {
    const paid = { ...repayment, payments: paymentsReceived(repayment) }
    const order = data.orders.find(({ PaperNO }) => PaperNO === paid.PaperNO)
    return order && counts(order) ? [{ order, paid, refunds: [] }] : []
  })
  return [...sales, ...repayments]
    .filter(({ paid }) => total(paid.payments))
    .map((receipt) => {
      const { NonMember, MemberID } = receipt.order
      return { ...receipt, member: NonMember ? undefined : data.members.find((item) => item.MemberID === MemberID) }
    })
    .sort((a, b) => b.paid.CreateDate.localeCompare(a.paid.CreateDate))
}

/** Each method shows what is left in it, as the drawer has it. The methods and the refunds add up to the amount. */
export function amountsOf(receipts: ReturnType<typeof receiptsIn>) {
  const back = receipts.flatMap(({ refunds }) => refunds.map(({ payments }) => payments))
  const taken = receipts.map(({ paid }) => paid.payments)
  const methods = PAY_CODES.map((code) => [
    `${code}Money`,
    written(
      subtract(
        totalOf(taken, (payments) => payments[code]),
        totalOf(back, (payments) => payments[code]),
      ),
    ),
  ])
  return {
    AmountMoney: written(totalOf(taken, total)),
    RefundAmount: written(totalOf(back, total)),
    ...Object.fromEntries(methods),
  }
}

answerQuery<Receipt>('APP_Receive', 'staff', (parameters, data, caller) => {
  const receipts = receiptsIn(data, scopeOf(parameters, caller)).filter(
    ({ order, paid, member }) =>
      passes(paid.EmployeeID, parameters.EmployeeID) &&
      findsPerson(
        caller.employee,
        parameters.UserName,
        [member?.UserName, order.NonMemberUserName],
        member?.Mobile || order.NonMemberMobile,
      ),
  )
  const rows = receipts.map((receipt) => {
    const { order, paid, member } = receipt
    return {
      UserName: member?.UserName ?? '',
      Mobile: mobileFor(caller.employee, member?.Mobile),
      NonMemberUserName: order.NonMemberUserName,
      NonMemberMobile: mobileFor(caller.employee, order.NonMemberMobile),
      CreateEmployeeName: employeeName(data, paid.EmployeeID),
      CreateDate: paid.CreateDate,
      ...amountsOf([receipt]),
    }
  })
  return { rows, totals: amountsOf(receipts) }
})

answerQuery<StoreTip>('APP_StoreTipReport', 'staff', (parameters, data, caller) => {
  const tipped = paidIn(data.orders, scopeOf(parameters, caller)).filter(({ TipAmount }) => TipAmount)
  const netTip = (order: Order) =>
    subtract(order.TipAmount, ...paidOutRefunds(data, order).map(({ TipAmount }) => TipAmount))
  const keyOf = ({ ChargeDay, StoreID }: Order) => `${ChargeDay}-${StoreID}`
  const rows = groupsOf(tipped, keyOf)
    .map((orders) => ({
      RowID: keyOf(orders[0]),
      StoreDesc: data.stores.find(({ StoreID }) => StoreID === orders[0].StoreID)?.StoreDesc ?? '',
      ChargeDay: orders[0].ChargeDay,
      TipAmount: totalOf(orders, netTip),
    }))
    .sort((a, b) => b.ChargeDay.localeCompare(a.ChargeDay))
  return { rows, totals: { TipAmount: totalOf(tipped, netTip) } }
})

function answerSoldItems(name: string, types: number[], nameField: 'GoodsDesc' | 'ProjectDesc') {
  answerObject<SoldItems>(name, 'staff', (parameters, data, caller) => {
    const rows = groupsOf(soldLines(data, scopeOf(parameters, caller), types), ({ line }) => line.RelContentID)
      .map((lines) => ({
        name: lines.at(-1)!.line.RelContentName,
        Qtys: totalOf(lines, netQtyOf),
        amount: totalOf(lines, netPriceOf),
      }))
      .filter(({ Qtys, amount }) => Qtys || amount)
      .sort((a, b) => b.amount - a.amount)
      .map(({ name, Qtys, amount }) => ({
        [nameField]: name,
        Qtys,
        SumPrice: written(amount),
        AvgPrice: written(averageOf(amount, Qtys)),
      }))
    return { RowsCount: rows.length, $2: pageOf(parameters, rows) }
  })
}

answerSoldItems('APP_ReportGoodsConsume', GOODS_LINES, 'GoodsDesc')
answerSoldItems('APP_ReportServiceConsume', SERVICE_LINES, 'ProjectDesc')
