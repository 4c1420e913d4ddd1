// Small cases whose figures were worked out by hand.

import { expect, it } from 'vitest'
import { newStore } from '../account/newMerchant'
import { audit } from '../audit'
import { at, DAY, exampleShop, goldCard, haircut, soap } from '../exampleShop'
import { repayArrears } from '../ledger/arrears'
import { figures } from '../ledger/figures'
import { cancelOrder, requestRefund, settleShare } from '../ledger/refunds'
import { recordSale } from '../ledger/sales'
import { defaultBatch, moveStock } from '../ledger/stock'
import { LINE } from '../model'
import { averageTransaction, salaryOf, staffIn } from './employees'
import { movementsIn, profitOf } from './grossProfit'
import { amountsOf, receiptsIn } from './receipts'

const day = { BegDate: DAY, EndDate: DAY, StoreID: 'S1' }
const member = { MemberID: 'M1' }
const undo = { EmployeeID: 'an', CreateDate: at('18:00') }
const oneBack = (OrderIdx: number, StockHandleType = 1) => [{ OrderIdx, Qty: 1, Amount: 10, StockHandleType }]

it('shows in the receipts what is in the drawer after every step', () => {
  const { data, sell } = exampleShop()
  /** Cash, QR payments and refunds in the receipts, and the home's takings, which leave out tips. */
  function books() {
    const { XianJinMoney, QRCodeMoney, RefundAmount } = amountsOf(receiptsIn(data, day))
    return [XianJinMoney, QRCodeMoney, RefundAmount, figures(data, day).CashTotalAmount].map(Number)
  }

  const tipped = sell([haircut()], { XianJin: 48, Pay1: 60 }, { TipAmount: 8 })
  const owing = sell([haircut({ Arrears: 70 })], { XianJin: 30 }, member)
  expect(books()).toEqual([78, 0, 0, 130])

  // The customer hands over 20 in cash and has yet to pay 50 by phone.
  repayArrears(data, owing, 1, { XianJin: 20, QRCode: 50 }, undo)
  expect(books()).toEqual([98, 0, 0, 150])

  const refund = requestRefund(data, tipped, { payments: { XianJin: 13 }, TipAmount: 3 }, undo)
  expect(books()).toEqual([98, 0, 0, 150])
  settleShare(data, refund, 'ManualRefundTag', undo)
  expect(books()).toEqual([85, 0, 13, 140])

  settleShare(data, cancelOrder(data, tipped, undo)!, 'ManualRefundTag', undo)
  expect(books()).toEqual([50, 0, 108, 50])
})

it('counts money on the day on which it comes in or is paid out, so that an earlier day stays as it was', () => {
  const { data, sell } = exampleShop()
  const drawer = (date: string) => {
    const { AmountMoney, RefundAmount, XianJinMoney } = amountsOf(receiptsIn(data, { BegDate: date, EndDate: date }))
    return [AmountMoney, RefundAmount, XianJinMoney].map(Number)
  }
  const nextDay = '2025-05-02'
  const later = { EmployeeID: 'bo', CreateDate: `${nextDay} 10:00:00` }
  const returned = sell([soap(4)], { XianJin: 40 })
  const voided = sell([haircut()], { XianJin: 100 })
  const halfPaid = sell([haircut()], { XianJin: 30, QRCode: 70 })
  expect(drawer(DAY)).toEqual([170, 0, 170])

  const voids = [voided, halfPaid].map((order) => cancelOrder(data, order, undo)!)
  const refunds = [requestRefund(data, returned, { payments: { XianJin: 10 } }, undo), ...voids]
  expect(drawer(DAY)).toEqual([170, 0, 170])

  for (const refund of refunds) settleShare(data, refund, 'ManualRefundTag', later)
  expect([drawer(DAY), drawer(nextDay)]).toEqual([
    [170, 0, 170],
    [0, 140, -140],
  ])
  expect(receiptsIn(data, { BegDate: nextDay, EndDate: nextDay })[0]).toMatchObject(later)
  expect(audit(data)).toEqual([])

  refunds[0]!.payouts = []
  expect(audit(data)).toEqual(['Drawer: 30 by XianJin, but the reconciliation shows 40.'])
})

