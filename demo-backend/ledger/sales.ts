import { subtract, sum } from '../amounts'
import { tryFirst } from '../copies'
import { contentsOf, grantPackage, payFromCard, topUpCard, type Occasion } from '../members/wallet'
import { LINE, ORDER, TABLE_ORDER, type MemberCard, type MerchantData, type Order, type OrderLine } from '../model'
import { newID, newPaperNO } from '../numbers'
import { Refusal } from '../refusal'
import { addDays } from '../storeTime'
import { checkAmounts, draftOrder, type Sale } from './draft'
import { givePoints } from './points'
import { checkStock, takeFromStock } from './stock'
import { awaitTablePayment, closeTable } from './tableState'
import { returnToCards } from './undo'
import { checkUses, useGrant } from './uses'
import { promisedToCars } from './workOrders'

export const SERVICE_LINES: number[] = [LINE.service, LINE.giftService, LINE.cardService, LINE.packageService]
export const GOODS_LINES: number[] = [LINE.dish, LINE.goods, LINE.giftGoods, LINE.cardGoods, LINE.packageGoods]

const occasionOf = ({ PaperNO, MemberID, EmployeeID, StoreID, ChargeDay, CreateDate }: Occasion): Occasion => ({
  PaperNO,
  MemberID,
  EmployeeID,
  StoreID,
  ChargeDay,
  CreateDate,
})

interface Charge {
  card: MemberCard
  amount: number
  /** What the card pays for. */
  names: Set<string>
}

/** What each card pays: the one that a line names, else the member's cards, the fullest first. */
function chargesOf({ memberCards }: MerchantData, { MemberID, lines }: Order): Charge[] {
  if (!lines.some(({ CardAmount }) => CardAmount)) return []
  const charges: Charge[] = memberCards
    .filter((card) => card.MemberID === MemberID)
    .sort((a, b) => b.Amount - a.Amount)
    .map((card) => ({ card, amount: 0, names: new Set() }))
  for (const { CardAmount, CardID, CardIdx, RelContentName } of lines) {
    let due = CardAmount
    for (const charge of charges) {
      const { card } = charge
      if (CardID && (card.CardID !== CardID || card.CardIdx !== CardIdx)) continue
      const part = Math.min(due, subtract(card.Amount, charge.amount))
      if (!part) continue
      charge.amount = sum(charge.amount, part)
      charge.names.add(RelContentName)
      due = subtract(due, part)
    }
    if (due) throw new Refusal('The balance of this card is too low.')
  }
  return charges.filter(({ amount }) => amount)
}

/** What each card pays where the till has said so. The shares must be there, and add up to what the lines take. */
function chargesFromShares({ lines, payments }: Order, shares: NonNullable<Sale['cardShares']>): Charge[] {
  const isEachOnce = new Set(shares.map(({ card }) => card)).size === shares.length
  const isWhole = sum(...shares.map(({ amount }) => amount)) === (payments.DebitCard ?? 0)
  if (!isEachOnce || !isWhole || shares.some(({ amount }) => amount < 0)) {
    throw new Refusal('The amounts of the cards do not add up.')
  }
  if (shares.some(({ card, amount }) => amount > card.Amount)) throw new Refusal('The balance of this card is too low.')
  const names = new Set(lines.flatMap(({ CardAmount, RelContentName }) => (CardAmount ? [RelContentName] : [])))
  return shares.filter(({ amount }) => amount).map((share) => ({ ...share, names }))
}

/** What a line or a dish hands out; a combo hands out its parts. */
export const portionsIn = ({ RelContentID, Number, combo }: Pick<OrderLine, 'RelContentID' | 'Number' | 'combo'>) =>
  (combo ?? [{ RelContentID, Number: 1 }]).map((part) => ({ GoodsID: part.RelContentID, Qty: part.Number * Number }))

/** What the guests at open tables have ordered. It leaves the stock with their bill, but nobody else can have it. */
export const promisedAtTables = ({ tableOrders }: MerchantData, StoreID: string) =>
  tableOrders
    .filter((order) => order.StoreID === StoreID && order.Tag === TABLE_ORDER.open)
    .flatMap(({ rounds }) => rounds.flatMap(({ dishes }) => dishes.flatMap(portionsIn)))

/** The goods that a sale hands out, line by line. */
export const goodsOf = ({ lines }: Order) =>
  lines
    .filter(({ Type }) => GOODS_LINES.includes(Type))
    .flatMap((line) => portionsIn(line).map((portion) => ({ OrderIdx: line.Idx, ...portion })))

