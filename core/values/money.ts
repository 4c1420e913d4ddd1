import Decimal from 'decimal.js'

/** An amount as the app meets it: from the backend, from a computation, or half typed into a field. */
export type Amount = Decimal.Value | null | undefined

/** The exact value of any amount. What is no number (yet), as "" or "-", counts as 0. */
export function readAmount(value: Amount) {
  try {
    const amount = new Decimal(typeof value === 'string' ? value.trim() : (value ?? 0))
    return amount.isFinite() ? amount : new Decimal(0)
  } catch {
    return new Decimal(0)
  }
}

/** Floored to cents, also below zero: commissions never add up to more than was earned. */
export const toFixed = (value: Amount) => readAmount(value).toDecimalPlaces(2, Decimal.ROUND_FLOOR).toNumber()

/** Rounded to cents as the backend's own figures are, in double precision; `digits` only adds zeros. */
export function toDecimal(value: Amount, digits = 0) {
  const cents = Math.round(readAmount(value).toNumber() * 100)
  const [whole, fraction = ''] = String(cents / 100).split('.')
  return `${whole}.${fraction.padEnd(digits, '0')}`
}

/** Groups the whole part by thousands. A text that is no number stays as it is. */
export function thousandFormat(value: Amount) {
  if (!value) return '0'
  const text = String(value)
  const [, sign, whole, fraction = ''] = /^([+-]?)0*(\d+)(\.\d+)?$/.exec(text.replaceAll(',', '')) ?? []
  return whole ? sign + whole.replace(/\B(?=(\d{3})+$)/g, ',') + fraction : text
}

export const toMoney = (value: Amount, digits?: number) => thousandFormat(toDecimal(value, digits))
