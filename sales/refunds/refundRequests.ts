import { $frame } from '@/core/backend/frame'
import type { buildRefundPayload, RefundDetail } from '@/core/orders/orderRefundRules'
import type { Code } from '@/core/backend/session'

/** What an order can give back, and what was asked back already. */
export const loadRefundDetail = (order: { StoreID: Code; PaperNO: string }) =>
  $frame.getDataObjectData<RefundDetail>('APP_OrderRefundDos', order)

export const requestRefund = (request: ReturnType<typeof buildRefundPayload>) =>
  $frame.postBusiness('APP_OrderRefundSubmit', request)
