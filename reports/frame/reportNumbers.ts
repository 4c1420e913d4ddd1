import Decimal from 'decimal.js'
import { readAmount, toNumber, type Amount } from '@/core/values/money'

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

/** A count with at most two decimals and no trailing zeros. */
export const getNumberText = (value: Amount) => twoDecimals(readAmount(value)).plus(0).toFixed()

/** The average that the backend sent, or else amount by count. */
export const averageOf = (amount: Amount, count: Amount, sent?: Amount) =>
  toNumber(sent) || (toNumber(count) > 0 ? twoDecimals(readAmount(amount).div(readAmount(count))).toNumber() : 0)

/** The total that the backend sent, even if it is 0. Only when it is missing are the loaded rows added up. */
export const totalOr = (sent: Amount, loaded: Amount[]) =>
  (sent ?? '') === '' ? Decimal.sum(0, ...loaded.map(readAmount)).toNumber() : toNumber(sent)
