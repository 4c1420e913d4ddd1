/*
 * Answers the reports on stored-value cards, packages and gifts: what their sales brought in, what
 * cards paid towards orders, and what was used up. Each subject has a summary and a list for one
 * CardID, and both draw on the same helper (salesIn, paymentsIn or usesIn), so a change to a
 * helper's filter moves both together. answerSales and answerUses register such a pair when they
 * are called, with the line types that set the pairs apart. Summaries take their totals from all
 * matching entries and cut only the rows to a page.
 */
import { groupsOf } from '@/core/values/records'
import type { CardPayments, CardRecord, CardSales, CardUses } from '@/reports/cards/cardReports'
import { subtract, sum } from '../amounts'
import { isSame } from '../filters'
import { countedLines, netQtyOf, type CountedLine, type Scope } from '../ledger/figures'
import { GOODS_LINES } from '../ledger/sales'
import { spread } from '../ledger/shares'
import { LINE, type CardMovement, type MerchantData } from '../model'
import { answerObject, answerQuery } from '../server'
import { averageOf, pageOf, scopeOf, soldLines, totalOf } from './grouping'
import { cashOf, itemName, latestFirst, numbered, orderHead, ordersOf, piecesOf, staffOf } from './orderRows'

/**
 * Stored-value cards are searched before packages. The result is undefined for an id in neither
 * list, which answerSales covers with the name kept on the line.
 */
const cardName = ({ cardProducts, packageProducts }: MerchantData, id: string) =>
  [...cardProducts, ...packageProducts].find(({ CardID }) => CardID === id)?.CardDesc

/** A card's takings are the money that came in for it. What a balance paid for a package came in at its top-up. */
function answerSales(summary: string, list: string, types: number[]) {
  // A line stays if it has either cash or pieces. Money that comes in without a piece is therefore
  // still part of the takings.
  const salesIn = (data: MerchantData, scope: Scope) =>
    latestFirst(countedLines(data, scope)).filter(
      (item) => types.includes(item.line.Type) && (item.CashAmount || piecesOf([item])),
    )

  answerObject<CardSales>(summary, 'staff', (parameters, data, caller) => {
    const sales = salesIn(data, scopeOf(parameters, caller))
    // Grouping by RelContentID alone puts all tiers of a card into one row, so AvgPrice runs
    // across tiers.
    const rows = groupsOf(sales, ({ line }) => line.RelContentID)
      .map((lines) => {
        const { RelContentID: CardID, RelContentName } = lines[0].line
        const [Qtys, SumPrice] = [piecesOf(lines), cashOf(lines)]
        const CardDesc = cardName(data, CardID) ?? RelContentName
        return { CardID, CardDesc, Qtys, SumPrice, AvgPrice: averageOf(SumPrice, Qtys) }
      })
      .sort((a, b) => b.SumPrice - a.SumPrice)
    return {
      TotalSalePrice: cashOf(sales),
      Qtys: piecesOf(sales),
      RowsCount: rows.length,
      $2: pageOf(parameters, rows),
    }
  })

  // SalePrice is the cash counted for the entry, not the list price, which lets the list add up to
  // the card's SumPrice in the summary.
  answerQuery<CardRecord>(list, 'staff', (parameters, data, caller) =>
    numbered(
      salesIn(data, scopeOf(parameters, caller))
        .filter(({ line }) => isSame(line.RelContentID, parameters.CardID))
        .map((item) => ({
          ...orderHead(data, item, caller),
          CardDesc: itemName(data, item),
          SalePrice: item.CashAmount,
        })),
    ),
  )
}

answerSales('APP_ReportDebitCardSale', 'APP_ReportMemberDebitcardBuyList', [LINE.topUp])
answerSales('APP_ReportTimesCateSale', 'APP_ReportMemberTimesBuyList', [LINE.package, LINE.cardPackage])

/** What each card paid of each order. The movements of the cards tell how the order's amount is divided among them. */
function paymentsIn(data: MerchantData, scope: Scope) {
  // Movements are indexed by order number without a look at their day. The scope is applied to the
  // order lines below, and the movements serve only as weights.
  const movements = new Map(
    groupsOf(data.cardMovements, ({ RelPaperNO }) => RelPaperNO).map((group) => [group[0].RelPaperNO, group]),
  )
  const moved = (group: CardMovement[], type: number) =>
    totalOf(group, ({ Type, Amount }) => (Type === type ? Amount : 0))

  return ordersOf(countedLines(data, scope).filter(({ CardAmount }) => CardAmount)).flatMap((lines) => {
    // Type 2 takes money off a card and type 4 puts it back. Top-ups carry no share of an order's
    // payment and are left out.
    const ofOrder = (movements.get(lines[0].order.PaperNO) ?? []).filter(({ Type }) => Type === 2 || Type === 4)
    const cards = groupsOf(ofOrder, ({ CardID }) => CardID)
    // If card A paid 300 and card B paid 100 but got 100 back, the weights are 300 and 0, and the
    // whole remaining payment falls to A.
    const kept = cards.map((group) => subtract(moved(group, 2), moved(group, 4)))
    // A card may have all its money back while the rest of the refund is still open, so that the refund doesn't count yet.
    const weights = sum(...kept) ? kept : cards.map((group) => moved(group, 2))
    // The amount divided comes from the counted lines, not from the movements. With 200 counted
    // and weights of 300 and 100, the cards get 150 and 50.
    const paid = totalOf(lines, ({ CardAmount }) => CardAmount)
    // The shares must stay in the order of the weights, since the index leads back to the card.
    // Zero shares are dropped only after that, or the indexes would shift.
    return spread(paid, weights)
      .map((amount, index) => ({ lines, amount, movement: cards[index][0] }))
      .filter(({ amount }) => amount)
  })
}

