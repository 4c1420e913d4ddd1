import { readAmount } from '@/core/values/money'
import { OWN_PAY_CODES, type PayMethod } from '@/core/orders/payCodes'
import { isCode } from '@/core/values/codes'
import type { OrderConfirmValue, OrderPay, OwnPayCode } from '../order/orderValue'
import { sumOf } from '../order/totals'

/** Gives every method an amount, so that it is sent. An amount in a method that is no longer there would be invisible. */
export function openPayMethods(pay: OrderPay, methods: PayMethod[]) {
  for (const code of OWN_PAY_CODES) {
    if (methods.some((method) => method.code === code)) pay[code] ||= 0
    else delete pay[code]
  }
}

/** Returns the field of the merchant's default payment method. */
export const firstPayField = ({ DefaultPayType }: Partial<Pick<OrderConfirmValue, 'DefaultPayType'>>) =>
  isCode(DefaultPayType, 0) ? 'xianjin' : 'qrcode'

/** Puts all that is due into one field, and 0 into the others. */
export function payInOne(pay: OrderPay, field: 'xianjin' | 'qrcode') {
  pay.xianjin = pay.qrcode = 0
  for (const code of OWN_PAY_CODES) if (code in pay) pay[code] = 0
  pay[field] = pay.amount
}

/**
 * Merchants without QR payments take that part in cash: on top of the cash when the split is opened, and instead of it
 * when a new total has been put there since.
 */
export function takeQrInCash(pay: OrderPay, { onTop }: { onTop: boolean }) {
  const part = readAmount(pay.qrcode)
  if (part.isZero()) return
  pay.xianjin = part.plus(onTop ? readAmount(pay.xianjin) : 0).toNumber()
  pay.qrcode = 0
}

export interface PayOptions {
  /** `false` for a post that takes only cash and QR payment. */
  ownMethods?: boolean
}

const ownCodesOf = (pay: OrderPay, { ownMethods = true }: PayOptions) =>
  OWN_PAY_CODES.filter((code) => ownMethods && code in pay)

/** Whether the parts add up to what is due. */
export const isPaidInFull = (pay: OrderPay, options: PayOptions = {}) =>
  sumOf([pay.xianjin, pay.qrcode, ...ownCodesOf(pay, options).map((code) => pay[code])]).equals(readAmount(pay.amount))

type PayFields = Record<'Amount' | 'XianJin' | 'QRCode', number> & { [Code in OwnPayCode]?: number }

/** Returns the payment fields of an order's post. Each method with an amount is sent under its own name. */
export const payFields = (pay: OrderPay, options: PayOptions = {}): PayFields => ({
  Amount: readAmount(pay.amount).toNumber(),
  XianJin: readAmount(pay.xianjin).toNumber(),
  QRCode: readAmount(pay.qrcode).toNumber(),
  ...Object.fromEntries(ownCodesOf(pay, options).map((code) => [code, readAmount(pay[code]).toNumber()])),
})
