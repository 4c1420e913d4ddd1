/*
 * Lets order lines draw on gifts and package contents that a member was granted earlier, and gives
 * the uses back. `checkUses` should see all lines of an order before `useGrant` takes from them
 * one by one, since only the check refuses. `returnUses` works from the use movement of the order,
 * so it can give back only what is still recorded there.
 */
import { subtract, sum } from '../amounts'
import { takeUses, updateValidity, usesLeft, type Occasion } from '../members/wallet'
import { LINE, type LineType, type MerchantData, type Order, type OrderLine } from '../model'
import { Refusal } from '../refusal'

const SOURCE: Partial<Record<LineType, 'cardGifts' | 'packageContents'>> = {
  [LINE.giftService]: 'cardGifts',
  [LINE.giftGoods]: 'cardGifts',
  [LINE.packageService]: 'packageContents',
  [LINE.packageGoods]: 'packageContents',
}

type Use = Pick<OrderLine, 'Type' | 'CardPaperNO' | 'GroupNO' | 'RelContentID'>

/** The gift or package content that a line uses up. */
export function grantOf(data: MerchantData, { Type, CardPaperNO, GroupNO, RelContentID }: Use, MemberID: string) {
  const from = SOURCE[Type]
  if (!from) return undefined
  return data[from].find(
    (grant) =>
      grant.PaperNO === CardPaperNO &&
      grant.GroupNO === GroupNO &&
      grant.ContentID === RelContentID &&
      grant.MemberID === MemberID,
  )
}

/** Refuses what is not granted, or not often enough; several lines may draw on one count. */
export function checkUses(data: MerchantData, lines: OrderLine[], { MemberID, ChargeDay }: Occasion) {
  const taken = new Map<string, number>()
  for (const line of lines) {
    if (!SOURCE[line.Type]) continue
    const grant = grantOf(data, line, MemberID)
    if (!grant) throw new Refusal(`${line.RelContentName} is not part of this card.`)
    // Contents with a group number share one count, others count for themselves. Two lines of 2
    // pieces on a count with 3 left add up to 4, so the second is refused although each would fit
    // alone.
    const count = [grant.PaperNO, grant.GroupNO || grant.ContentID].join()
    taken.set(count, sum(taken.get(count), line.Number))
    if (taken.get(count)! > usesLeft(grant, ChargeDay)) {
      throw new Refusal(`${line.RelContentName}: there are not enough uses left.`)
    }
  }
}

export function useGrant(data: MerchantData, line: OrderLine, occasion: Occasion) {
  const from = SOURCE[line.Type]
  const grant = grantOf(data, line, occasion.MemberID)
  // A line whose grant is missing is passed over silently here.
  if (from && grant) takeUses(data, occasion, from, grant, line.Number, line.Extracharge)
}

/** Gives uses back, at most those that the line had taken; the movement keeps what was really used. */
export function returnUses(data: MerchantData, { PaperNO, MemberID }: Order, line: OrderLine, count: number) {
  const from = SOURCE[line.Type]
  const grant = grantOf(data, line, MemberID)
  const movement = data.useMovements.find(
    (item) =>
      item.RelPaperNO === PaperNO &&
      item.PaperNO === line.CardPaperNO &&
      item.ContentID === line.RelContentID &&
      !item.Voided,
  )
  if (!from || !grant || !movement) return
  // A count of Infinity returns whatever the movement still holds.
  const returned = Math.min(count, movement.Number)
  const shares = (other: typeof grant) =>
    other === grant || (other.PaperNO === grant.PaperNO && !!grant.GroupNO && other.GroupNO === grant.GroupNO)
  // Everything in the same group of the same paper is lowered together, because it shares one
  // count.
  for (const sharer of data[from].filter(shares)) sharer.Used = subtract(sharer.Used, returned)
  // A movement of 3 with 2 returned stays open with 1. Once the rest is returned it is voided, and
  // a further call finds no movement and changes nothing.
  if (returned === movement.Number) movement.Voided = 1
  else movement.Number = subtract(movement.Number, returned)
  updateValidity(data, MemberID)
}
