import Decimal from 'decimal.js'
import type { CardDraw, CardSpread, OrderConfirmValue, OrderLine, PayingTier } from '@/checkout/order/orderValue'
import { amountOf, sumOf, toCents } from '@/checkout/order/totals'
import { isCode } from '@/core/values/codes'
import { readAmount } from '@/core/values/money'
import type { PaidKind, TierItem, TiersCatalogue } from './cardCatalogue'

type TierTerms = Pick<TierItem, 'RowID' | 'CardIdx' | 'Discount' | 'DiscountType'>

/** Returns the item's id in a `RowID` or line key such as `service_2_77`. */
export const tierItemID = (key: string) => key.split('_').slice(2).join('_')

/** Returns the items to pick from. Every card has a row for each item, so the rows of one card are enough. */
export function listedItems({ $3, $4, $5 }: TiersCatalogue): Record<PaidKind, TierItem[]> {
  const listingCard = ($3[0] ?? $4[0] ?? $5[0])?.CardIdx
  const listed = (rows: TierItem[]) => rows.filter(({ CardIdx }) => isCode(CardIdx, listingCard))
  return { service: listed($3), goods: listed($4), debitcard_consume_times: listed($5) }
}

/**
 * Lets the cards pay a line one after the other, each on its own terms, and takes the money off their balances. What
 * they don't cover is due without a percentage off. Cards pay whole cents.
 */
export function consumeBalance(cards: PayingTier[], line: OrderLine, contentID: string, rows: TierTerms[]): CardSpread {
  const consumeList: CardDraw[] = []
  let whole = amountOf(line)
  let uncovered = whole

  for (const card of cards) {
    const terms = rows.find(({ RowID, CardIdx }) => tierItemID(RowID) === contentID && isCode(CardIdx, card.CardIdx))
    const discount = readAmount(terms?.Discount)
    // A discount of 0 means that none was entered.
    const type = discount.gt(0) ? terms?.DiscountType : undefined
    if (isCode(type, 2)) {
      const fixed = amountOf({ ...line, price: discount })
      uncovered = whole.isZero() ? fixed : fixed.times(uncovered).div(whole)
      whole = fixed
    }
    const factor = isCode(type, 1) && !line.isFirst ? discount.div(100) : new Decimal(1)

    const balance = readAmount(card.Amount)
    const charge = toCents(uncovered.times(factor))
    const isEnough = balance.gte(charge)
    const paid = isEnough ? charge : balance
    const covered = isEnough ? uncovered : balance.div(factor)
    const draw: CardDraw = {
      cardIdx: card.CardIdx,
      contentID,
      consumePrice: covered.toNumber(),
      consumeDiscount: paid.toNumber(),
      discount: factor.toNumber(),
      workCommissionDiscount: card.WorkCommissionDiscount,
    }
    consumeList.push(draw)
    card.consume = [...(card.consume ?? []), draw]
    card.Amount = balance.minus(paid).toNumber()
    uncovered = uncovered.minus(covered)
    if (isEnough) break
  }

  const consume = sumOf(consumeList.map(({ consumeDiscount }) => consumeDiscount))
  return { consume: consume.toNumber(), cash: toCents(uncovered).toNumber(), consumeList }
}

/** Calculates how each line is paid, starting from the full balances. Earlier lines draw first, and gifts never do. */
export function spreadOverCards(order: OrderConfirmValue, { $1, $3, $4, $5 }: TiersCatalogue) {
  const cards = $1.map((card) => ({ ...card }))
  const termsByType: Partial<Record<OrderLine['type'], TierTerms[]>> = {
    service: $3,
    goods: $4,
    debitcard_consume_times: $5,
  }
  const pays = Object.entries(order.data).map(([key, line]) => {
    const rows = termsByType[line.type]
    const spread = rows && consumeBalance(cards, line, tierItemID(key), rows)
    return (order.data_pay[key] = { cash: spread?.cash ?? 0, consume: spread?.consume ?? 0, consumeBalance: spread })
  })
  order.pay.debitcard = cards
  order.pay.consume = sumOf(pays.map(({ consume }) => consume)).toNumber()
  order.pay.amount = sumOf(pays.map(({ cash }) => cash)).toNumber()
}
