/*
 * Checks how the amount due is divided among cash, QR payment and the merchant's own methods, and
 * which fields are posted. The functions change one `pay` object in place, so the steps within a
 * test build on each other. An own method takes part as soon as its code is a key of `pay`, even
 * with 0.
 */
import { expect, it } from 'vitest'
import { payMethodsOf } from '@/core/orders/payCodes'
import type { OrderPay } from '../order/orderValue'
import { firstPayField, isPaidInFull, openPayMethods, payFields, payInOne, takeQrInCash } from './paySplit'

it('offers the methods that have a name, in the order of their numbers, and takes nothing by any other', () => {
  const methods = payMethodsOf({ PayDesc5: 'Voucher', PayDesc2: 'Bank', PayDesc1: '', PayDesc3: null })
  expect(methods).toEqual([
    { code: 'Pay2', label: 'Bank' },
    { code: 'Pay5', label: 'Voucher' },
  ])
  // `Pay5` must keep its amount, `Pay2` has to appear with 0, and `Pay3` has to go because no
  // method offers it.
  const pay: OrderPay = { amount: 100, xianjin: 0, qrcode: 0, Pay5: 12.5, Pay3: 40 }
  openPayMethods(pay, methods)
  expect(pay).toEqual({ amount: 100, xianjin: 0, qrcode: 0, Pay2: 0, Pay5: 12.5 })
})

// 0.1 and 0.2 equal 0.3 here because the sum is made in decimals. The 30 from a card does not
// count, as `amount` is what is due in money alone.
it.each<[Partial<OrderPay>, boolean]>([
  [{ xianjin: 80, Pay3: '20' }, true],
  [{ xianjin: 80, Pay3: 20, Pay5: 5 }, false],
  [{ amount: 0.3, xianjin: 0.1, qrcode: 0.2 }, true],
  [{ xianjin: '', qrcode: 100, consume: 30, balance: 7 }, true],
  [{ xianjin: 99.99 }, false],
])('compares %o with what is due: %s', (parts, isFull) => {
  expect(isPaidInFull({ amount: 100, xianjin: 0, qrcode: 0, ...parts })).toBe(isFull)
})

it('takes a QR part in cash: on top when the split opens, instead when a new total comes', () => {
  const pay: OrderPay = { amount: 80, xianjin: '30', qrcode: 20.1 }
  takeQrInCash(pay, { onTop: true })
  expect(pay).toMatchObject({ xianjin: 50.1, qrcode: 0 })
  // The QR part is 0 by now, so this call must change nothing. Without the early return it would
  // replace the cash of 50.1 with 0.
  takeQrInCash(pay, { onTop: false })
  expect(pay.xianjin).toBe(50.1)
  pay.qrcode = 80
  takeQrInCash(pay, { onTop: false })
  expect(pay).toMatchObject({ xianjin: 80, qrcode: 0 })
})

it('starts with all in the merchant’s usual field, and sends every method that has an amount', () => {
  const pay: OrderPay = { amount: '130', xianjin: 5, qrcode: 0, Pay1: 20, consume: 40, balance: 1 }
  payInOne(pay, firstPayField({ DefaultPayType: '1' }))
  // The text '130' is posted as a number. `Pay1` is emptied but still sent, because its key
  // exists; `consume` and `balance` are not payment fields of the post.
  expect(payFields(pay)).toEqual({ Amount: 130, XianJin: 0, QRCode: 130, Pay1: 0 })
  expect(firstPayField({ DefaultPayType: '0' })).toBe('xianjin')
})

it('does not count or send the merchant’s own methods for a post that has none', () => {
  const pay: OrderPay = { amount: 30, xianjin: 0, qrcode: 0, Pay1: 30 }
  // The same 30 in `Pay1` covers the amount in the first call and is ignored in the second, which
  // finds 0 of 30.
  expect([isPaidInFull(pay), isPaidInFull(pay, { ownMethods: false })]).toEqual([true, false])
  expect(payFields(pay, { ownMethods: false })).toEqual({ Amount: 30, XianJin: 0, QRCode: 0 })
})