answerObject<CardPayments>('APP_ReportDebitCardConsume', 'staff', (parameters, data, caller) => {
  const payments = paymentsIn(data, scopeOf(parameters, caller))
  // Qtys counts payments rather than orders: an order paid with two different CardIDs adds 2 to
  // the overall figure and 1 to each card's row.
  const totalsOf = (group: typeof payments) => ({
    Qtys: group.length,
    TotalConsume: totalOf(group, ({ amount }) => amount),
  })
  const rows = groupsOf(payments, ({ movement }) => movement.CardID)
    .map((group) => {
      const { CardID } = group[0].movement
      return { CardID, CardDesc: cardName(data, CardID), ...totalsOf(group) }
    })
    .sort((a, b) => b.TotalConsume - a.TotalConsume)
  return { ...totalsOf(payments), RowsCount: rows.length, $1: pageOf(parameters, rows) }
})

// The first line stands for the order in the heading, while the staff are gathered from all its
// lines.
answerQuery<CardRecord>('APP_ReportMemberDebitcardConsumeList', 'staff', (parameters, data, caller) =>
  numbered(
    paymentsIn(data, scopeOf(parameters, caller))
      .filter(({ movement }) => isSame(movement.CardID, parameters.CardID))
      .map(({ lines, amount, movement }) => ({
        ...orderHead(data, lines[0], caller),
        RelContentDesc: movement.RelContentDesc,
        ConsumeAmount: amount,
        EmpUserName: staffOf(data, lines),
      })),
  ),
)

function answerUses(summary: string, list: string, types: number[], source: 'memberPackages' | 'cardGifts') {
  function usesIn(data: MerchantData, scope: Scope) {
    // Uses point to the sale of their package or gift through CardPaperNO. This map turns that
    // number into a CardID, and the line's own CardID is used if there is no match.
    const cardOfSale = new Map(data[source].map(({ PaperNO, CardID }) => [PaperNO, CardID]))
    // Lines whose net quantity is zero, such as a use that was returned in full, drop out here.
    return latestFirst(soldLines(data, scope, types))
      .filter(netQtyOf)
      .map((item) => ({ ...item, CardID: cardOfSale.get(item.line.CardPaperNO) ?? item.line.CardID }))
  }

  // Expects lines of one Type and RelContentID, as the first line names the project for the whole
  // group.
  const projectOf = (lines: CountedLine[]) => {
    const { Type, RelContentID, RelContentName } = lines[0].line
    const ContentType = GOODS_LINES.includes(Type) ? 1 : 2
    return { ContentType, ContentID: RelContentID, RelContentDesc: RelContentName, TotalConsume: piecesOf(lines) }
  }

  answerObject<CardUses>(summary, 'staff', (parameters, data, caller) => {
    const uses = usesIn(data, scopeOf(parameters, caller))
    const cards = groupsOf(uses, ({ CardID }) => CardID).sort((a, b) => piecesOf(b) - piecesOf(a))
    // Paging happens before the projects are worked out, so $2 holds details just for the cards
    // that $1 shows.
    const page = pageOf(parameters, cards).map((lines) => ({ lines, CardID: lines[0].CardID }))
    // CardCount counts pairs of member and CardID over all uses. A member who used one CardID in
    // five orders counts once, and two members with the same CardID count twice.
    return {
      TotalConsume: piecesOf(uses),
      CardCount: new Set(uses.map(({ order, CardID }) => `${order.MemberID} ${CardID}`)).size,
      RowsCount: cards.length,
      $1: page.map(({ lines, CardID }) => ({
        CardID,
        CardDesc: cardName(data, CardID),
        TotalConsume: piecesOf(lines),
      })),
      $2: page.flatMap(({ lines, CardID }) =>
        groupsOf(lines, ({ line }) => `${line.Type} ${line.RelContentID}`)
          .map((group) => ({ CardID, ...projectOf(group) }))
          .sort((a, b) => b.TotalConsume - a.TotalConsume),
      ),
    }
  })

  answerQuery<CardRecord>(list, 'staff', (parameters, data, caller) =>
    numbered(
      usesIn(data, scopeOf(parameters, caller))
        .filter(({ CardID }) => isSame(CardID, parameters.CardID))
        .map((item) => ({
          ...orderHead(data, item, caller),
          RelPaperNO: item.order.PaperNO,
          RelContentDesc: item.line.RelContentName,
          Number: netQtyOf(item),
          EmpUserName: staffOf(data, [item]),
        })),
    ),
  )
}

const PACKAGE_USES = [LINE.packageService, LINE.packageGoods]
const GIFT_USES = [LINE.giftService, LINE.giftGoods]

answerUses('APP_ReportTimesConsume', 'APP_ReportMemberTimesConsumeList', PACKAGE_USES, 'memberPackages')
answerUses('APP_ReportGiftConsume', 'APP_ReportMemberGiftConsume', GIFT_USES, 'cardGifts')
