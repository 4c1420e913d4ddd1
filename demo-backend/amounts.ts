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

/** What one piece costs on average. It isn't rounded: times the quantity, it gives the same total again. */
export function averagePrice(lots: { Qty: number; Price: number }[]) {
  const quantity = sum(...lots.map(({ Qty }) => Qty))
  if (!quantity) return lots[0]?.Price ?? 0
  return Decimal.sum(...lots.map(({ Qty, Price }) => Decimal.mul(Qty, Price)))
    .div(quantity)
    .toNumber()
}

/** So many per cent of an amount. */
export const percent = (value: Amount, rate: Amount) => cents(read(value).times(read(rate)).div(100))
