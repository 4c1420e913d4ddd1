import Decimal from 'decimal.js'
import { readAmount, type Amount } from '@/core/values/money'

/** Exact to ten decimals, and cut down there: the shares never add up to more than the total. */
export const preciseShare = (total: Amount, count: number) =>
  readAmount(total).div(count).toDecimalPlaces(10, Decimal.ROUND_FLOOR)

export const exceedsTotal = (total: Amount, shares: Amount[]) =>
  Decimal.sum(0, ...shares.map(readAmount)).greaterThan(readAmount(total))
