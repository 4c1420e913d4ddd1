import { subtract, sum } from '../amounts'
import { findCard } from '../members/wallet'
import { LINE, type CardMovement, type MerchantData, type Order, type RefundLine } from '../model'
import { Refusal } from '../refusal'
import type { Caller } from '../server'
import { storeTime } from '../storeTime'
import { returnToStock } from './stock'
import { returnUses } from './uses'

/** Who undoes something, and when. */
export interface Undo {
  EmployeeID: string
  CreateDate: string
}

export const undoBy = ({ employee, store }: Caller): Undo => ({
  EmployeeID: employee.EmployeeID,
  CreateDate: storeTime(store),
})

const movementsOf = (data: MerchantData, { PaperNO }: Order, Type: CardMovement['Type']) =>
  data.cardMovements.filter((movement) => movement.RelPaperNO === PaperNO && movement.Type === Type)

/** Adds the movement that takes another one back, wholly or in part. */
function counter(data: MerchantData, movement: CardMovement, Type: 3 | 4, Amount: number, undo: Undo) {
  const card = findCard(data, movement)
  if (!card) return
  card.Amount = Type === 3 ? subtract(card.Amount, Amount) : sum(card.Amount, Amount)
  data.cardMovements.push({ ...movement, ...undo, Type, Amount, AfterAmount: card.Amount })
}

/** Money goes back to the cards that had paid for the order. */
export function returnToCards(data: MerchantData, order: Order, amount: number, undo: Undo) {
  let left = amount
  const cards = new Map(movementsOf(data, order, 2).map((paid) => [`${paid.CardID} ${paid.CardIdx}`, paid]))
  for (const paid of cards.values()) {
    const ofCard = (Type: 2 | 4) =>
      movementsOf(data, order, Type)
        .filter(({ CardID, CardIdx }) => CardID === paid.CardID && CardIdx === paid.CardIdx)
        .map(({ Amount }) => Amount)
    const part = Math.min(left, subtract(sum(...ofCard(2)), ...ofCard(4)))
    if (part > 0) counter(data, paid, 4, part, undo)
    left = subtract(left, part)
  }
}

/** Takes back the cards and packages that an order had granted; refused once any of it is used. */
export function revokeGrants(data: MerchantData, order: Order, undo: Undo) {
  const { PaperNO, lines } = order
  const packages = lines
    .filter(({ Type }) => Type === LINE.package || Type === LINE.cardPackage)
    .map(({ CardPaperNO }) => CardPaperNO)
  const isGift = (gift: { PaperNO: string }) => gift.PaperNO === PaperNO
  const isSold = (item: { PaperNO: string }) => packages.includes(item.PaperNO)
  const topUps = movementsOf(data, order, 1)

  const used = [...data.cardGifts.filter(isGift), ...data.packageContents.filter(isSold)].some(({ Used }) => Used)
  if (used || topUps.some((topUp) => (findCard(data, topUp)?.Amount ?? 0) < topUp.Amount)) {
    throw new Refusal('What was bought in this order has been used already.')
  }
  for (const topUp of topUps) counter(data, topUp, 3, topUp.Amount, undo)
  data.cardGifts = data.cardGifts.filter((gift) => !isGift(gift))
  data.packageContents = data.packageContents.filter((content) => !isSold(content))
  data.memberPackages = data.memberPackages.filter((item) => !isSold(item))
}

/** Undoes an order's uses, goods and follow-ups. With `left`, only those pieces go back to stock, not earlier returns. */
export function returnGoods(data: MerchantData, order: Order, undo: Undo, left?: RefundLine[]) {
  for (const line of order.lines) {
    returnUses(data, order, line, Infinity)
    const Qty = left ? (left.find(({ OrderIdx }) => OrderIdx === line.Idx)?.Qty ?? 0) : line.Number
    if (Qty) returnToStock(data, order.PaperNO, undo, { OrderIdx: line.Idx, share: Qty / line.Number })
  }
  data.followUps = data.followUps.filter(({ PaperNO, FinishDate }) => PaperNO !== order.PaperNO || FinishDate)
}
