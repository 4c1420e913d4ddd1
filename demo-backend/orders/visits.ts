import { worksIn } from '../access'
import type { Visit } from '@/home/orders/visits'
import { sum } from '../amounts'
import { passes } from '../filters'
import { paymentsLeft } from '../ledger/refunds'
import { ORDER, type Employee, type MerchantData, type Order } from '../model'
import { answerQuery } from '../server'
import { takePage } from './paging'
import { amountsOf, creditRows, customerOf, historyOf, lineRow, maySee, payMethodsOf, paySuccessOf } from './rows'

/** Orders by customer and business day, the latest visit first. */
export function visitsOf(orders: Order[]) {
  const visits = new Map<string, Order[]>()
  for (const order of orders.toReversed()) {
    const visit = `${order.MemberID}-${order.ChargeDay}`
    const known = visits.get(visit)
    if (known) known.unshift(order)
    else visits.set(visit, [order])
  }
  return [...visits.values()]
}

/** The customer and the sums of a visit. Money that is still awaited decides its state. */
export function visitHead(data: MerchantData, orders: Order[], employee: Employee) {
  const latest = orders.at(-1)!
  const unpaid = orders.filter(({ Tag }) => Tag === ORDER.unpaid)
  const paid = orders.filter(({ Tag }) => Tag === ORDER.paid)
  const amounts = orders.map((order) => amountsOf(data, order))
  const cards = data.memberCards.filter(({ MemberID }) => MemberID === latest.MemberID)
  return {
    ...customerOf(data, latest, employee),
    ...historyOf(data, latest),
    RowID: `${latest.MemberID}-${latest.ChargeDay}`,
    ChargeDay: latest.ChargeDay,
    CreateDate: latest.CreateDate,
    DebitCardBalance: sum(...cards.map(({ Amount }) => Amount)),
    OrderTag: unpaid.length ? ORDER.unpaid : ORDER.paid,
    CardAmount: sum(...amounts.map(({ CardAmount }) => CardAmount)),
    CashAmount: sum(...amounts.map(({ CashAmount }) => CashAmount)),
    TipAmount: sum(...amounts.map(({ TipAmount }) => TipAmount)),
    QRCodePayAmount: sum(...(unpaid.length ? unpaid : paid).map((order) => amountsOf(data, order).QRCodePayAmount)),
  }
}

/** One card of the order tab: all that a customer bought on a day. */
function visitRow(data: MerchantData, orders: Order[], employee: Employee) {
  const wallets = orders
    .filter(({ Tag }) => Tag === ORDER.paid)
    .map(paySuccessOf)
    .filter(Boolean)
  return {
    ...visitHead(data, orders, employee),
    PayMethodJSON: JSON.stringify(
      payMethodsOf(
        data,
        orders.map((order) => paymentsLeft(data, order)),
      ),
    ),
    PaySuccessJSON: wallets.length ? JSON.stringify(wallets[0]) : '',
    GoodsJSON: JSON.stringify(
      orders.flatMap((order) =>
        order.lines.map((line) => {
          const row = lineRow(data, order, line)
          return {
            ...row,
            nType: line.Type,
            Arrears: row.SurplusArrears,
            EmployeeCommissionJSON: JSON.stringify(creditRows(data, order, line)),
          }
        }),
      ),
    ),
  }
}

answerQuery<Omit<Visit, 'GoodsList'>>('App_OrderStd_v3', 'staff', (parameters, data, { employee }) => {
  const visits = visitsOf(
    data.orders.filter(
      (order) =>
        order.Tag !== ORDER.cancelled &&
        passes(order.StoreID, parameters.StoreID) &&
        worksIn(employee, order.StoreID) &&
        maySee(employee, order),
    ),
  )
  return {
    rows: takePage(parameters, visits).map((orders) => visitRow(data, orders, employee)),
    totals: { RowsCount: visits.length },
  }
})
