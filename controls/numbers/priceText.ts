import Decimal from 'decimal.js'
import { readAmount, type Amount } from '@/core/values/money'

/** Two decimals, halves rounded away from zero, thousands grouped: 1,234.50. */
export function priceText(value: Amount) {
  const rounded = readAmount(value).toDecimalPlaces(2, Decimal.ROUND_HALF_UP)
  const text = (rounded.isZero() ? rounded.abs() : rounded).toFixed(2)
  return text.replace(/\B(?=(\d{3})+\.)/g, ',')
}
