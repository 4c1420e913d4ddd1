import { booking } from '@/core/booking/booking'

export interface PostedOrder {
  OrderPaperNO: string
  /** 0 once it is settled; otherwise a part is still to be paid by phone. */
  OrderTag: number
}

/**
 * Goods sold at the counter. Each kind of counter has an order of its own shape. `UnpaidPaperNO` is an earlier order for
 * the same cart that waits for the customer's phone: the new one takes its place.
 */
export const goodsOrderBooking = (order: object, UnpaidPaperNO?: string) =>
  booking<PostedOrder>('APP_TradeGoodsOrderAdd_v2', { ...order, UnpaidPaperNO })
