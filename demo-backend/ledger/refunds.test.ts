/*
 * Sells in a small example shop, voids or partly refunds what was sold, and checks where the
 * money, goods, card balances, package uses and points end up. A void or refund is first requested
 * with cancelOrder or requestRefund and is then either rejected or paid out share by share with
 * settleShare, and approval comes with the last share. Each test builds its own shop, so nothing
 * is shared between them but constants. Many close with an empty audit, and some then spoil the
 * data on purpose to prove that audit would notice.
 */
import { expect, it } from 'vitest'
import { LINE, ORDER, REFUND } from '../model'
import { audit } from '../audit'
import { arrearsOf, repayArrears } from './arrears'
import { at, DAY, exampleShop, goldCard, haircut, soap, threeCuts } from '../exampleShop'
import { figures } from './figures'
import { cancelOrder, isRefunded, rejectRefund, requestRefund, settleInCash, settleShare, waysBack } from './refunds'
import { receivePayment } from './sales'
import { returnToStock } from './stock'
import { lowStock } from './stockWarnings'
import { lineRow } from '../orders/rows'
import { amountsOf, receiptsIn } from '../reports/receipts'

const member = { MemberID: 'M1' }
const undo = { EmployeeID: 'an', CreateDate: at('12:00') }

/**
 * One order buys both for 740: 500 for the gold card and 240 for the package. The card then holds
 * 550, which is the balance the tests expect whenever everything spent from it has come back.
 */
function shopWithCard() {
  const shop = exampleShop()
  const topUp = shop.sell([goldCard, threeCuts], { XianJin: 740 }, { ...member, time: '09:00' })
  return { ...shop, topUp }
}

it('undoes an unpaid order at once', () => {
  const { data, sell, topUp } = shopWithCard()
  const use = haircut({ Type: LINE.packageService, CardPaperNO: topUp.PaperNO, CardID: 'three', SalePrice: 0 })
  // Two soaps cost 20: 5 leaves the card at the sale, while the 15 by phone has not come in, so
  // the order is still unpaid when it is cancelled.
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
  // The goods stay out of stock while the refund is pending: 5 less the 2 sold. They return only
  // with the approval below.
  expect(data.batches[0]!.StockQty).toBe(3)

  settleShare(data, refund, 'DebitCardTag', undo)
  expect(data.memberCards[0]!.Amount).toBe(550)
  expect(() => settleShare(data, refund, 'DebitCardTag', undo)).toThrow()
  // Nothing was paid by phone, so there is no such share to settle.
  expect(() => settleShare(data, refund, 'QRCodeRefundTag', undo)).toThrow()
  // The card has its 50 back already, so the void can't be turned down any more.
  expect(() => rejectRefund(data, refund, undo)).toThrow()

  settleShare(data, refund, 'ManualRefundTag', undo)
  expect(refund.Tag).toBe(REFUND.approved)
  expect(data.batches[0]!.StockQty).toBe(5)
  expect(audit(data)).toEqual([])
})

it('lets the whole of a package begin with the first use that still stands', () => {
  const { data, sell } = exampleShop()
  const { GroupNO, EndDays, EndDaysType } = data.packageProducts[0]!.services[0]!
  // The soap takes its group and its period from the service, so that both contents of the package
  // run out together.
  const terms = { GroupNO, EndDays, EndDaysType, EndDaysEnabled: 0, NumberEnabled: 0 } as const
  // The cast lets the test leave out fields that the type asks for.
  data.packageProducts[0]!.goods.push({ ...terms, GoodsID: 'soap', Number: 3 } as never)
  const { PaperNO: CardPaperNO } = sell([threeCuts], { XianJin: 240 }, member)
  const packaged = { CardPaperNO, CardID: 'three', SalePrice: 0 }
  const takeSoap = (day: string) =>
    sell([soap(1, { ...packaged, Type: LINE.packageGoods })], {}, { ...member, CreateDate: `${day} 10:00:00` })

  const mistake = takeSoap('2025-05-02')
  // Pieces are left, but the period that began with the use on 2025-05-02 is over.
  expect(() => takeSoap('2025-06-03')).toThrow('not enough uses')
  cancelOrder(data, mistake, undo)
  // With the mistaken use cancelled, the period starts afresh here, and a haircut starts it for
  // the soap too: 2026-02-10 is its last day, and 2026-02-11 is too late.
  const cut = haircut({ ...packaged, Type: LINE.packageService })
  sell([cut], {}, { ...member, CreateDate: '2026-01-10 10:00:00' })
  expect(audit(data)).toEqual([])
  expect(() => takeSoap('2026-02-11')).toThrow('not enough uses')
  takeSoap('2026-02-10')

  // A beginning later than the first use that stands, on 2026-01-10, has to be reported.
  for (const content of data.packageContents) content.BegDate = '2026-02-10'
  expect(audit(data)).toHaveLength(2)
})

