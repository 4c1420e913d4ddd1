import Decimal from 'decimal.js'

type Amount = Decimal.Value | null | undefined

const read = (value: Amount) => new Decimal(value || 0)

/** An exact result, as a number of whole cents; halves go away from zero. */
export const cents = (value: Amount) => read(value).toDecimalPlaces(2).toNumber()

export const sum = (...values: Amount[]) => cents(Decimal.sum(0, ...values.map(read)))

export const subtract = (from: Amount, ...values: Amount[]) =>
  cents(read(from).minus(Decimal.sum(0, ...values.map(read))))

export const multiply = (...factors: Amount[]) =>
  cents(factors.reduce((product: Decimal, factor) => product.times(read(factor)), new Decimal(1)))

/** So many per cent of an amount. */
export const percent = (value: Amount, rate: Amount) => cents(read(value).times(read(rate)).div(100))
