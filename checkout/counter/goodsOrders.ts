import { booking } from '@/core/booking/booking'

export interface PostedOrder {
  OrderPaperNO: string
  /** 0 once it is settled; otherwise a part is still to be paid by phone. */
  OrderTag: number
}

/** Goods sold at the counter. Each kind of counter has an order of its own shape. */
export const goodsOrderBooking = (order: object) => booking<PostedOrder>('APP_TradeGoodsOrderAdd_v2', order)