it('lets the gifts of a card begin with what it first pays after their top-up', () => {
  const { data, sell } = exampleShop()
  const pay = (day: string) => sell([soap()], { DebitCard: 10 }, { ...member, CreateDate: `${day} 10:00:00` })
  sell([goldCard], { XianJin: 500 }, member)
  const mistake = pay('2025-05-02')
  // This top-up comes after the payment of 2025-05-02, so that payment can't start its gifts and
  // their beginning stays empty.
  sell([goldCard], { XianJin: 500 }, { ...member, CreateDate: '2025-06-01 10:00:00' })
  const begin = () => data.cardGifts.map(({ BegDate }) => BegDate)
  expect(begin()).toEqual(['2025-05-02', ''])
  // The only payment that had started the first gifts is gone, so they wait again, and the payment
  // of 2025-07-01 then starts both.
  settleShare(data, cancelOrder(data, mistake, undo)!, 'DebitCardTag', undo)
  expect(begin()).toEqual(['', ''])
  pay('2025-07-01')
  expect(begin()).toEqual(['2025-07-01', '2025-07-01'])
  expect(audit(data)).toEqual([])
})

it('lets an order stand again when its refund is rejected', () => {
  const { data, sell } = exampleShop()
  const order = sell([haircut()], { XianJin: 100 })
  rejectRefund(data, cancelOrder(data, order, undo)!, undo)
  expect(order.Tag).toBe(ORDER.paid)
  expect(cancelOrder(data, order, undo)).toBeDefined()
})

it('locks what was bought from the void until its review, and refuses to void what is used', () => {
  const { data, sell, topUp } = shopWithCard()
  const held = () => [data.memberCards[0]!.Amount, data.cardGifts.length, data.packageContents.length]
  const spend = () => sell([soap()], { DebitCard: 10 }, member)
  // The second round proves that a rejection restores the balance, the gifts and the package fully
  // enough for the same order to be voided again.
  for (let count = 0; count < 2; count++) {
    const refund = cancelOrder(data, topUp, undo)!
    expect(held()).toEqual([0, 0, 0])
    expect(spend).toThrow('too low')
    rejectRefund(data, refund, undo)
    expect(held()).toEqual([550, 1, 1])
    expect(audit(data)).toEqual([])
  }

  const spent = spend()
  // 10 of the 550 is spent, so the top-up can't be taken back whole. The refusal must leave the
  // order as it was, which the next line checks.
  expect(() => cancelOrder(data, topUp, undo)).toThrow('used already')
  expect(topUp.Tag).toBe(ORDER.paid)
  // Voiding the purchase puts the 10 back on the card, and only then can the top-up itself be
  // voided.
  settleShare(data, cancelOrder(data, spent, undo)!, 'DebitCardTag', undo)
  settleShare(data, cancelOrder(data, topUp, undo)!, 'ManualRefundTag', undo)
  expect(data).toMatchObject({ memberCards: [{ Amount: 0 }], cardGifts: [], memberPackages: [], packageContents: [] })
  expect(audit(data)).toEqual([])
})

it('asks for the cash of an order back whose share by phone never came', () => {
  const { data, sell } = shopWithCard()
  // The price is 120 and the tip 10: 50 came in cash and 20 from the card, but the 60 by phone is
  // still missing. The refund may therefore name only the 70 that was received.
  const order = sell([haircut(), soap(2)], { XianJin: 50, DebitCard: 20, QRCode: 60 }, { ...member, TipAmount: 10 })
  order.AskedWallet = 'WECHAT'
  const refund = cancelOrder(data, order, undo)!
  expect([refund.Tag, refund.payments, audit(data)]).toEqual([REFUND.pending, { XianJin: 50, DebitCard: 20 }, []])
  rejectRefund(data, refund, undo)
  // A rejection brings back the state before the void, which was unpaid, and takes the 20 from the
  // card again: 550 - 20 = 530.
  expect([order.Tag, data.memberCards[0]!.Amount, audit(data)]).toEqual([ORDER.unpaid, 530, []])

  const again = cancelOrder(data, order, undo)!
  settleShare(data, again, 'DebitCardTag', undo)
  settleShare(data, again, 'ManualRefundTag', undo)
  expect([again.Tag, data.memberCards[0]!.Amount, data.batches[0]!.StockQty]).toEqual([REFUND.approved, 550, 5])
  expect([isRefunded(data, order), audit(data)]).toEqual([true, []])
})