it('counts the cash of a refund as gone while its share for the card is still open', () => {
  const { data, sell } = exampleShop()
  sell([goldCard], { Pay1: 500 }, member)
  const order = sell([soap(4, { Type: LINE.cardGoods, CardAmount: 25 })], { DebitCard: 25, XianJin: 15 }, member)
  const refund = requestRefund(data, order, { payments: { XianJin: 4, DebitCard: 6 }, lines: oneBack(1) }, undo)

  settleShare(data, refund, 'ManualRefundTag', undo)
  expect(amountsOf(receiptsIn(data, day))).toMatchObject({ XianJinMoney: '11.00', DebitCardMoney: '25.00' })
  expect(figures(data, day)).toMatchObject({ CashTotalAmount: 511, ConsumeTotalAmount: 25 })
  expect(profitOf(movementsIn(data, day), true)).toMatchObject({ NetQty: 4, NetSaleAmount: 36 })

  settleShare(data, refund, 'DebitCardTag', undo)
  expect(figures(data, day)).toMatchObject({ CashTotalAmount: 511, ConsumeTotalAmount: 19 })
  expect(profitOf(movementsIn(data, day), true)).toMatchObject({ NetQty: 3, NetSaleAmount: 30 })
})

// Three soaps for 30 that cost 4 each were paid in cash, a haircut from the card. Since then soap has gone up to 6.
it.each([
  { what: 'a soap back on the shelf', by: 'XianJin', lines: oneBack(2), sales: 20, cost: 8 },
  { what: 'a soap written off', by: 'XianJin', lines: oneBack(2, 2), sales: 20, cost: 12 },
  { what: 'a soap refunded to the card', by: 'DebitCard', lines: oneBack(2), sales: 20, cost: 8 },
])('works out the gross profit after $what', ({ by, lines, sales, cost }) => {
  const { data, sell } = exampleShop()
  sell([goldCard], { XianJin: 500 }, member)
  const fromCard = haircut({ Type: LINE.cardService, CardAmount: 100 })
  const order = sell([fromCard, soap(3)], { DebitCard: 100, XianJin: 30 }, member)
  moveStock(data, 'H1', defaultBatch('soap'), 10, { Type: 0, RelPaperNO: '', ...undo }, 6)
  const refund = requestRefund(data, order, { payments: { [by]: 10 }, lines }, undo)
  settleShare(data, refund, by === 'DebitCard' ? 'DebitCardTag' : 'ManualRefundTag', undo)

  expect(profitOf(movementsIn(data, day), true)).toMatchObject({ NetQty: 2, NetSaleAmount: sales, NetCostAmount: cost })
})

it('shows on average what the customers of a salesman spent', () => {
  const { data, sell } = exampleShop()
  const servers = [{ EmployeeID: 'bo' }]
  sell([soap(4, { servers }), haircut()], { XianJin: 140 })
  const order = sell([soap(3, { servers, Arrears: 10 })], { XianJin: 20 }, member)
  repayArrears(data, order, 1, { XianJin: 10 }, undo)
  const { lines } = staffIn(data, day).find(({ employee }) => employee.EmployeeID === 'bo')!
  expect(averageTransaction(lines)).toBe(35)
})

it('pays the step that an employee reached in two stores together, each store its part', () => {
  const { data, sell } = exampleShop()
  data.stores.push(newStore(data, { StoreDesc: 'Second', StoreID: 'S2' }))
  const steps = [
    { from: 0, rate: 5 },
    { from: 50, rate: 10 },
  ]
  data.commissionPlans = [{ BonusNO: 'B1', BonusDesc: '', Type: 1, RuleTypeDesc: '', steps }]
  const bo = { ...data.employees[1], SaleBonusNO: 'B1' }
  const servers = [{ EmployeeID: 'bo' }]
  sell([soap(4, { servers })], { XianJin: 40 })
  recordSale(data, { ...undo, StoreID: 'S2', lines: [soap(2, { servers })], payments: { XianJin: 20 } })

  const pay = ['S1', 'S2', '-1'].map((StoreID) => salaryOf(data, bo, { ...day, StoreID }).TotalAmount)
  expect(pay).toEqual([4, 2, 6])
})
