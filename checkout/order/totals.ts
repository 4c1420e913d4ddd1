import Decimal from 'decimal.js'
import { readAmount, type Amount } from '@/core/values/money'
import { isCode } from '@/core/values/codes'
import type { LinePay, OrderConfirmValue, OrderLine } from './orderValue'

/** Rounds to cents, halves up. This is the only place where an order's money is rounded. */
export const toCents = (value: Amount) => readAmount(value).toDecimalPlaces(2, Decimal.ROUND_HALF_UP)

export const sumOf = (values: Amount[]) => Decimal.sum(0, ...values.map(readAmount))

/** Rounds amounts to cents so that they still add up to what they did. Whole cents stay as they are. */
export function toWholeCents(amounts: Amount[]) {
  let sum = new Decimal(0)
  return amounts.map((amount) => {
    const before = toCents(sum)
    sum = sum.plus(readAmount(amount))
    return toCents(sum).minus(before).toNumber()
  })
}

type Parts = Pick<OrderLine, 'price' | 'qty' | 'extracharge' | 'arrear'>

/** Returns what is due for a line now, without its arrears. It is never negative, even for half-typed fields. */
export function amountOf({ price, qty, extracharge, arrear }: Parts) {
  const amount = readAmount(price).times(readAmount(qty)).plus(readAmount(extracharge)).minus(readAmount(arrear))
  return toCents(Decimal.max(0, amount))
}

/** The card that pays, with the merchant's rules for it. */
export interface CardTerms {
  /** The balance before this order. */
  Amount: Amount
  /** The card's discount applies only while its balance covers this percentage of a line; 0 means always. */
  DebitCardConsumeCalcPercent?: Amount
  /** 1: the card's discount counts for surcharges too. */
  DebitCardConsumeExtrachargeDiscount?: unknown
}

/** Returns what the card charges for a line, and the discount factor that was used. */
function chargeOf(line: OrderLine, balance: Decimal, terms: CardTerms) {
  const share = readAmount(terms.DebitCardConsumeCalcPercent).times(0.01)
  const fullPrice = readAmount(line.price).times(readAmount(line.qty)).plus(readAmount(line.extracharge))
  const isTooLow = share.gt(0) && balance.lt(fullPrice.times(share))
  // A discount of 0 per cent means that none was entered.
  const discount = isCode(line.discountType, 1) && !isTooLow ? readAmount(line.discount).times(0.01) : new Decimal(1)
  const factor = discount.isZero() ? new Decimal(1) : discount
  const withSurcharge = isCode(terms.DebitCardConsumeExtrachargeDiscount, 1)
  // A trial, member or voucher price is not the card's discount, so it stays.
  const isCardPrice = !line.isFirst && !line.isGrade && !line.DMCode
  const amount = amountOf({
    price: isTooLow && isCardPrice && readAmount(line.origPrice).gt(0) ? line.origPrice : line.price,
    qty: line.qty,
    extracharge: readAmount(line.extracharge).times(withSurcharge ? factor : 1),
  })
  return { amount, factor }
}

/**
 * Calculates how each line is paid and what is due. A card pays from the first line on until its balance runs out; the
 * rest is due in money, as is the tip. Splitting that amount among payment methods is left to the caller.
 */
export function calcTotals(value: OrderConfirmValue, card?: CardTerms) {
  let balance = readAmount(card?.Amount)
  let due = toCents(value.TipAmount)
  let consumed = new Decimal(0)
  for (const [key, line] of Object.entries(value.data)) {
    const pay: LinePay = { cash: 0, consume: 0 }
    let cash = amountOf(line)
    if (card) {
      const { amount, factor } = chargeOf(line, balance, card)
      const consume = Decimal.min(amount, balance)
      cash = amount.minus(consume)
      balance = balance.minus(consume)
      consumed = consumed.plus(consume)
      Object.assign(pay, { consume: consume.toNumber(), discount: factor.toNumber() })
    }
    due = due.plus(cash)
    pay.cash = cash.toNumber()
    Object.assign((value.data_pay[key] ??= pay), pay)
  }
  value.pay.amount = due.toNumber()
  value.pay.consume = consumed.toNumber()
  if (card) value.pay.balance = balance.toNumber()
}
