import Decimal from 'decimal.js'
import { cents, multiply, subtract, sum } from '../amounts'

/** Splits an amount by weight so that the parts add up to it to the cent. */
export function spread(amount: number, weights: number[]) {
  let leftAmount = cents(amount)
  let leftWeight = sum(...weights)
  return weights.map((weight) => {
    const part = leftWeight === 0 ? 0 : multiply(leftAmount, new Decimal(weight).div(leftWeight))
    leftAmount = subtract(leftAmount, part)
    leftWeight = subtract(leftWeight, weight)
    return part
  })
}
