import Decimal from 'decimal.js'
import { sumOf, toCents } from '@/checkout/order/totals'
import { readAmount, type Amount } from '@/core/values/money'
import type { TableLine } from './tableOrders'

type Priced = Pick<TableLine, 'Price' | 'SaleSKUPrice' | 'OrigPrice' | 'SaleSKUPrice_orig' | 'Amount' | 'Number'>

const regularPrice = (line: Priced) => sumOf([line.OrigPrice, line.SaleSKUPrice_orig ?? line.SaleSKUPrice])

/** Returns the price of one piece with its options before any discount, and what is taken off it now. */
export function dishDiscountOf(line: Priced) {
  const current =
    (line.Price ?? '') === ''
      ? readAmount(line.Amount).div(readAmount(line.Number).toNumber() || 1)
      : sumOf([line.Price, line.SaleSKUPrice])
  const base = Decimal.max(current, regularPrice(line))
  return { base: toCents(base).toNumber(), off: toCents(base.minus(current)).toNumber() }
}

/** Returns what a discounted line cost before, or `undefined` if nothing is taken off. */
export function formerAmount(line: Priced) {
  const former = toCents(regularPrice(line).times(readAmount(line.Number)))
  return former.gt(readAmount(line.Amount)) ? former.toNumber() : undefined
}

/** One discount, told in three ways. `rate` is the percentage that is still paid. */
export interface DiscountFigures {
  off: number
  rate: number
  price: number
}

const figures = (base: Decimal, off: Decimal, rate: Amount): DiscountFigures => ({
  off: toCents(off).toNumber(),
  rate: toCents(rate).toNumber(),
  price: base.minus(toCents(off)).toNumber(),
})

export function discountByAmount(amount: Amount, typed: Amount) {
  const base = readAmount(amount)
  const off = Decimal.min(base, readAmount(typed))
  return figures(base, off, off.isZero() ? 100 : base.minus(off).div(base).times(100))
}

/** The price is worked out with the rate rounded to a whole percentage. */
export function discountByRate(amount: Amount, typed: Amount) {
  const base = readAmount(amount)
  const rate = Decimal.min(100, readAmount(typed))
  return figures(base, base.minus(toCents(base.times(toCents(rate.div(100))))), rate)
}
