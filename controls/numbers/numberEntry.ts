import type { Amount } from '@/core/values/money'

export interface Bounds {
  min?: Amount
  max?: Amount
}

/** Pasted amounts: a mark before each three digits groups thousands, and is no decimal point. */
const GROUPED_BY_COMMAS = /^-*\d{1,3}(,\d{3})+(\.\d*)?$/
const GROUPED_BY_POINTS = /^-*\d{1,3}((\.\d{3})+,\d*|(\.\d{3}){2,})$/

/**
 * The number in a typed text, half typed or not, cut to two decimals. Keyboards write digits, decimal points and minus
 * signs in many ways.
 */
export function typedNumber(text: string) {
  let plain = text
    .normalize('NFKC')
    .replace(/[٠-٩۰-۹]/g, (digit) => String(digit.charCodeAt(0) % 16))
    .replace(/[。٫]/g, '.')
    .replaceAll('−', '-')
    .replace(/[^\d.,-]/g, '')
  if (GROUPED_BY_COMMAS.test(plain)) plain = plain.replaceAll(',', '')
  else if (GROUPED_BY_POINTS.test(plain)) plain = plain.replaceAll('.', '')

  const [whole = '', ...decimals] = plain.replaceAll('-', '').split(/[.,]+/)
  const sign = plain.startsWith('-') ? '-' : ''
  const fraction = decimals.length ? `.${decimals.join('').slice(0, 2)}` : ''
  return sign + whole.replace(/^0+(?=\d)/, '') + fraction
}

const isNumber = (value: Amount) => String(value ?? '').trim() !== '' && !Number.isNaN(Number(value))

/** A missing value counts as 0, one out of bounds becomes the bound; what is no number, as an empty text, stays. */
export function keepWithin<Value extends Amount>(value: Value, { min = 0, max }: Bounds) {
  const present = value ?? 0
  if (!isNumber(present)) return present
  const raised = Number(present) < Number(min) ? Number(min) : present
  // With reversed bounds the upper one holds: nobody sells more than there is.
  return isNumber(max) && Number(raised) > Number(max) ? Number(max) : raised
}

/** What a typed text means: the number as typed, the value that it gives, and how the field shows it from now on. */
export function enterNumber(text: string, bounds: Bounds) {
  const typed = typedNumber(text)
  const min = Number(bounds.min ?? 0)
  const refused = min >= 0 && typed.startsWith('-')
  const number = refused ? 0 : isNumber(typed) ? Number(typed) : ''
  const value = keepWithin(number, bounds)
  // On the way to 15 one types a 1, whatever the lower bound is.
  const unfinished = number !== '' && number >= 0 && number < min && value === min
  return { typed, value, shown: !refused && (value === number || unfinished) ? typed : String(value) }
}
