import Decimal from 'decimal.js'
import { readAmount, type Amount } from '@/core/values/money'

/** Returns 0 for anything that is not a number, "1,250.50" included. */
export const toNumber = (value: Amount) => readAmount(value).toNumber()

export const hasValue = (value: Amount) => toNumber(value) !== 0

/** For totals, which may come as text with thousands separators. */
export const readGrouped = (value: Amount) => readAmount(String(value ?? '').replaceAll(',', ''))

const twoDecimals = (value: Decimal) => value.toDecimalPlaces(2, Decimal.ROUND_HALF_UP)

/** Two decimals, without grouping or currency symbol. */
export const formatAmount = (value: Amount) => twoDecimals(readGrouped(value)).plus(0).toFixed(2)

/** A fraction in per cent: 0.2534 becomes "25.34%". */
export const formatRate = (value: Amount) => `${formatAmount(readAmount(value).times(100))}%`

/** A part's share of a total in per cent, with one decimal. */
export const getPercent = (part: Amount, total: Amount) =>
  hasValue(total) ? Math.round(readAmount(part).times(1000).div(readAmount(total)).toNumber()) / 10 : 0
