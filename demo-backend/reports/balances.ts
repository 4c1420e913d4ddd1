// What the members of a store held at the end of a range. Its first day does not matter.

import { groupsOf } from '@/core/values/records'
import type { CardBalances, PackageBalances } from '@/reports/balances/balances'
import { subtract, sum } from '../amounts'
import { passes } from '../filters'
import type { Scope } from '../ledger/figures'
import { lastDayOf } from '../members/wallet'
import type { CardMovement, Grant, MemberCard, MerchantData } from '../model'
import { answerObject } from '../server'
import { wordsOf } from '../words'
import { pageOf, scopeOf, totalOf, written } from './grouping'

/**
 * Members are picked by their own StoreID, so movements made in other stores still count for their
 * cards.
 */
const membersOf = ({ members }: MerchantData, { StoreID }: Scope) =>
  new Set(members.filter((member) => passes(member.StoreID, StoreID)).map(({ MemberID }) => MemberID))

/**
 * Cards and movements must build the same key, or a movement would miss its card. CardIdx keeps
 * two tiers of one CardID apart.
 */
const cardKey = ({ MemberID, CardID, CardIdx }: MemberCard | CardMovement) => [MemberID, CardID, CardIdx].join()

/** A top-up and a voided redemption add to a balance. */
const changeOf = ({ Type, Amount }: CardMovement) => (Type === 1 || Type === 4 ? Amount : -Amount)

// Works backwards from the present balance by taking off whatever changed after EndDate. A card
// with 300 now, topped up by 200 and charged 50 since, has a later change of 150 and so held 150
// that day.
answerObject<CardBalances>('APP_ReportDebitCardBalance', 'staff', (parameters, data, caller) => {
  const scope = scopeOf(parameters, caller)
  const members = membersOf(data, scope)
  const since = new Map<string, number>()
  // The comparison is strict, so movements on EndDate itself stay in the balance.
  for (const movement of data.cardMovements.filter(({ ChargeDay }) => ChargeDay > scope.EndDate)) {
    since.set(cardKey(movement), sum(since.get(cardKey(movement)), changeOf(movement)))
  }
  // The last filter sees the balance worked out for EndDate, so a card that is empty today but had
  // money then is counted.
  const cards = data.memberCards
    .filter(({ MemberID }) => members.has(MemberID))
    .map((card) => ({
      ...card,
      Amount: subtract(card.Amount, since.get(cardKey(card))),
      product: data.cardProducts.find(({ CardID }) => CardID === card.CardID),
    }))
    .filter(({ Amount }) => Amount)
  const balanceOf = (group: typeof cards) => ({
    Qtys: group.length,
    Amount: written(totalOf(group, ({ Amount }) => Amount)),
  })

  // Cards without a product share the key '' and get the fallback name, as does a CateNO that has
  // no category.
  const $1 = groupsOf(cards, ({ product }) => product?.CateNO ?? '').map((group) => ({
    CateDesc:
      data.categories.find(({ CateNO }) => CateNO === group[0].product?.CateNO)?.CateDesc ??
      wordsOf(data)('未分类', 'Uncategorized'),
    ...balanceOf(group),
  }))
  // Amount is already formatted here, hence the Number() calls in the sort.
  const tiers = groupsOf(cards, ({ CardID, CardIdx }) => `${CardID} ${CardIdx}`)
    .map((group) => {
      const [{ product, CardIdx }] = group
      const price = product?.tiers.find((tier) => tier.CardIdx === CardIdx)?.CardSalePrice
      return {
        CardDesc: product?.CardDesc ?? '',
        SalePrice: price === undefined ? '' : written(price),
        ...balanceOf(group),
      }
    })
    .sort((a, b) => Number(b.Amount) - Number(a.Amount))
  const { Qtys, Amount } = balanceOf(cards)
  return { TotalBalance: Amount, Qtys, RowsCount: tiers.length, $1, $2: pageOf(parameters, tiers) }
})

/** The uses that were left of a package at the end of a day. Alternatives share one count. */
function usesLeftAfter(data: MerchantData, PaperNO: string, day: string) {
  const contents = data.packageContents.filter((grant) => grant.PaperNO === PaperNO && lastDayOf(grant) >= day)
  const later = data.useMovements.filter((use) => use.PaperNO === PaperNO && use.ChargeDay > day && !use.Voided)
  const countKey = ({ GroupNO, ContentType, ContentID }: Grant) => GroupNO || `${ContentType} ${ContentID}`
  // Only the first sharer is read, as each holds the same count. With Number 10, Used 7 and 2 uses
  // after the day, 10 - 7 + 2 leaves 5.
  const counts = groupsOf(contents, countKey).map((sharers) => {
    const usedLater = later.filter((use) => sharers.some(({ ContentID }) => ContentID === use.ContentID))
    return sum(sharers[0].Number, -sharers[0].Used, ...usedLater.map((use) => use.Number))
  })
  // One content with NumberEnabled set makes the whole package unlimited, whatever the other
  // counts are.
  return contents.some(({ NumberEnabled }) => NumberEnabled) ? Infinity : sum(...counts)
}

answerObject<PackageBalances>('APP_ReportTimesBalance', 'staff', (parameters, data, caller) => {
  const scope = scopeOf(parameters, caller)
  const members = membersOf(data, scope)
  const held = data.memberPackages
    .filter(({ MemberID, ChargeDay }) => members.has(MemberID) && ChargeDay <= scope.EndDate)
    .map((item) => ({ ...item, left: usesLeftAfter(data, item.PaperNO, scope.EndDate) }))
    .filter(({ left }) => left > 0)
  // Unlimited packages get a row apart from limited ones of the same CardID, because one Infinity
  // would swallow the total.
  const rows = groupsOf(held, ({ CardID, left }) => `${CardID} ${left === Infinity}`).map((group) => {
    const isLimited = group[0].left !== Infinity
    const SurplusNumber = isLimited ? totalOf(group, ({ left }) => left) : '∞'
    return { CardDesc: group[0].CardDesc, IsLimitTimes: Number(isLimited), SurplusNumber }
  })
  // RowsCount is taken before paging.
  return { RowsCount: rows.length, $4: pageOf(parameters, rows) }
})
