import type { GiftItem, LatestUse } from '@/checkout/gifts/giftEntries'
import type { ListedItem, SaleTerms } from '@/checkout/items/saleItems'
import type { PayingTier, Pet } from '@/checkout/order/orderValue'
import type { CardTerms } from '@/checkout/order/totals'
import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'
import type { Amount } from '@/core/values/money'

/** The types of the lines that a card's balance pays for, and of those that it gives away. */
export type PaidKind = 'service' | 'goods' | 'debitcard_consume_times'
export type GiftKind = 'give_service' | 'give_goods'

/** One of a member's cards: a product and a tier. */
export interface CardKey {
  MemberID?: Code | null
  CardID?: Code
  CardIdx?: Code
}

/** A service, product or package on a card's terms. The record also carries its commission rates. */
export interface CardItem extends ListedItem {
  CateUpNO?: Code
  /** For one card, the price with its discount already taken off. For all cards of a product, the list price. */
  Price: Amount
  OrigPrice: Amount
  FirstPrice: Amount
  /** With type 1, the percentage of the price that is charged. With type 2, a fixed price. */
  Discount?: Amount
  DiscountType?: Code
}

/** One card with its balance, and all that it can be used for. */
export interface CardCatalogue extends SaleTerms, CardTerms, LatestUse {
  ConsumeSignature?: Code
  SysVersion?: string
  /** Services, products and packages. */
  $2: CardItem[]
  $3: CardItem[]
  $4: CardItem[]
  /** Complimentary services and products. */
  $5: GiftItem[] | null
  $6: GiftItem[] | null
  $7: Pet[] | null
}

export const loadCardCatalogue = ({ CardID, MemberID, CardIdx }: CardKey) =>
  $frame.getDataObjectData<CardCatalogue>('App_V2DebitCardSelect', { CardID, MemberID, CardIdx })

/** An item on the terms of one tier. Its `RowID` is the kind, the tier and the item's id, joined by `_`. */
export interface TierItem extends CardItem {
  CardIdx: Code
}

/** All of a member's cards of one product. */
export interface TiersCatalogue extends Pick<SaleTerms, 'OrderExtrachargeMemo'>, LatestUse {
  /** The cards, in the order in which they pay. */
  $1: PayingTier[]
  /** Services, products and packages, each once for every card. */
  $3: TierItem[]
  $4: TierItem[]
  $5: TierItem[]
  /** Complimentary services and products. */
  $6: GiftItem[] | null
  $7: GiftItem[] | null
}

export const loadTiersCatalogue = ({ CardID, MemberID }: CardKey) =>
  $frame.getDataObjectData<TiersCatalogue>('App_V2DebitCardSelect_v2', { CardID, MemberID })