it('pays the rest of a void in cash when the acquirer refuses its share', () => {
  const { data, sell } = exampleShop()
  const order = sell([haircut()], { XianJin: 40, QRCode: 60 })
  receivePayment(data, order, 'WECHAT')
  const refund = cancelOrder(data, order, undo)!
  settleShare(data, refund, 'ManualRefundTag', undo)
  // The 40 in cash is settled already, so this turns the 60 by phone into cash, and the refund
  // ends up with 100 in cash and nothing by phone.
  settleInCash(data, refund, undo)
  expect([refund.Tag, waysBack(refund)]).toEqual([REFUND.approved, { XianJin: 100, QRCode: 0 }])
  expect(() => settleInCash(data, refund, undo)).toThrow('nothing left')
  const receipts = amountsOf(receiptsIn(data, { BegDate: DAY, EndDate: DAY }))
  // Cash took in 40 and gave out 100, hence -60, while the 60 by phone stays as received.
  expect(receipts).toMatchObject({ XianJinMoney: '-60.00', QRCodeMoney: '60.00', RefundAmount: '100.00' })
  expect(audit(data)).toEqual([])
})

it('doesn’t count as sold what came back, so that it warns of no shortage', () => {
  const { data, sell } = exampleShop()
  for (let count = 0; count < 3; count++) {
    // This sells the whole stock of 5. If voided sales still counted, 15 pieces would seem sold
    // after three rounds and the warning would remain.
    const order = sell([soap(5)], { XianJin: 50 })
    expect(lowStock(data, 'S1', DAY)).toHaveLength(1)
    settleShare(data, cancelOrder(data, order, undo)!, 'ManualRefundTag', undo)
    expect(lowStock(data, 'S1', DAY)).toEqual([])
  }
})

it('takes back the points of the money that is refunded, if there were any', () => {
  const { data, sell } = exampleShop()
  const [ida] = data.members
  // 51 would be the price if it were per piece, but 25.5 is for both soaps; with the tip of 3 that
  // makes 28.5. Points leave the tip out and are rounded down, so 25.5 earns 25.
  const sellSoap = () => sell([soap(2, { SalePrice: 25.5 })], { XianJin: 28.5 }, { ...member, TipAmount: 3 })
  const before = sellSoap()
  data.settings.EnabledPoints = '1'
  const order = sellSoap()
  expect(ida!.Points).toBe(25)

  data.settings.EnabledPoints = '0'
  // This order was sold while points were off and earned none, so its void must not touch the 25
  // of the other one.
  settleShare(data, cancelOrder(data, before, undo)!, 'ManualRefundTag', undo)
  expect(ida!.Points).toBe(25)
  const part = requestRefund(data, order, { payments: { XianJin: 13 }, TipAmount: 3 }, undo)
  expect(ida!.Points).toBe(25)
  settleShare(data, part, 'ManualRefundTag', undo)
  // Of the 13 paid back, 3 is tip, so 10 counts against the price: 25 * 15.5 / 25.5 is about 15.2,
  // rounded down to 15.
  expect(ida!.Points).toBe(15)
  expect(audit(data)).toEqual([])

  const rest = cancelOrder(data, order, undo)!
  settleShare(data, rest, 'ManualRefundTag', undo)
  expect(ida!.Points).toBe(0)
  expect(audit(data)).toEqual([])
  ida!.Points = 25
  expect(audit(data)).toEqual(['Member M1: 25 points instead of 0.'])
})

