import { expect, it } from 'vitest'
import { isPaidInFull } from '@/checkout/payment/paySplit'
import { sumOf } from '@/checkout/order/totals'
import { applyTip } from '@/checkout/tips/tipRules'
import {
  calcTotal,
  followTip,
  preBillOf,
  refundDue,
  refundsOf,
  settlementOf,
  startSettlement,
  type TableOrder,
} from './settlement'
import type { TableOrderRecord } from './tableOrders'

const start = (more: Partial<TableOrderRecord> = {}) => startSettlement({ PaperNO: 'P1', Amount: 100, $1: [], ...more })

function chooseCustomer(order: TableOrder, balance: number) {
  order.userinfo = { memberID: 'M1', username: 'An', mobile: '', balance }
  calcTotal(order)
}

it.each([
  { Discount: 0, DefaultPayType: 0, balance: 30, tip: 0, card: 30, left: '0.00', XianJin: 70, QRCode: 0 },
  { Discount: 0, DefaultPayType: 1, balance: 30, tip: 0, card: 30, left: '0.00', XianJin: 0, QRCode: 70 },
  { Discount: 0, DefaultPayType: 1, balance: 0, tip: 0, card: 0, left: '0.00', XianJin: 0, QRCode: 100 },
  { Discount: 0.1, DefaultPayType: 0, balance: 100.2, tip: 0, card: 99.9, left: '0.30', XianJin: 0, QRCode: 0 },
  { Discount: 10, DefaultPayType: 0, balance: 200, tip: 5, card: 90, left: '110.00', XianJin: 5, QRCode: 0 },
  { Discount: 110, DefaultPayType: 0, balance: 30, tip: 0, card: 0, left: '30.00', XianJin: 0, QRCode: 0 },
])('100 less $Discount, tip $tip, with $balance on the card: the card pays $card', (row) => {
  const { Discount, DefaultPayType, balance, tip, card, left, XianJin, QRCode } = row
  const order = start({ Discount, DefaultPayType })
  applyTip(order, tip)
  chooseCustomer(order, balance)
  expect(order.pay.balance).toBe(left)
  expect(isPaidInFull(order.pay)).toBe(true)
  expect(settlementOf(order)).toEqual({
    PaperNO: 'P1',
    OrderAmount: 100,
    Amount: XianJin + QRCode,
    XianJin,
    QRCode,
    ConsumeAmount: card,
    TipAmount: tip,
    MemberID: 'M1',
    Balance: balance,
  })
})

it.each([
  { name: 'one method takes it', before: { qrcode: 0, Pay1: 100 }, after: { xianjin: 0, Pay1: 108 } },
  { name: 'the default method takes it', before: { amount: 0, qrcode: 0 }, after: { xianjin: 8, qrcode: 0 } },
  { name: 'a split stays', before: { xianjin: 40, qrcode: 60 }, after: { amount: 108, xianjin: 40, qrcode: 60 } },
])('after a tip, $name', ({ before, after }) => {
  const order = start({ DefaultPayType: 0 })
  Object.assign(order.pay, before)
  applyTip(order, 8)
  followTip(order)
  expect(order.pay).toMatchObject(after)
})

it('a preliminary bill is all QR code, whatever the pay panel holds', () => {
  const order = start({ Discount: 10, DefaultPayType: 0 })
  applyTip(order, 5)
  chooseCustomer(order, 30)
  order.pay.Pay1 = 20
  const unpaid = { Amount: 90, QRCode: 90, XianJin: 0, ConsumeAmount: 0, TipAmount: 0 }
  expect(preBillOf(order)).toEqual({ ...unpaid, PaperNO: 'P1', OrderAmount: 100 })
})

it.each([
  { name: 'counts', Received: { XianJin: 20 }, due: 80, back: { XianJin: 0 }, post: { XianJin: 20, QRCode: 80 } },
  {
    name: 'leaves the rest to a card',
    Received: { XianJin: 20 },
    card: 50,
    due: 30,
    back: { XianJin: 0 },
    post: { XianJin: 50 },
  },
  {
    name: 'is more than the bill',
    Received: { XianJin: 60, Pay1: 70 },
    due: 0,
    back: { XianJin: 30, Pay1: 0 },
    post: { XianJin: 30, Pay1: 70 },
  },
  { name: 'goes back', Received: { Pay1: 20 }, isRefunded: true, due: 100, back: { Pay1: 20 }, post: { XianJin: 100 } },
])('what was paid before $name', ({ Received, card, isRefunded, due, back, post }) => {
  const order = start({ Received, DefaultPayType: 0 })
  if (card) chooseCustomer(order, card)
  if (isRefunded) {
    order.isRefunded = true
    calcTotal(order)
  }
  expect(order.pay.amount).toBe(due)
  expect(refundsOf(order)).toEqual(back)
  expect(refundDue(order)).toEqual(sumOf(Object.values(back)))
  const sent = settlementOf(order)
  expect(sent).toMatchObject({ QRCode: 0, ...post, Received })
  expect(sent.Amount + sent.ConsumeAmount).toBe(100)
})
