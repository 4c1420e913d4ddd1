import { readAmount, type Amount } from '../values/money'
import { parseJson } from '../values/records'

/** Rounds to cents as the backend does with refunds: in double precision, halves up. */
export const roundMoney = (value: Amount) => Math.round(readAmount(value).toNumber() * 100) / 100

/** What has been given back of an order or a line, from its `RefundJSON`. */
export function parseRefundSummary(refundJSON: unknown) {
  const summary = parseJson(refundJSON) as Record<string, Amount> | null | undefined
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
