import { typedNumber } from '@/controls/numbers/numberEntry'

/** A mark before every three digits, as in 52.000 or 152 000, groups them: nobody notes a mileage to the metre. */
const GROUPED = /^\d{1,3}([.,'’\s]\d{3})+$/

/** Returns `undefined` for a text without a number. */
export function readMileage(text: string) {
  const plain = text.replace(/\s*km\s*$/i, '').trim()
  const number = typedNumber(GROUPED.test(plain) ? plain.replace(/\D/g, '') : plain, { decimalComma: true })
  return /\d/.test(number) ? Math.abs(Number(number)) : undefined
}
