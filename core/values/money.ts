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

/** Returns 0 for anything that is not a number, "1,250.50" included. */
export const toNumber = (value: Amount) => readAmount(value).toNumber()

/** Floored to cents, also below zero: commissions never add up to more than was earned. */
export const floorToCents = (value: Amount) => readAmount(value).toDecimalPlaces(2, Decimal.ROUND_FLOOR).toNumber()

/** Equal shares, each floored to cents. The remainder goes to nobody. */
export const equalShare = (total: Amount, among: number) => floorToCents(readAmount(total).div(among))

/** Rounded to cents as the backend's own figures are: in double precision, halves up. */
export const roundMoney = (value: Amount) => Math.round(toNumber(value) * 100) / 100

/** The text of an amount rounded to cents; `digits` only adds zeros. */
export function decimalText(value: Amount, digits = 0) {
  const [whole, fraction = ''] = String(roundMoney(value)).split('.')
  return `${whole}.${fraction.padEnd(digits, '0')}`
}

/** Groups the whole part by thousands. A text that is no number stays as it is. */
export function thousandFormat(value: Amount) {
  if (!value) return '0'
  const text = String(value)
  const [, sign, whole, fraction = ''] = /^([+-]?)0*(\d+)(\.\d+)?$/.exec(text.replaceAll(',', '')) ?? []
  return whole ? sign + whole.replace(/\B(?=(\d{3})+$)/g, ',') + fraction : text
}

export const toMoney = (value: Amount, digits?: number) => thousandFormat(decimalText(value, digits))
