import { expect, it } from 'vitest'
import { parseRefundSummary, roundMoney } from './refundSummary'

it('rounds as the backend does', () => {
  expect([0.125, 1.005, -0.125, 'x'].map(roundMoney)).toEqual([0.13, 1, -0.12, 0])
})

it.each([
  [
    '{"RefundSuccessAmount":"5.005","ReturnGoodsQty":1}',
    { refundedAmount: 5.01, hasRefundedAmount: true, hasReturnedGoods: true },
  ],
  [{ ReturnGoodsAmount: 2 }, { returnedAmount: 2, hasRefundedAmount: false, hasReturnedGoods: true }],
  ['{broken', { refundedAmount: 0, hasRefundedAmount: false, hasReturnedGoods: false }],
  [null, { returnedQuantity: 0, hasReturnedGoods: false }],
])('sums up %o', (refundJSON, summary) => {
  expect(parseRefundSummary(refundJSON)).toMatchObject(summary)
})
