import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'

/** Something that a customer bought or claimed online, and redeemed in the store with its code. */
export interface Verification {
  MemberName: string
  /** When it was bought or claimed. */
  CreateDate: string
  EmployeeName: string
  VerificationDate: string
}

export interface VerifiedOrder extends Verification {
  MemberID: Code
  UserName: string
  RelContentName: string
}

export const COUPON_SCOPE = { all: 3, some: 4 } as const

export interface VerifiedCoupon extends Verification {
  CouponPaperNO: string
  Title: string
  ConditionDesc: string
  DiscountDesc: string
  /** A `COUPON_SCOPE`. */
  GoodsType: Code
}

export interface CouponGoods {
  GoodsDesc: string
  /** 0 a package, 1 a product, 2 a service. */
  GoodsType: Code
}

/** The records have no key of their own, so each gets its position in the list. */
async function listNumbered<Row>(query: string, start: number, length: number) {
  const { StdQuery } = await $frame.getStdQueryData<Row>(query, { start, length })
  return StdQuery.map((row, index) => ({ ...row, position: start + index }))
}

export const listVerifiedOrders = (start: number, length: number) =>
  listNumbered<VerifiedOrder>('App_V2OrderVerificationStd', start, length)

export const listVerifiedCoupons = (start: number, length: number) =>
  listNumbered<VerifiedCoupon>('App_V2CouponStd', start, length)

export const listCouponGoods = async (PaperNO: string) =>
  (await $frame.getStdQueryData<CouponGoods>('App_V2CouponGoodsStd', { PaperNO })).StdQuery
