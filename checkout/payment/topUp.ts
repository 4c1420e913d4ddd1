import { readAmount, type Amount } from '@/core/values/money'
import type { OrderPay, UnsentSale } from '../order/orderValue'
import { payFields } from './paySplit'

/** Money put on a card that is not from the catalogue: a quick top-up, or the opening top-up of a new member. */
export interface TopUp extends UnsentSale {
  DebitAmount: Amount
  /** The card's prices for services and for goods, in per cent of the list prices. */
  ProjectDiscount: Amount
  GoodsDiscount: Amount
}

export const isPercentage = (value: Amount) => readAmount(value).gte(0) && readAmount(value).lte(100)

/** Everything is taken in cash at first. What is in the merchant's own methods stays there. */
export function payInCash({ DebitAmount, pay }: TopUp) {
  const amount = readAmount(DebitAmount).toNumber()
  Object.assign(pay, { amount, xianjin: amount, qrcode: 0 })
}

/** Like `payFields`, but these posts spell the cash and QR parts in lower case. */
export function topUpPayFields(pay: OrderPay) {
  const { XianJin: xianjin, QRCode: qrcode, ...others } = payFields(pay)
  return { xianjin, qrcode, ...others }
}
