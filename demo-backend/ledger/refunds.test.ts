import { expect, it } from 'vitest'
import { LINE, ORDER, REFUND } from '../model'
import { audit } from '../audit'
import { arrearsOf, repayArrears } from './arrears'
import { at, exampleShop, goldCard, haircut, soap, threeCuts } from '../exampleShop'
import { cancelOrder, rejectRefund, requestRefund, settleShare } from './refunds'

const member = { MemberID: 'M1' }
const undo = { EmployeeID: 'an', CreateDate: at('12:00') }

function shopWithCard() {
  const shop = exampleShop()
  const topUp = shop.sell([goldCard, threeCuts], { XianJin: 740 }, { ...member, time: '09:00' })
  return { ...shop, topUp }
}

it('undoes an unpaid order at once', () => {
  const { data, sell, topUp } = shopWithCard()
  const use = haircut({ Type: LINE.packageService, CardPaperNO: topUp.PaperNO, CardID: 'three', SalePrice: 0 })
  const order = sell([soap(2), use], { DebitCard: 5, QRCode: 15 }, member)
  cancelOrder(data, order, undo)
  expect(order.Tag).toBe(ORDER.cancelled)
  expect(data.memberCards[0]!.Amount).toBe(550)
  expect(data.packageContents[0]!.Used).toBe(0)
  expect(data.batches[0]!.StockQty).toBe(5)
  expect(data.followUps).toEqual([])
  expect(() => cancelOrder(data, order, undo)).toThrow('cancelled already')
  expect(audit(data)).toEqual([])
})

it('pays a cancelled order back share by share, each only once', () => {
  const { data, sell } = shopWithCard()
  const order = sell([soap(2), haircut()], { DebitCard: 50, XianJin: 70 }, member)
  const refund = cancelOrder(data, order, undo)!
  expect(refund).toMatchObject({ Tag: REFUND.pending, payments: { DebitCard: 50, XianJin: 70 } })
  expect(data.batches[0]!.StockQty).toBe(3)

  settleShare(data, refund, 'DebitCardTag', undo)
  expect(data.memberCards[0]!.Amount).toBe(550)
  expect(() => settleShare(data, refund, 'DebitCardTag', undo)).toThrow()
  expect(() => settleShare(data, refund, 'QRCodeRefundTag', undo)).toThrow()
  expect(() => rejectRefund(data, refund)).toThrow()

  settleShare(data, refund, 'ManualRefundTag', undo)
  expect(refund.Tag).toBe(REFUND.approved)
  expect(data.batches[0]!.StockQty).toBe(5)
  expect(audit(data)).toEqual([])
})

it('lets an order stand again when its refund is rejected', () => {
  const { data, sell } = exampleShop()
  const order = sell([haircut()], { XianJin: 100 })
  rejectRefund(data, cancelOrder(data, order, undo)!)
  expect(order.Tag).toBe(ORDER.paid)
  expect(cancelOrder(data, order, undo)).toBeDefined()
})

it('takes cards and packages back only while nothing of them is used', () => {
  const { data, sell, topUp } = shopWithCard()
  const refund = cancelOrder(data, topUp, undo)!
  const spent = sell([soap()], { DebitCard: 10 }, member)
  expect(() => settleShare(data, refund, 'ManualRefundTag', undo)).toThrow('used already')
  settleShare(data, cancelOrder(data, spent, undo)!, 'DebitCardTag', undo)
  settleShare(data, refund, 'ManualRefundTag', undo)
  expect(data).toMatchObject({ memberCards: [{ Amount: 0 }], cardGifts: [], memberPackages: [], packageContents: [] })
  expect(audit(data)).toEqual([])
})

it('refunds no more than was paid and takes back no more than was sold', () => {
  const { data, sell } = exampleShop()
  const order = sell([soap(3), haircut()], { XianJin: 100, Pay1: 30 })
  const lines = [{ OrderIdx: 1, Qty: 2, Amount: 20, StockHandleType: 1 }]
  const refund = requestRefund(data, order, { payments: { Pay1: 20 }, lines }, undo)
  expect(() => requestRefund(data, order, { payments: { Pay1: 10.01 } }, undo)).toThrow('more than is left')
  expect(() => requestRefund(data, order, { payments: { Pay1: 10 }, lines }, undo)).toThrow('more than is left')
  expect(() => requestRefund(data, order, { payments: {} }, undo)).toThrow('nothing to refund')
  expect(() => cancelOrder(data, order, undo)).toThrow('still to be reviewed')

  settleShare(data, refund, 'ManualRefundTag', undo)
  expect(data.batches[0]!.StockQty).toBe(4)
  expect(data.stockDocuments).toMatchObject([
    { Type: 1, RelOrderPaperNO: order.PaperNO, lines: [{ BeforeStockQty: 2, Qty: 4 }] },
  ])

  // What is left of the order can still be cancelled as a whole.
  const rest = cancelOrder(data, order, undo)!
  expect(rest.payments).toEqual({ XianJin: 100, Pay1: 10 })
  settleShare(data, rest, 'ManualRefundTag', undo)
  expect(data.batches[0]!.StockQty).toBe(5)
  expect(audit(data)).toEqual([])
})

it('takes goods back that had cost nothing', () => {
  const { data, sell, topUp } = shopWithCard()
  const gift = soap(1, { Type: LINE.giftGoods, CardPaperNO: topUp.PaperNO, CardID: 'gold', SalePrice: 0 })
  const order = sell([gift], {}, member)
  const lines = [{ OrderIdx: 1, Qty: 1, Amount: 0, StockHandleType: 1 }]
  const refund = requestRefund(data, order, { payments: {}, lines }, undo)
  settleShare(data, refund, 'ManualRefundTag', undo)
  expect(refund.Tag).toBe(REFUND.approved)
  expect([data.cardGifts[0]!.Used, data.batches[0]!.StockQty]).toEqual([0, 5])
  expect(audit(data)).toEqual([])
})

it('lets arrears be paid in parts, never beyond what is owed', () => {
  const { data, sell } = exampleShop()
  const order = sell([{ ...threeCuts, Arrears: 100 }], { XianJin: 140 }, member)
  const [line] = order.lines
  repayArrears(data, order, 1, { XianJin: 30 }, undo)
  const byPhone = repayArrears(data, order, 1, { QRCode: 50 }, undo)
  expect(arrearsOf(data, order, line!)).toEqual({ repaid: 30, left: 70 })
  expect(() => repayArrears(data, order, 1, { XianJin: 70.01 }, undo)).toThrow('Between 0 and 70')
  expect(() => repayArrears(data, order, 1, {}, undo)).toThrow()
  expect(byPhone.Tag).toBe(ORDER.unpaid)
  repayArrears(data, order, 1, { XianJin: 70 }, undo)
  expect(byPhone.Tag).toBe(ORDER.cancelled)
  expect(() => cancelOrder(data, order, undo)).toThrow('paid already')
})
