import { plainDigits } from '@/core/values/digits'
import { readAmount, type Amount } from '@/core/values/money'

export interface Bounds {
  min?: Amount
  max?: Amount
}

export interface NumberFormat {
  /** A comma is a decimal point. Otherwise it only groups thousands and is dropped. */
  decimalComma?: boolean
  decimals?: number
}

/** In a pasted amount, a mark before every three digits is a thousands separator. */
const GROUPED_BY_COMMAS = /^-*\d{1,3}(,\d{3})+(\.\d*)?$/
const GROUPED_BY_POINTS = /^-*\d{1,3}((\.\d{3})+,\d*|(\.\d{3}){2,})$/

/** Whether a language writes one and a half as "1,5". */
export function usesDecimalComma(locale: string | undefined) {
  try {
    return !!locale && (1.5).toLocaleString(locale.replaceAll('_', '-')).includes(',')
  } catch {
    return false // the phone gave a language tag that is not well formed
  }
}

/**
 * Returns the number in a typed text, half typed or not, cut to its decimals. Keyboards write digits, decimal points and
 * minus signs in many ways. The point stays even if there are no decimals: without it, 5.5 would end as 55.
 */
export function typedNumber(text: string, { decimalComma, decimals = 2 }: NumberFormat = {}) {
  let plain = plainDigits(text.normalize('NFKC'))
    .replace(/[。٫]/g, '.')
    .replaceAll('−', '-')
    .replace(/[^\d.,-]/g, '')
  if (GROUPED_BY_COMMAS.test(plain)) plain = plain.replaceAll(',', '')
  else if (GROUPED_BY_POINTS.test(plain)) plain = plain.replaceAll('.', '')
  else if (!decimalComma) plain = plain.replaceAll(',', '')

  const [whole = '', ...parts] = plain.replaceAll('-', '').split(/[.,]+/)
  const sign = plain.startsWith('-') ? '-' : ''
  const fraction = parts.length ? `.${parts.join('').slice(0, decimals)}` : ''
  return sign + whole.replace(/^0+(?=\d)/, '') + fraction
}

const isNumber = (value: Amount) => String(value ?? '').trim() !== '' && !Number.isNaN(Number(value))

/** Clamps a value to the bounds. A missing value counts as 0; text that is not a number, such as '', is left alone. */
export function keepWithin<Value extends Amount>(value: Value, { min = 0, max }: Bounds) {
  const present = value ?? 0
  if (!isNumber(present)) return present
  const raised = Number(present) < Number(min) ? Number(min) : present
  // If `min` is above `max`, `max` wins, so that a quantity never exceeds the stock.
  return isNumber(max) && Number(raised) > Number(max) ? Number(max) : raised
}

/** A number as its field shows it until something is typed. */
export function shownNumber(value: Amount, decimals: number) {
  const amount = readAmount(value)
  return amount.decimalPlaces() > decimals ? amount.toDecimalPlaces(decimals).toFixed() : String(value ?? '')
}

/** Returns the cleaned text, the value within the bounds, and the text that the field should show. */
export function enterNumber(text: string, bounds: Bounds, format?: NumberFormat) {
  const typed = typedNumber(text, format)
  const min = Number(bounds.min ?? 0)
  const refused = min >= 0 && typed.startsWith('-')
  const number = refused ? 0 : isNumber(typed) ? Number(typed) : ''
  const value = keepWithin(number, bounds)
  // Keep showing a number below `min`: with a minimum of 10, typing 15 starts with 1.
  const unfinished = number !== '' && number >= 0 && number < min && value === min
  return { typed, value, shown: !refused && (value === number || unfinished) ? typed : String(value) }
}