it('refunds no more than was paid and takes back no more than was sold', () => {
  const { data, sell } = exampleShop()
  const order = sell([soap(3), haircut()], { XianJin: 100, Pay1: 30 })
  const lines = [{ OrderIdx: 1, Qty: 2, Amount: 20, StockHandleType: 1 }]
  const refund = requestRefund(data, order, { payments: { Pay1: 20 }, lines }, undo)
  // The pending refund already claims 20 of the 30 paid this way, so 10 is the most that is left,
  // even before anything is settled.
  expect(() => requestRefund(data, order, { payments: { Pay1: 10.01 } }, undo)).toThrow('more than is left')
  // The money would fit, but only one of the three soaps is left to return, not two.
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
  // No money goes back, yet the returned piece alone makes this a valid request, and settling it
  // also gives the use of the gift back.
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
  // Of the 100 owed, 30 is repaid and 70 left. The 50 awaited by phone lowers only what is open,
  // to 20, so a cash repayment may still be as high as 70.
  expect(arrearsOf(data, order, line!)).toEqual({ repaid: 30, left: 70, open: 20 })
  expect(() => repayArrears(data, order, 1, { XianJin: 70.01 }, undo)).toThrow('Between 0 and 70')
  expect(() => repayArrears(data, order, 1, {}, undo)).toThrow()
  expect(byPhone.Tag).toBe(ORDER.unpaid)
  repayArrears(data, order, 1, { XianJin: 70 }, undo)
  expect(byPhone.Tag).toBe(ORDER.cancelled)
})

it.each([
  { sold: 'a top-up', line: goldCard },
  { sold: 'a package', line: threeCuts },
])('gives no money back for $sold that the member keeps', ({ line }) => {
  const { data, sell } = exampleShop()
  const order = sell([line, soap()], { XianJin: line.SalePrice + 10 }, member)
  expect(() => requestRefund(data, order, { payments: { XianJin: 10.01 } }, undo)).toThrow('Void order')
  const forSoap = requestRefund(data, order, { payments: { XianJin: 10 } }, undo)
  // The pending 10 uses up all that the soap was worth, and the rest belongs to what the member
  // keeps.
  expect(() => requestRefund(data, order, { payments: { XianJin: 1 } }, undo)).toThrow('Void order')
  expect(audit(data)).toEqual([])

  forSoap.payments.XianJin = 11
  expect(audit(data)).toEqual([expect.stringContaining('refunded and still held')])
})

it('voids only what an earlier return has left, and keeps a written-off piece out of stock', () => {
  const { data, sell } = exampleShop()
  const order = sell([soap(2)], { XianJin: 23 }, { TipAmount: 3 })
  // With 2 the piece is written off, whereas 1 puts it back into stock. So the stock goes from 3
  // to 4 at the end, not to 5.
  const lines = [{ OrderIdx: 1, Qty: 1, Amount: 10, StockHandleType: 2 }]
  const part = requestRefund(data, order, { payments: { XianJin: 11.5 }, TipAmount: 1.5, lines }, undo)
  settleShare(data, part, 'ManualRefundTag', undo)
  const rest = cancelOrder(data, order, undo)!
  settleShare(data, rest, 'ManualRefundTag', undo)
  expect(rest).toMatchObject({ payments: { XianJin: 11.5 }, TipAmount: 1.5, lines: [{ Qty: 1, Amount: 10 }] })
  expect(data.batches[0]!.StockQty).toBe(4)
  expect(audit(data)).toEqual([])

  // Now the data is spoiled in three ways: goods are returned once more, the refunded tips come to
  // 4.5 of 3, and the returned lines to 30 of 20.
  returnToStock(data, order.PaperNO, undo)
  rest.TipAmount = 3
  rest.lines[0]!.Amount = 20
  expect(audit(data).join()).toMatch(/more tip refunded.*returned than sold.*stock differ by 1/)
})

function shopWithArrears() {
  const { data, sell } = exampleShop()
  const order = sell([{ ...threeCuts, Arrears: 100 }], { XianJin: 140 }, member)
  return { data, order, shown: () => lineRow(data, order, order.lines[0]!).SurplusArrears }
}

