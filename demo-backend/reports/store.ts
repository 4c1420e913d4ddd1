import { groupsOf } from '@/core/values/records'
import type { Receipt, SoldItems, StoreTip } from '@/reports/store/storeReports'
import { findsPerson, mobileFor } from '../access'
import { subtract } from '../amounts'
import { passes } from '../filters'
import { netPriceOf, netQtyOf } from '../ledger/figures'
import { paidOutRefunds } from '../ledger/refunds'
import { GOODS_LINES, SERVICE_LINES } from '../ledger/sales'
import { ORDER, type Order } from '../model'
import { answerObject, answerQuery } from '../server'
import { employeeName } from '../staff/names'
import { averageOf, pageOf, scopeOf, soldLines, totalOf, written } from './grouping'
import { amountsOf, receiptsIn, within } from './receipts'

answerQuery<Receipt>('APP_Receive', 'staff', (parameters, data, caller) => {
  const receipts = receiptsIn(data, scopeOf(parameters, caller)).filter(
    ({ order, EmployeeID, member }) =>
      passes(EmployeeID, parameters.EmployeeID) &&
      findsPerson(
        caller.employee,
        parameters.UserName,
        [member?.UserName, order.NonMemberUserName],
        member?.Mobile || order.NonMemberMobile,
      ),
  )
  const rows = receipts.map((receipt) => {
    const { order, EmployeeID, CreateDate, member } = receipt
    return {
      UserName: member?.UserName ?? '',
      Mobile: mobileFor(caller.employee, member?.Mobile),
      NonMemberUserName: order.NonMemberUserName,
      NonMemberMobile: mobileFor(caller.employee, order.NonMemberMobile),
      CreateEmployeeName: employeeName(data, EmployeeID),
      CreateDate,
      ...amountsOf([receipt]),
    }
  })
  return { rows, totals: amountsOf(receipts) }
})

answerQuery<StoreTip>('APP_StoreTipReport', 'staff', (parameters, data, caller) => {
  const tipped = within(data.orders, scopeOf(parameters, caller)).filter(
    ({ Tag, TipAmount }) => Tag === ORDER.paid && TipAmount,
  )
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
