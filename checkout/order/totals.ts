import Decimal from 'decimal.js'
import { readAmount, type Amount } from '@/core/values/money'
import { isCode, type LinePay, type OrderConfirmValue, type OrderLine } from './orderValue'

/** Rounded to cents, halves up: the one place where the money of an order is cut. */
export const toCents = (value: Amount) => readAmount(value).toDecimalPlaces(2, Decimal.ROUND_HALF_UP)

export const sumOf = (values: Amount[]) => Decimal.sum(0, ...values.map(readAmount))

type Parts = Pick<OrderLine, 'price' | 'qty' | 'extracharge' | 'arrear'>

/** What a line costs now, without what stays owing; never below 0, also while its fields are being typed. */
export function amountOf({ price, qty, extracharge, arrear }: Parts) {
  const amount = readAmount(price).times(readAmount(qty)).plus(readAmount(extracharge)).minus(readAmount(arrear))
  return toCents(Decimal.max(0, amount))
}

/** The card that pays, with the merchant's rules for it. */
export interface CardTerms {
  /** The balance before this order. */
  Amount: Amount
  /** The card's prices hold while the balance covers this per cent of a line; 0: always. */
  DebitCardConsumeCalcPercent?: Amount
  /** 1: the card's discount counts for surcharges too. */
  DebitCardConsumeExtrachargeDiscount?: unknown
}

/** What the card charges for a line, and by which factor. */
function chargeOf(line: OrderLine, balance: Decimal, terms: CardTerms) {
  const share = readAmount(terms.DebitCardConsumeCalcPercent).times(0.01)
  const fullPrice = readAmount(line.price).times(readAmount(line.qty)).plus(readAmount(line.extracharge))
  const isTooLow = share.gt(0) && balance.lt(fullPrice.times(share))
  // A discount of 0 per cent is one that nobody entered.
  const discount = isCode(line.discountType, 1) && !isTooLow ? readAmount(line.discount).times(0.01) : new Decimal(1)
  const factor = discount.isZero() ? new Decimal(1) : discount
  const withSurcharge = isCode(terms.DebitCardConsumeExtrachargeDiscount, 1)
  const amount = amountOf({
    price: isTooLow && readAmount(line.origPrice).gt(0) ? line.origPrice : line.price,
    qty: line.qty,
    extracharge: readAmount(line.extracharge).times(withSurcharge ? factor : 1),
  })
  return { amount, factor }
}

/**
 * Works out how each line is paid, and what is due: all in money, or from the card as far as its balance goes, from the
 * first line on. The tip is always part of what is due. How that is split is another matter.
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
