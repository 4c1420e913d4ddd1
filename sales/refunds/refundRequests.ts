import { $frame } from '@/core/backend/frame'
import { booking } from '@/core/booking/booking'
import type { Code } from '@/core/values/codes'
import type { RefundDetail, RefundForm } from './orderRefundRules'

/** What an order can give back, and what was asked back already. */
export const loadRefundDetail = (order: { StoreID: Code; PaperNO: string }) =>
  $frame.getDataObjectData<RefundDetail>('APP_OrderRefundDos', order)

export const refundBooking = (request: RefundForm) => booking('APP_OrderRefundSubmit', request)
