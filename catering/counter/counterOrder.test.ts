/*
 * Checks the sums of a counter order, from one discounted line to the complete post. Each case
 * starts from the cart of `fullCart`, so a changed price in the test menu changes the numbers
 * expected here. The payment has to be worked out by `calcTotal` before `paidByCode` and
 * `buildTradeGoodsPostData` can use it.
 */
import { expect, it } from 'vitest'
import { fullCart } from '../cart/testMenu'
import { blankOrder, buildTradeGoodsPostData, calcTotal, lineAmount, paidByCode } from './counterOrder'

/** Its lines cost 109.10. */
function orderOf(balance: number, TipAmount = 0) {
  // `fullCart` brings no memo, so the blank one stays.
  const order = { ...blankOrder(), ...fullCart(), TipAmount }
  Object.assign(order.userinfo, { memberID: 'M1', balance })
  return order
}

// 88 leaves 88 percent: 9.90 becomes 8.712, then 8.71. At 95 it is 9.405, and the half cent goes
// up to 9.41. Type 2 takes 15 off the whole line, so 19.80 becomes 4.80, and 9.90 stops at 0.
it.each([
  { qty: 1, discount: { type: 1, value: 88 }, amount: 8.71 },
  { qty: 1, discount: { type: 1, value: 95 }, amount: 9.41 },
  { qty: 2, discount: { type: 2, value: 15 }, amount: 4.8 },
  { qty: 1, discount: { type: 2, value: 15 }, amount: 0 },
] as const)('$qty at 9.90 with $discount cost $amount', ({ qty, discount, amount }) => {
  expect(lineAmount({ ...fullCart().data.goods_1!, qty, discount }).toNumber()).toBe(amount)
})

// The card never pays the tip: with 200 on it, 90.90 is left and the 5 are still due. A negative
// balance pays nothing and stays as it is.
it.each([
  { card: 0, tip: 0, amount: 109.1, consume: '0.00', balance: '0.00' },
  { card: 100, tip: 0, amount: 9.1, consume: '100.00', balance: '0.00' },
  { card: 200, tip: 0, amount: 0, consume: '109.10', balance: '90.90' },
  { card: 200, tip: 5, amount: 5, consume: '109.10', balance: '90.90' },
  { card: -3, tip: 0, amount: 109.1, consume: '0.00', balance: '-3.00' },
])('with $card on the card and a tip of $tip, $amount is due', ({ card, tip, ...pay }) => {
  const order = orderOf(card, tip)
  // Amounts left from an earlier way of paying, which `calcTotal` has to clear.
  Object.assign(order.pay, { xianjin: 7, Pay1: 8 })
  calcTotal(order, 'qrcode')
  expect(order.pay).toEqual({ ...pay, qrcode: pay.amount, xianjin: 0, Pay1: 0 })
})

it("posts a payment by code with the card's part, and ties a combo's dishes to its line number", () => {
  const order = orderOf(100, 2)
  // The soups now cost 26.14 instead of 29.70, so the total is 105.54. Less 100 from the card and
  // plus the tip of 2, that makes 7.54.
  order.data.goods_1!.discount = { type: 1, value: 88 }
  calcTotal(order, 'xianjin')
  order.pay.Pay1 = 1
  expect(buildTradeGoodsPostData(paidByCode(order), 'S1')).toEqual({
    Amount: 7.54,
    TipAmount: 2,
    XianJin: 0,
    QRCode: 7.54,
    StoreID: 'S1',
    Memo: '',
    MemberID: 'M1',
    Balance: 100,
    Consume: '100.00',
    GoodsID: ['1', '2', '5', '9'],
    GoodsQty: [3, 1, 1, 2],
    GoodsExtracharge: [0, 0, 0, 0],
    GoodsTotal: [26.14, 18, 6, 55.4],
    GoodsOrigPrice: [29.7, 18, 6, 55.4],
    GoodsSKUKV: ['', 'Bun=Rye', '', 7.7],
    GoodsSKU: ['', 'Rye', 'L;hot', ''],
    GoodsOrderIdx: [1, 2, 3, 4],
    GoodsMemo: [],
    ComboMustOrderIdx: [4001, 4002],
    ComboMustMainRelContentID: ['9', '9'],
    ComboMustMainOrderIdx: [4, 4],
    ComboMustGoodsID: [1, 2],
    ComboMustGoodsQty: [1, 2],
    ComboMustGoodsTotal: [0, 2],
    ComboMustGoodsSKUKV: ['', 'Bun=Rye'],
    ComboMustGoodsSKU: ['', 'Rye'],
    ComboChooseOrderIdx: [8001, 8002],
    ComboChooseMainRelContentID: ['9', '9'],
    ComboChooseMainOrderIdx: [4, 4],
    ComboChooseGoodsID: ['3', '7'],
    ComboChooseGoodsQty: [1, 2],
    ComboChooseGoodsTotal: [3.5, 2.2],
    ComboChooseGoodsSKUKV: ['Sugar=Honey', ''],
    ComboChooseGoodsSKU: ['Honey', ''],
    ComboChooseGoodsGroupDesc: ['Three', 'Three'],
  })
})
