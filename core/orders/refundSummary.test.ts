/*
 * Runs the refund parser on a JSON text, a ready record, broken text and null, and compares the
 * rounded numbers and the two flags.
 */
import { expect, it } from 'vitest'
import { parseRefundSummary } from './refundSummary'

it.each([
  [
    '{"RefundSuccessAmount":"5.005","ReturnGoodsQty":1}',
    { refundedAmount: 5.01, hasRefundedAmount: true, hasReturnedGoods: true },
  ],
  [{ ReturnGoodsAmount: 2 }, { returnedAmount: 2, hasRefundedAmount: false, hasReturnedGoods: true }],
  ['{broken', { refundedAmount: 0, hasRefundedAmount: false, hasReturnedGoods: false }],
  [null, { returnedQuantity: 0, hasReturnedGoods: false }],
])('sums up %o', (refundJSON, summary) => {
  // Matches only the fields that a row names, so a row can leave out the others.
  expect(parseRefundSummary(refundJSON)).toMatchObject(summary)
})
