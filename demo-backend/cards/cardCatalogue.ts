// What a member's stored-value card can be used for.

import type { CardCatalogue, TiersCatalogue } from '@/cards/consumption/cardCatalogue'
import { percent } from '../amounts'
import { isSame } from '../filters'
import { findMember } from '../members/members'
import { latestUseOf, usesLeft } from '../members/wallet'
import type { CardGift, MemberCard, MerchantData } from '../model'
import { ROWS, termsOf } from '../sales/saleCatalogue'
import { answerObject, Refusal, type Parameters } from '../server'
import { today } from '../storeTime'

/** Returns the member's cards of one product, lowest tier first. With `CardIdx`, only the card of that tier. */
export function findCards(data: MerchantData, { MemberID, CardID, CardIdx }: Parameters) {
  const member = findMember(data, MemberID)
  const [first, ...others] = data.memberCards
    .filter((card) => card.MemberID === member.MemberID && isSame(card.CardID, CardID))
    .filter((card) => CardIdx === undefined || isSame(card.CardIdx, CardIdx))
    .sort((one, other) => one.CardIdx - other.CardIdx)
  if (!first) throw new Refusal('This member has no such card.')
  return [first, ...others] as const
}

/** The `Type` of a benefit for one item, for a category and for all items of a kind. */
const BENEFIT_TYPES = { goods: [1, 18, 19], service: [2, 28, 29], times: [3, 38, 39] } as const

interface Item {
  kind: keyof typeof BENEFIT_TYPES
  id: string
  CateNO: string
  SalePrice: number
}

/** Returns a card's terms for an item. Those for the item itself beat those for its category or its whole kind. */
export function termsFor({ cardProducts }: MerchantData, card: MemberCard, { kind, id, CateNO, SalePrice }: Item) {
  const product = cardProducts.find(({ CardID }) => CardID === card.CardID)
  const benefits = product?.benefits.filter(({ CardIdx }) => CardIdx === card.CardIdx) ?? []
  const [ofItem, ofCategory, ofAll] = BENEFIT_TYPES[kind]
  const benefit =
    benefits.find(({ Type, ContentID }) => Type === ofItem && ContentID === id) ??
    benefits.find(({ Type, ContentID }) => Type === ofCategory && ContentID === CateNO) ??
    benefits.find(({ Type }) => Type === ofAll)
  // A discount of 0 means that none was entered.
  const { Discount, DiscountType } = benefit?.Discount ? benefit : { Discount: 100, DiscountType: 1 }
  return { Discount, DiscountType, Price: DiscountType === 2 ? Discount : percent(SalePrice, Discount) }
}

/** Returns the services, products and packages on sale. */
function itemsOf(data: MerchantData) {
  const percentages = new Map(data.packageProducts.map(({ CardID, SaleCommission }) => [CardID, SaleCommission]))
  return {
    services: ROWS.services(data, undefined).map((row) => ({ ...row, kind: 'service' as const, id: row.ProjectID })),
    goods: ROWS.goods(data, undefined).map((row) => ({ ...row, kind: 'goods' as const, id: row.GoodsID })),
    // These tills read a package's `SaleCommission` as the percentage itself.
    packages: ROWS.packages(data).map((row) => ({
      ...row,
      kind: 'times' as const,
      id: row.CardID,
      SaleCommission: percentages.get(row.CardID),
    })),
  }
}

/** Returns the gifts of these cards that can still be taken on that day. `Number` is what is left of them. */
function giftsOf(data: MerchantData, cards: readonly MemberCard[], day: string) {
  const isOfCards = (gift: CardGift) =>
    cards.some((card) => (['MemberID', 'CardID', 'CardIdx'] as const).every((field) => card[field] === gift[field]))
  const open = data.cardGifts
    .filter((gift) => isOfCards(gift) && usesLeft(gift, day))
    .map((gift) => ({ ...gift, Number: gift.NumberEnabled ? gift.Number : usesLeft(gift, day) }))

  const services = open
    .filter(({ ContentType }) => ContentType === 2)
    .map((gift) => {
      const service = data.services.find(({ ProjectID }) => ProjectID === gift.ContentID)
      const { LEWorkCommission: worth = 0, LEWorkCommissionType: type = 3 } = gift
      const earned = type % 2 ? worth : percent(worth, service?.WorkCommission)
      return {
        ...gift,
        ProjectDesc: service?.ProjectDesc ?? '',
        WorkCommission: earned,
        OrigWorkCommission: earned,
        WorkCommissionType: type,
        OrigExtWorkCommission: gift.ExtWorkCommission,
      }
    })
  const goods = open
    .filter(({ ContentType }) => ContentType === 1)
    .map((gift) => ({ ...gift, GoodsDesc: data.goods.find(({ GoodsID }) => GoodsID === gift.ContentID)?.GoodsDesc }))
  return { services, goods }
}

answerObject<CardCatalogue>('App_V2DebitCardSelect', 'staff', (parameters, data, { employee, store }) => {
  const [card] = findCards(data, { ...parameters, CardIdx: parameters.CardIdx ?? '' })
  const { services, goods, packages } = itemsOf(data)
  const gifts = giftsOf(data, [card], today(store))
  // `OrigPrice` is charged when the balance is too low, so it must be the current price and never a former one.
  const reduced = <Row extends Item>(row: Row) => ({
    ...row,
    RowID: `${row.kind}_${row.id}`,
    OrigPrice: row.SalePrice,
    ...termsFor(data, card, row),
  })
  return {
    ...termsOf(data, employee),
    ...latestUseOf(data, card.MemberID),
    Amount: card.Amount,
    $2: services.map(reduced),
    $3: goods.map(reduced),
    $4: packages.map(reduced),
    $5: gifts.services,
    $6: gifts.goods,
    $7: data.pets.filter(({ MemberID }) => MemberID === card.MemberID),
  }
})

answerObject<TiersCatalogue>('App_V2DebitCardSelect_v2', 'staff', ({ MemberID, CardID }, data, { employee, store }) => {
  const cards = findCards(data, { MemberID, CardID })
  const { services, goods, packages } = itemsOf(data)
  const gifts = giftsOf(data, cards, today(store))
  // The app applies each card's terms itself, so these prices are not reduced.
  const forEachCard = <Row extends Item>(rows: Row[]) =>
    cards.flatMap((card) =>
      rows.map((row) => ({
        ...row,
        ...termsFor(data, card, row),
        RowID: `${row.kind}_${card.CardIdx}_${row.id}`,
        CardIdx: card.CardIdx,
        Price: row.SalePrice,
        OrigPrice: row.SalePrice,
      })),
    )
  return {
    OrderExtrachargeMemo: termsOf(data, employee).OrderExtrachargeMemo,
    ...latestUseOf(data, cards[0].MemberID),
    $1: cards.map(({ CardIdx, Amount }) => ({ CardIdx, Amount, WorkCommissionDiscount: 1 })),
    $3: forEachCard(services),
    $4: forEachCard(goods),
    $5: forEachCard(packages),
    $6: gifts.services,
    $7: gifts.goods,
  }
})