it('counts a repayment that waits for the phone, and keeps its cash when the rest is paid in another way', () => {
  const { data, order, shown } = shopWithArrears()
  const waiting = repayArrears(data, order, 1, { XianJin: 30, QRCode: 50 }, undo)
  expect(shown()).toBe(70)
  repayArrears(data, order, 1, { XianJin: 20 }, undo)
  // The 50 by phone still fits into the 50 that is left after 30 and 20 in cash, so it goes on
  // waiting.
  expect(waiting.Tag).toBe(ORDER.unpaid)

  expect(() => repayArrears(data, order, 1, { XianJin: 80 }, undo)).toThrow('Between 0 and 50')
  // This pays the last 50, so the phone share is dropped, but the 30 in cash was really received
  // and makes that repayment count as paid.
  repayArrears(data, order, 1, { Pay1: 50 }, undo)
  expect([waiting.Tag, waiting.payments]).toEqual([ORDER.paid, { XianJin: 30 }])
  expect(arrearsOf(data, order, order.lines[0]!)).toEqual({ repaid: 100, left: 0, open: 0 })
  expect(audit(data)).toEqual([])

  waiting.Tag = ORDER.cancelled
  expect(audit(data)).toEqual([expect.stringContaining('cancelled with money in the till')])
})

it('ends the repayment by phone that another one takes the place of', () => {
  const { data, order } = shopWithArrears()
  const [replaced, other] = [30, 20].map((QRCode) => repayArrears(data, order, 1, { QRCode }, undo))
  // The last argument names the repayment to replace. Only that one ends; the 20 by phone still
  // waits, which leaves 70 owed and 50 open.
  repayArrears(data, order, 1, { XianJin: 30 }, undo, replaced!.PayPaperNO)
  expect([replaced!.Tag, other!.Tag]).toEqual([ORDER.cancelled, ORDER.unpaid])
  expect(arrearsOf(data, order, order.lines[0]!)).toEqual({ repaid: 30, left: 70, open: 50 })
})

it('gives repayments back with the order that is voided', () => {
  const { data, order, shown } = shopWithArrears()
  repayArrears(data, order, 1, { Pay1: 10, XianJin: 5 }, undo)
  const scope = { BegDate: DAY, EndDate: DAY }
  const refund = cancelOrder(data, order, undo)!
  // The cash is 140 from the sale and 5 from the repayment.
  expect(refund.payments).toEqual({ XianJin: 145, Pay1: 10 })
  // The money is still in the drawer.
  expect([figures(data, scope).CashTotalAmount, amountsOf(receiptsIn(data, scope)).AmountMoney]).toEqual([0, '155.00'])
  expect(audit(data)).toEqual([])
  rejectRefund(data, refund, undo)
  expect([figures(data, scope).CashTotalAmount, shown()]).toEqual([155, 85])

  settleShare(data, cancelOrder(data, order, undo)!, 'ManualRefundTag', undo)
  expect(audit(data)).toEqual([])
  data.refunds.at(-1)!.payments.XianJin = 140
  expect(audit(data)).toEqual([expect.stringContaining('not all of its money')])
})

it('still lets an order be voided on which something is owed after all its money went back', () => {
  const { data, order, shown } = shopWithArrears()
  // A package that the member keeps could not be refunded in part, so the line is made a service
  // to let all 140 go back.
  order.lines[0]!.Type = LINE.service
  settleShare(data, requestRefund(data, order, { payments: { XianJin: 140 } }, undo), 'ManualRefundTag', undo)
  expect([shown(), isRefunded(data, order)]).toEqual([100, false])
  // No money is left to return, so no share has to be settled and the void is approved at once. It
  // still matters, because it ends the claim to the 100.
  expect(cancelOrder(data, order, undo)).toMatchObject({ Tag: REFUND.approved, payments: {} })
  expect([shown(), isRefunded(data, order), audit(data)]).toEqual([0, true, []])
})

it('voids an order whose repayment merely waits, and asks for no arrears afterwards', () => {
  const { data, order, shown } = shopWithArrears()
  const waiting = repayArrears(data, order, 1, { QRCode: 60 }, undo)
  const refund = cancelOrder(data, order, undo)!
  expect([waiting.Tag, shown()]).toEqual([ORDER.cancelled, 0])
  expect(audit(data)).toEqual([])

  waiting.Tag = ORDER.unpaid
  expect(audit(data)).toContainEqual(expect.stringContaining('its order does not stand'))
  waiting.Tag = ORDER.cancelled
  // The order stands again, and as the 60 by phone never came, the full 100 is owed.
  rejectRefund(data, refund, undo)
  expect(shown()).toBe(100)
})
