import { readAmount } from '@/core/values/money'
import { OWN_PAY_CODES } from '@/core/orders/payCodes'
import { isCode, type OrderConfirmValue, type OrderPay, type OwnPayCode } from '../order/orderValue'
import { sumOf } from '../order/totals'

/** The merchant's names for its own ways to pay: `PayDesc1` belongs to `Pay1`, and so on. */
export type PayLabels = Record<string, string | null | undefined>

export interface PayMethod {
  code: OwnPayCode
  label: string
}

/** Those that have a name, in the order of their numbers. */
export const payMethodsOf = (labels: PayLabels): PayMethod[] =>
  OWN_PAY_CODES.map((code) => ({ code, label: labels[code.replace('Pay', 'PayDesc')] || '' })).filter(
    ({ label }) => label,
  )

/** Gives every method an amount, so that it is sent. */
export function openPayMethods(pay: OrderPay, methods: PayMethod[]) {
  for (const { code } of methods) pay[code] ||= 0
}

/** Where the merchant wants the amount due to start. */
export const firstPayField = ({ DefaultPayType }: Pick<OrderConfirmValue, 'DefaultPayType'>) =>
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

/** Whether the parts add up to what is due. */
export const isPaidInFull = (pay: OrderPay) =>
  sumOf([pay.xianjin, pay.qrcode, ...OWN_PAY_CODES.map((code) => pay[code])]).equals(readAmount(pay.amount))

/** How an order is paid, as it is sent: every method that has an amount goes under its own name. */
export const payFields = (pay: OrderPay) => ({
  Amount: readAmount(pay.amount).toNumber(),
  XianJin: readAmount(pay.xianjin).toNumber(),
  QRCode: readAmount(pay.qrcode).toNumber(),
  ...Object.fromEntries(
    OWN_PAY_CODES.filter((code) => code in pay).map((code) => [code, readAmount(pay[code]).toNumber()]),
  ),
})
