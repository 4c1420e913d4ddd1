import { $frame } from '@/core/frame'
import type { buildRefundPayload, RefundDetail } from '@/core/orderRefundRules'
import type { Code } from '@/core/session'

/** What an order can give back, and what was asked back already. */
export const loadRefundDetail = (order: { StoreID: Code; PaperNO: string }) =>
  $frame.getDataObjectData<RefundDetail>('APP_OrderRefundDos', order)

export const requestRefund = (request: ReturnType<typeof buildRefundPayload>) =>
  $frame.postBusiness('APP_OrderRefundSubmit', request)
