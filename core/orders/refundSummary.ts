import { roundMoney, type Amount } from '../values/money'
import { parseJsonField } from '../values/records'

/** What has been given back of an order or a line, from its `RefundJSON`. */
export function parseRefundSummary(refundJSON: unknown) {
  const summary = parseJsonField(refundJSON) as Record<string, Amount> | null | undefined
  const refundedAmount = roundMoney(summary?.RefundSuccessAmount)
  const returnedQuantity = roundMoney(summary?.ReturnGoodsQty)
  const returnedAmount = roundMoney(summary?.ReturnGoodsAmount)
  return {
    refundedAmount,
    returnedQuantity,
    returnedAmount,
    hasRefundedAmount: refundedAmount > 0,
    hasReturnedGoods: returnedQuantity > 0 || returnedAmount > 0,
  }
}
