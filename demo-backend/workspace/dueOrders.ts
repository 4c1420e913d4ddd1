import type { ArrearsLine } from '@/workspace/orders/arrears'
import type { UnpaidRecord } from '@/workspace/orders/unpaidVisits'
import { worksIn } from '../access'
import { sum } from '../amounts'
import { passes } from '../filters'
import { owedLinesFor } from '../ledger/duties'
import { ORDER, type Employee, type MerchantData, type Order } from '../model'
import { rowOf } from '../orders/commission'
import { takePage } from '../orders/paging'
import { creditRows, creditsFor, customerOf, lineRow } from '../orders/rows'
import { visitHead, visitsOf } from '../orders/visits'
import { answerQuery } from '../server'

answerQuery<ArrearsLine>('App_V2ArrearOrder', 'staff', (_parameters, data, { employee }) => {
  const rows = owedLinesFor(data, employee).map(({ order, line, left }) => {
    const { MemberID, NonMember, UserName, NonMemberUserName } = customerOf(data, order)
    return {
      PaperNO: order.PaperNO,
      Idx: line.Idx,
      MemberID,
      NonMember,
      MemberName: UserName || NonMemberUserName,
      ChargeDay: order.ChargeDay,
      CraeteDate: order.CreateDate,
      RelContentName: line.RelContentName,
      Arrears: line.Arrears,
      OrderArrears: left,
    }
  })
  return { rows, totals: { OrderArrears: sum(...rows.map(({ OrderArrears }) => OrderArrears)) } }
})

const isUnpaid = ({ Tag }: Order) => Tag === ORDER.unpaid

/** One record per credit, and one for a line that credits nobody. */
function recordsOf(data: MerchantData, orders: Order[], employee: Employee): UnpaidRecord[] {
  const head = visitHead(data, orders, employee)
  // The list shows what is to be collected only for a visit with a card or cash amount, so the awaited part counts.
  const visit = { ...head, CashAmount: sum(head.CashAmount, head.QRCodePayAmount) }
  return orders.flatMap((order) =>
    order.lines.flatMap((line) => {
      const row = lineRow(data, order, line)
      const record = { ...row, Arrears: row.SurplusArrears, ...visit }
      const credits = creditsFor(employee, creditRows(data, order, line)).map((credit) => ({
        ...rowOf(credit),
        ...record,
      }))
      return credits.length ? credits : [record]
    }),
  )
}

answerQuery<UnpaidRecord>('App_V2OrderStd20', 'staff', (parameters, data, { employee }) => {
  const orders = data.orders.filter(
    ({ Tag, StoreID }) => Tag !== ORDER.cancelled && passes(StoreID, parameters.StoreID) && worksIn(employee, StoreID),
  )
  const unpaid = orders.filter(isUnpaid)
  const visits = visitsOf(orders).filter((visit) => visit.some(isUnpaid))
  return {
    rows: takePage(parameters, visits).flatMap((visit) => recordsOf(data, visit, employee)),
    totals: { RowsCount: unpaid.length, QRCodePayAmount: sum(...unpaid.map(({ payments }) => payments.QRCode)) },
  }
})
