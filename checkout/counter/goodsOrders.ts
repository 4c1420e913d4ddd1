import { $frame } from '@/core/backend/frame'

export interface PostedOrder {
  OrderPaperNO: string
  /** 0 once it is settled; otherwise a part is still to be paid by phone. */
  OrderTag: number
}

/** Goods sold at the counter. Each kind of counter has an order of its own shape. */
export const postGoodsOrder = async (order: object) =>
  (await $frame.postBusiness<PostedOrder>('APP_TradeGoodsOrderAdd_v2', order)).data