/** Services with a template ask for follow-ups some days later. */
function followUpsOf(data: MerchantData, { PaperNO, StoreID, ChargeDay, EmployeeID, lines }: Order) {
  return lines.flatMap(({ Type, Idx, RelContentID, credits }) => {
    const service = SERVICE_LINES.includes(Type) && data.services.find(({ ProjectID }) => ProjectID === RelContentID)
    const template = service && data.trackTemplates.find((item) => item.TrackTemplateID === service.TrackTemplateID)
    if (!template) return []
    return template.stages.map(({ Day }) => ({
      PaperNO,
      OrderIdx: Idx,
      TrackDate: addDays(ChargeDay, Day),
      StoreID,
      EmployeeID: credits[0]?.EmployeeID ?? EmployeeID,
      TrackTemplateID: template.TrackTemplateID,
      Day,
      FinishDate: '',
      TrackMemo: '',
      Pic: '',
    }))
  })
}

/** The money is there: cards and packages that were bought can be used, and the table is free. */
function complete(data: MerchantData, order: Order) {
  closeTable(data, order)
  givePoints(data, order)
  const occasion = occasionOf(order)
  let packages = 0
  for (const line of order.lines) {
    const { Type, RelContentID, Number, SalePrice, GiveAmount } = line
    if (Type === LINE.topUp) {
      const product = data.cardProducts.find(({ CardID }) => CardID === RelContentID)
      if (product) topUpCard(data, occasion, product, line.CardIdx, sum(SalePrice, GiveAmount), line.contents)
    } else if (Type === LINE.package || Type === LINE.cardPackage) {
      const product = data.packageProducts.find(({ CardID }) => CardID === RelContentID)
      if (!product) continue
      // A package is known by the number of its sale, so a second one in the same sale needs a number of its own.
      line.CardPaperNO = packages++ ? newPaperNO(data, order.CreateDate) : order.PaperNO
      const contents = (line.contents ?? contentsOf(product)).map((item) => ({ ...item, Number: item.Number * Number }))
      grantPackage(data, { ...occasion, PaperNO: line.CardPaperNO }, product, { SalePrice, contents })
    }
  }
}

/**
 * A sale with all that hangs on it, or a refusal that leaves everything as it was. An order that waits for a payment by
 * phone has taken its goods, uses and balances already, but grants nothing until the money is there.
 */
export function recordSale(data: MerchantData, { cardShares, isHandedOut, ...sale }: Sale): Order {
  const order = draftOrder(data, sale)
  checkAmounts(data, order)
  checkUses(data, order.lines, order)
  const charges = cardShares ? chargesFromShares(order, cardShares) : chargesOf(data, order)
  const goods = goodsOf(order)
  const { StoreID, EmployeeID, ChargeDay, CreateDate } = order
  // Guests have had their dishes by the time they pay, so those are checked when they are ordered.
  if (!order.TablePaperNO && !isHandedOut) {
    const promised = () => [...promisedAtTables(data, StoreID), ...promisedToCars(data, StoreID)]
    checkStock(data, StoreID, ChargeDay, goods, promised)
  }

  order.PaperNO ||= newPaperNO(data, CreateDate)
  order.MemberID ||= newID(data, 'W')
  const occasion = occasionOf(order)
  for (const { card, amount, names } of charges) payFromCard(data, occasion, card, amount, [...names].join(', '))
  for (const line of order.lines) useGrant(data, line, occasion)
  for (const { GoodsID, Qty, OrderIdx } of goods) {
    takeFromStock(data, StoreID, GoodsID, Qty, { RelPaperNO: order.PaperNO, OrderIdx, EmployeeID, CreateDate })
  }
  data.followUps.push(...followUpsOf(data, order))
  return enter(data, order)
}

/**
 * Replaces an unpaid order by one with the same lines and another customer, tip or split. Its goods are out of stock
 * already, so only the cards change. A refusal leaves the unpaid order as it was.
 */
export function replaceUnpaid(data: MerchantData, unpaid: Order, sale: Sale): Order {
  const order = draftOrder(data, { ...sale, PaperNO: unpaid.PaperNO })
  checkAmounts(data, order)
  const { EmployeeID, CreateDate } = order
  // The balance may be too low, even with what the unpaid order gives back.
  const charges = tryFirst(data, (books) => {
    returnToCards(books, unpaid, unpaid.payments.DebitCard ?? 0, { EmployeeID, CreateDate })
    return chargesOf(books, order)
  })
  order.MemberID ||= newID(data, 'W')
  for (const { card, amount, names } of charges)
    payFromCard(data, occasionOf(order), card, amount, [...names].join(', '))
  data.orders.splice(data.orders.indexOf(unpaid), 1)
  return enter(data, order)
}

function enter(data: MerchantData, order: Order) {
  // Some orders are entered later than they were made; the list stays in the order of time.
  data.orders.splice(data.orders.findLastIndex((other) => other.CreateDate <= order.CreateDate) + 1, 0, order)
  if (order.Tag === ORDER.paid) complete(data, order)
  else awaitTablePayment(data, order)
  return order
}

/** The money that an order waited for is there. A second notice changes nothing. */
export function receivePayment(data: MerchantData, order: Order, Wallet: string) {
  if (order.Tag !== ORDER.unpaid) return
  order.Tag = ORDER.paid
  order.Wallet = Wallet
  complete(data, order)
}
