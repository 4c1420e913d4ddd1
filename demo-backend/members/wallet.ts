// A member's cards and packages. Every change of a balance or a count goes through here, and leaves its movement.

import type { LatestUse } from '@/checkout/gifts/giftEntries'
import { subtract, sum } from '../amounts'
import type { CardGift, CardProduct, Grant, MemberCard, MerchantData, PackageProduct } from '../model'
import { Refusal } from '../refusal'
import { addDays, addMonths, NO_EXPIRY_DATE } from '../storeTime'

/** The order that changes something, and who served. */
export interface Occasion {
  PaperNO: string
  MemberID: string
  EmployeeID: string
  StoreID: string
  ChargeDay: string
  CreateDate: string
}

type CardKey = Pick<MemberCard, 'MemberID' | 'CardID' | 'CardIdx'>
type Granted = Omit<Grant, 'PaperNO' | 'MemberID' | 'Used' | 'FirstConsumeDate' | 'BegDate'>

const movementOf = ({ PaperNO, ...occasion }: Occasion) => ({ RelPaperNO: PaperNO, ...occasion })

export const findCard = ({ memberCards }: MerchantData, { MemberID, CardID, CardIdx }: CardKey) =>
  memberCards.find(
    (card) => card.MemberID === MemberID && card.CardID === CardID && String(card.CardIdx) === String(CardIdx),
  )

/** The gifts of a tier, as the product has them. */
export function giftsOf(
  { giftServices, giftGoods }: Pick<CardProduct, 'giftServices' | 'giftGoods'>,
  tier: number,
): Granted[] {
  return [
    ...giftServices.map(({ ProjectID, ...gift }) => ({ ...gift, ContentID: ProjectID, ContentType: 2 as const })),
    ...giftGoods.map(({ GoodsID, ...gift }) => ({ ...gift, ContentID: GoodsID, ContentType: 1 as const })),
  ]
    .filter((gift) => gift.CardIdx === tier)
    .map(({ CardIdx: _, ...gift }) => gift)
}

export function contentsOf({ services, goods }: PackageProduct): Granted[] {
  return [
    ...services.map(({ ProjectID, ...content }) => ({ ...content, ContentID: ProjectID, ContentType: 2 as const })),
    ...goods.map(({ GoodsID, ...content }) => ({ ...content, ContentID: GoodsID, ContentType: 1 as const })),
  ]
}

/** What a card has paid since a sale topped it up, without the payments that went back to it. */
function paymentsSince({ cardMovements }: MerchantData, { PaperNO, MemberID, CardID, CardIdx }: CardGift) {
  const moves = cardMovements.filter(
    (move) => move.MemberID === MemberID && move.CardID === CardID && move.CardIdx === CardIdx,
  )
  const since = moves.slice(moves.findIndex(({ Type, RelPaperNO }) => Type === 1 && RelPaperNO === PaperNO) + 1)
  const paid = (order: string, type: number) =>
    sum(...since.filter(({ Type, RelPaperNO }) => Type === type && RelPaperNO === order).map(({ Amount }) => Amount))
  return since.filter(({ Type, RelPaperNO }) => Type === 2 && paid(RelPaperNO, 2) > paid(RelPaperNO, 4))
}

/**
 * The day on which the validity of a grant begins if it counts from the first use, or an empty text. Every use that still
 * stands counts, of whatever came with the same package or top-up, and every payment from the card since then.
 */
export function firstUseOf(data: MerchantData, grant: Grant | CardGift) {
  const { PaperNO } = grant
  const isOfSame = (other: Grant) => other.PaperNO === PaperNO
  const contents =
    'CardIdx' in grant
      ? data.cardGifts.filter(
          (gift) => isOfSame(gift) && gift.CardID === grant.CardID && gift.CardIdx === grant.CardIdx,
        )
      : data.packageContents.filter(isOfSame)
  const ids = new Set(contents.map(({ ContentID }) => ContentID))
  const uses = data.useMovements.filter((use) => use.PaperNO === PaperNO && !use.Voided && ids.has(use.ContentID))
  const payments = 'CardIdx' in grant ? paymentsSince(data, grant) : []
  return [...uses, ...payments].map(({ ChargeDay }) => ChargeDay).sort()[0] ?? ''
}

/** To be called whenever a member's cards or packages were used, or a use was taken back. */
export function updateValidity(data: MerchantData, MemberID: string) {
  for (const grant of [...data.cardGifts, ...data.packageContents]) {
    if (grant.MemberID === MemberID && grant.FirstConsumeDate) grant.BegDate = firstUseOf(data, grant)
  }
}

