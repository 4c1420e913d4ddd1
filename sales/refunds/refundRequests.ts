import { $frame } from '@/core/backend/frame'
import { booking } from '@/core/booking/booking'
import type { buildRefundPayload, RefundDetail } from '@/core/orders/orderRefundRules'
import type { Code } from '@/core/values/codes'

/** What an order can give back, and what was asked back already. */
export const loadRefundDetail = (order: { StoreID: Code; PaperNO: string }) =>
  $frame.getDataObjectData<RefundDetail>('APP_OrderRefundDos', order)

export const refundBooking = (request: ReturnType<typeof buildRefundPayload>) =>
  booking('APP_OrderRefundSubmit', request)
