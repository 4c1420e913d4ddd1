import { subtract, sum } from '../amounts'
import { findCard, updateValidity } from '../members/wallet'
import { LINE, type CardMovement, type Granted, type MerchantData, type Order, type RefundLine } from '../model'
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

/** What an order put on cards (1) or took from them (2), one for each card, as far as it was not voided yet. */
function openMovements(data: MerchantData, order: Order, Type: 1 | 2): CardMovement[] {
  const keyOf = ({ CardID, CardIdx }: CardMovement) => `${CardID} ${CardIdx}`
  const cards = new Map(movementsOf(data, order, Type).map((movement) => [keyOf(movement), movement]))
  const amounts = (movement: CardMovement, type: CardMovement['Type']) =>
    movementsOf(data, order, type)
      .filter((other) => keyOf(other) === keyOf(movement))
      .map(({ Amount }) => Amount)
  return Array.from(cards.values(), (movement) => ({
    ...movement,
    Amount: subtract(sum(...amounts(movement, Type)), ...amounts(movement, Type === 1 ? 3 : 4)),
  }))
}

/** Adds the movement that takes another one back, wholly or in part, or that puts a voided top-up on the card again. */
function counter(data: MerchantData, movement: CardMovement, Type: 1 | 3 | 4, Amount: number, undo: Undo) {
  const card = findCard(data, movement)
  if (!card) return
  card.Amount = Type === 3 ? subtract(card.Amount, Amount) : sum(card.Amount, Amount)
  data.cardMovements.push({ ...movement, ...undo, Type, Amount, AfterAmount: card.Amount })
}

/** Money goes back to the cards that had paid for the order. */
export function returnToCards(data: MerchantData, order: Order, amount: number, undo: Undo) {
  let left = amount
  for (const paid of openMovements(data, order, 2)) {
    const part = Math.min(left, paid.Amount)
    if (part > 0) counter(data, paid, 4, part, undo)
    left = subtract(left, part)
  }
  updateValidity(data, order.MemberID)
}

/** Takes back the cards and packages that an order had granted; refused once any of it is used. */
export function revokeGrants(data: MerchantData, order: Order, undo: Undo): Granted {
  const { PaperNO, lines } = order
  const packages = lines
    .filter(({ Type }) => Type === LINE.package || Type === LINE.cardPackage)
    .map(({ CardPaperNO }) => CardPaperNO)
  const isGift = (gift: { PaperNO: string }) => gift.PaperNO === PaperNO
  const isSold = (item: { PaperNO: string }) => packages.includes(item.PaperNO)
  const granted = {
    topUps: openMovements(data, order, 1),
    cardGifts: data.cardGifts.filter(isGift),
    memberPackages: data.memberPackages.filter(isSold),
    packageContents: data.packageContents.filter(isSold),
  }

  const isUsed = [...granted.cardGifts, ...granted.packageContents].some(({ Used }) => Used)
  if (isUsed || granted.topUps.some((topUp) => (findCard(data, topUp)?.Amount ?? 0) < topUp.Amount)) {
    throw new Refusal('What was bought in this order has been used already.')
  }
  for (const topUp of granted.topUps) counter(data, topUp, 3, topUp.Amount, undo)
  data.cardGifts = data.cardGifts.filter((gift) => !isGift(gift))
  data.packageContents = data.packageContents.filter((content) => !isSold(content))
  data.memberPackages = data.memberPackages.filter((item) => !isSold(item))
  return granted
}

export function restoreGrants(data: MerchantData, granted: Granted, undo: Undo) {
  for (const topUp of granted.topUps) counter(data, topUp, 1, topUp.Amount, undo)
  data.cardGifts.push(...granted.cardGifts)
  data.memberPackages.push(...granted.memberPackages)
  data.packageContents.push(...granted.packageContents)
  // The card's other money may have been used in the meantime.
  if (granted.topUps[0]) updateValidity(data, granted.topUps[0].MemberID)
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
