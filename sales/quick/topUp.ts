import type { UnsentSale } from '@/checkout/order/orderValue'
import { payFields } from '@/checkout/payment/paySplit'
import { readAmount, type Amount } from '@/core/values/money'
import type { Code } from '@/core/values/codes'

export interface TopUp extends UnsentSale {
  DebitAmount: Amount
  /** So many per cent of the price the card will pay, for services and for goods. */
  ProjectDiscount: Amount
  GoodsDiscount: Amount
}

const isPercentage = (value: Amount) => readAmount(value).gte(0) && readAmount(value).lte(100)

/** What keeps a top-up from being saved. */
export function findTopUpFault({ DebitAmount, ProjectDiscount, GoodsDiscount }: TopUp) {
  if (readAmount(DebitAmount).lte(0)) return 'rechargePositive'
  if (!isPercentage(ProjectDiscount)) return 'serviceDiscountAllowed'
  if (!isPercentage(GoodsDiscount)) return 'goodsDiscountAllowed'
}

/** Everything is taken in cash at first. What is in the merchant's own methods stays there. */
export function payInCash({ DebitAmount, pay }: TopUp) {
  const amount = readAmount(DebitAmount).toNumber()
  Object.assign(pay, { amount, xianjin: amount, qrcode: 0 })
}

export function topUpForm(topUp: TopUp, sale: { MemberID: Code; StoreID: Code }) {
  const { ProjectDiscount, GoodsDiscount, pay } = topUp
  const { XianJin: xianjin, QRCode: qrcode, ...others } = payFields(pay)
  return { ...sale, ProjectDiscount, GoodsDiscount, xianjin, qrcode, ...others }
}