/** Opens the card, or adds to the one that the member has. `amount` includes the bonus. */
export function topUpCard(
  data: MerchantData,
  occasion: Occasion,
  product: CardProduct,
  CardIdx: number,
  amount: number,
  gifts = giftsOf(product, CardIdx),
) {
  const { MemberID, PaperNO, CreateDate, ChargeDay } = occasion
  const key = { MemberID, CardID: product.CardID, CardIdx }
  let card = findCard(data, key)
  if (!card) data.memberCards.push((card = { ...key, Amount: 0, CreateDate, LastDay: '' }))
  card.Amount = sum(card.Amount, amount)
  data.cardMovements.push({
    ...movementOf(occasion),
    ...key,
    Type: 1,
    Amount: amount,
    AfterAmount: card.Amount,
    RelContentDesc: product.CardDesc,
  })
  const { FirstConsumeDate } = product
  const begins = { FirstConsumeDate, BegDate: FirstConsumeDate ? '' : ChargeDay }
  data.cardGifts.push(...gifts.map((gift) => ({ ...gift, ...key, PaperNO, Used: 0, ...begins })))
  return card
}

export function payFromCard(data: MerchantData, occasion: Occasion, key: CardKey, amount: number, what: string) {
  const card = findCard(data, key)
  if (!card || card.Amount < amount) throw new Refusal('The balance of this card is too low.')
  card.Amount = subtract(card.Amount, amount)
  card.LastDay = occasion.ChargeDay
  data.cardMovements.push({
    ...movementOf(occasion),
    MemberID: card.MemberID,
    CardID: card.CardID,
    CardIdx: card.CardIdx,
    Type: 2,
    Amount: amount,
    AfterAmount: card.Amount,
    RelContentDesc: what,
  })
  updateValidity(data, card.MemberID)
}

export function grantPackage(
  data: MerchantData,
  occasion: Occasion,
  product: PackageProduct,
  { SalePrice = product.SalePrice, BuyTypeDesc = '', contents = contentsOf(product) } = {},
) {
  const { PaperNO, MemberID, ChargeDay } = occasion
  const { CardID, CardDesc, FirstConsumeDate } = product
  data.memberPackages.push({ ...occasion, CardID, CardDesc, SalePrice, BuyTypeDesc })
  const begins = { FirstConsumeDate, BegDate: FirstConsumeDate ? '' : ChargeDay }
  data.packageContents.push(...contents.map((content) => ({ ...content, PaperNO, MemberID, Used: 0, ...begins })))
}

/** Alternatives share one count, so what was taken of one is gone for all. */
const sharers = (grants: Grant[], { PaperNO, GroupNO, ContentID, ContentType }: Grant) =>
  grants.filter(
    (grant) =>
      grant.PaperNO === PaperNO &&
      grant.GroupNO === GroupNO &&
      (GroupNO !== '' || (grant.ContentID === ContentID && grant.ContentType === ContentType)),
  )

/** The last day on which a grant can be used. */
export function lastDayOf({ BegDate, EndDays, EndDaysType, EndDaysEnabled }: Grant) {
  if (EndDaysEnabled || !BegDate) return NO_EXPIRY_DATE
  if (EndDaysType === 3) return addMonths(BegDate, EndDays)
  if (EndDaysType === 4) return addMonths(BegDate, EndDays * 12)
  return addDays(BegDate, EndDaysType === 2 ? EndDays * 7 : EndDays)
}

/** How often a grant can still be used on that day. */
export function usesLeft(grant: Grant, day: string) {
  if (lastDayOf(grant) < day) return 0
  return grant.NumberEnabled ? Infinity : Math.max(0, grant.Number - grant.Used)
}

export const latestUseOf = ({ useMovements }: MerchantData, MemberID: string): LatestUse => ({
  UseEmployeeID: useMovements.findLast((use) => use.MemberID === MemberID)?.EmployeeID,
})

/** Takes uses from a gift (`cardGifts`) or from a package (`packageContents`). */
export function takeUses(
  data: MerchantData,
  occasion: Occasion,
  from: 'cardGifts' | 'packageContents',
  grant: Grant,
  count: number,
  Extracharge = 0,
) {
  if (usesLeft(grant, occasion.ChargeDay) < count) throw new Refusal('There are not enough uses left.')
  for (const sharer of sharers(data[from], grant)) sharer.Used += count
  const { PaperNO, ContentID } = grant
  data.useMovements.push({ ...movementOf(occasion), PaperNO, ContentID, Number: count, Extracharge, Voided: 0 })
  updateValidity(data, occasion.MemberID)
}
