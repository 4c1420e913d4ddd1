/*
 * Checks a top-up and builds the form that books it.
 */
import { isPercentage, topUpPayFields, type TopUp } from '@/checkout/payment/topUp'
import { readAmount } from '@/core/values/money'
import type { Code } from '@/core/values/codes'

/** What keeps a top-up from being saved. */
export function findTopUpFault({ DebitAmount, ProjectDiscount, GoodsDiscount }: TopUp) {
  // The first fault wins, and an empty amount reads as 0.
  if (readAmount(DebitAmount).lte(0)) return 'rechargePositive'
  if (!isPercentage(ProjectDiscount)) return 'serviceDiscountAllowed'
  if (!isPercentage(GoodsDiscount)) return 'goodsDiscountAllowed'
}

export function topUpForm({ ProjectDiscount, GoodsDiscount, pay }: TopUp, sale: { MemberID: Code; StoreID: Code }) {
  // `DebitAmount` is not sent itself: the amount comes from `pay`, which has to match it by now.
  return { ...sale, ProjectDiscount, GoodsDiscount, ...topUpPayFields(pay) }
}
export type TopUpForm = ReturnType<typeof topUpForm>
