import { cents, multiply, subtract, sum } from './amounts'
import {
  LINE,
  ORDER,
  PAY_CODES,
  REFUND,
  TABLE,
  TABLE_ORDER,
  STOCK_MOVE,
  type BatchKey,
  type CardMovement,
  type Grant,
  type MerchantData,
  type Order,
  type OrderLine,
  type Payments,
  type StockLogEntry,
} from './model'
import { arrearsOf, repaidFor } from './ledger/arrears'
import { priceOf, total } from './ledger/draft'
import { pointsDue } from './ledger/points'
import { auditPurchases } from './ledger/purchases'
import { paidForGrants, paymentsAtSale, paymentsLeft, refunded, returnedOf, tipLeft } from './ledger/refunds'
import { goodsOf } from './ledger/sales'
import { isStocked } from './ledger/stock'
import { receivedEarlier } from './ledger/tableState'
import { auditWorkOrders } from './ledger/workOrders'
import { amountsOf, receiptsIn } from './reports/receipts'
import { firstUseOf } from './members/wallet'

function* auditOrders(data: MerchantData) {
  const moved = new Map<string, CardMovement[]>()
  for (const movement of data.cardMovements) {
    moved.set(movement.RelPaperNO, [...(moved.get(movement.RelPaperNO) ?? []), movement])
  }
  for (const order of data.orders) {
    const { PaperNO, lines, payments, TipAmount } = order
    const name = `Order ${PaperNO}`
    const owed = sum(...lines.map(({ Arrears }) => Arrears))
    if (subtract(sum(priceOf(order), TipAmount), owed) !== total(payments)) yield `${name}: payments differ from lines.`
    const fromCards = sum(...lines.map(({ CardAmount }) => CardAmount))
    if (fromCards !== (payments.DebitCard ?? 0)) yield `${name}: the cards’ part differs from the lines.`
    const tips = lines.flatMap(({ credits }) => credits.map((credit) => credit.TipAmount))
    if (sum(...tips) > TipAmount) yield `${name}: more tips credited than given.`
    if (lines.some((line) => line.Arrears && arrearsOf(data, order, line).open < 0))
      yield `${name}: more repaid than owed.`
    yield* auditCardMoney(order, moved.get(PaperNO) ?? [], refunded(data, PaperNO).DebitCard)
  }
}

function* auditRefunds(data: MerchantData) {
  const asked = new Set(data.refunds.map(({ PaperNO }) => PaperNO))
  for (const order of data.orders.filter(({ PaperNO }) => asked.has(PaperNO))) {
    const { PaperNO, lines, payments, Tag } = order
    const name = `Order ${PaperNO}`
    const back = refunded(data, PaperNO, { asked: true })
    const repaid = repaidFor(data, PaperNO)
    const paid = paymentsAtSale(order)
    if (PAY_CODES.some((code) => (back[code] ?? 0) > sum(paid[code], repaid[code])))
      yield `${name}: more refunded than paid.`
    const isVoided = data.refunds.some(
      (refund) =>
        refund.PaperNO === PaperNO &&
        refund.Type === 0 &&
        (refund.Tag === REFUND.pending || refund.Tag === REFUND.approved),
    )
    if (isVoided && total(back) !== sum(total(paid), total(repaid)))
      yield `${name}: voided, but not all of its money goes back.`
    if (Tag !== ORDER.cancelled && subtract(total(payments), total(back)) < paidForGrants(order))
      yield `${name}: a card or package is refunded and still held.`
    if (tipLeft(data, order) < 0) yield `${name}: more tip refunded than given.`
    for (const { Idx, Number, SalePrice } of lines) {
      const { Qty, Amount } = returnedOf(data, PaperNO, Idx)
      if (Qty > Number || Amount > SalePrice) yield `${name}: more of line ${Idx} returned than sold.`
    }
  }
}

/** The drawer holds what all orders have left in it, and the reconciliation of all days together shows the same. */
function* auditDrawer(data: MerchantData) {
  const asked = new Set(data.refunds.filter(({ Tag }) => Tag !== REFUND.rejected).map(({ PaperNO }) => PaperNO))
  const left = data.orders
    .filter(({ PaperNO, Tag }) => Tag !== ORDER.cancelled || asked.has(PaperNO))
    .map((order) => paymentsLeft(data, order))
  // While a table has no bill, what its guests have paid belongs to no order.
  const atTables = data.tableOrders.filter(({ OrderPaperNO }) => !OrderPaperNO).map(receivedEarlier)
  // What the acquirer refused to pay back came out of the drawer.
  const inCash = sum(...data.refunds.filter(({ QRCodeInCash }) => QRCodeInCash).map(({ payments }) => payments.QRCode))
  const moved: Payments = { XianJin: -inCash, QRCode: inCash }
  const shown = amountsOf(receiptsIn(data, { BegDate: '', EndDate: '9999' }))
  for (const code of PAY_CODES) {
    const held = sum(moved[code], ...[...left, ...atTables].map((payments) => payments[code]))
    const reported = Number(shown[`${code}Money`])
    if (reported !== held) yield `Drawer: ${held} by ${code}, but the reconciliation shows ${reported}.`
  }
}

function* auditRepayments({ repayments, orders, refunds }: MerchantData) {
  for (const { PayPaperNO, PaperNO, Tag, payments } of repayments) {
    const name = `Repayment ${PayPaperNO}`
    if (Tag === ORDER.cancelled) {
      if (total(payments) !== payments.QRCode) yield `${name}: cancelled with money in the till.`
    } else if (orders.find((order) => order.PaperNO === PaperNO)?.Tag !== ORDER.paid) {
      const goesBack = Tag === ORDER.paid && refunds.some((refund) => refund.PaperNO === PaperNO && refund.Type === 0)
      if (!goesBack) yield `${name}: its order does not stand.`
    }
  }
}

/** A payment by phone that comes when nothing waits for it would be lost, such as one for an order that was voided. */
function* auditOpenPayments({ orders, repayments }: MerchantData) {
  for (const paper of [...orders, ...repayments]) {
    if (paper.AskedWallet && paper.Tag !== ORDER.unpaid)
      yield `Order ${'lines' in paper ? paper.PaperNO : paper.PayPaperNO}: paid or voided, and still payable by phone.`
  }
}

function* auditCreditChanges({ commissionChecks, orders }: MerchantData) {
  for (const { RelPaperNO, OrderIdx, TipAmount } of commissionChecks) {
    const line = orders.find(({ PaperNO }) => PaperNO === RelPaperNO)?.lines.find(({ Idx }) => Idx === OrderIdx)
    const tips = sum(...(line?.credits ?? []).map((credit) => credit.TipAmount))
    if (tips !== TipAmount) yield `Order ${RelPaperNO}: tips of ${TipAmount} on line ${OrderIdx} have become ${tips}.`
  }
}

/** What an order took from cards and put on them. */
function* auditCardMoney({ PaperNO, payments, lines, Tag }: Order, movements: CardMovement[], back = 0) {
  const moved = (Type: number) => sum(...movements.filter((item) => item.Type === Type).map(({ Amount }) => Amount))
  if (Tag !== ORDER.cancelled && subtract(moved(2), moved(4)) !== subtract(payments.DebitCard, back))
    yield `Order ${PaperNO}: not what cards paid.`
  const topUps = lines.filter(({ Type }) => Type === LINE.topUp)
  const bought = Tag === ORDER.paid ? sum(...topUps.flatMap((line) => [line.SalePrice, line.GiveAmount])) : 0
  if (subtract(moved(1), moved(3)) !== bought) yield `Order ${PaperNO}: not what the top-up was worth.`
}

function* auditCards({ memberCards, cardMovements }: MerchantData) {
  for (const { MemberID, CardID, CardIdx, Amount } of memberCards) {
    const moves = cardMovements.filter(
      (item) => item.MemberID === MemberID && item.CardID === CardID && item.CardIdx === CardIdx,
    )
    let balance = 0
    for (const move of moves) {
      balance = sum(balance, move.Type === 1 || move.Type === 4 ? move.Amount : -move.Amount)
      if (balance !== move.AfterAmount || balance < 0)
        yield `Card ${CardID} of ${MemberID}: movement ${move.RelPaperNO}.`
    }
    if (balance !== Amount) yield `Card ${CardID} of ${MemberID}: ${Amount} is not ${balance}.`
  }
}

/** A member has the points of the orders, as far as their money did not go back, and those changed by hand. */
function* auditPoints(data: MerchantData) {
  const earned = new Map<string, number>()
  for (const order of data.orders) {
    const { PaperNO, MemberID, Points } = order
    if (Points !== pointsDue(data, order)) yield `Order ${PaperNO}: ${Points} points for the money that is left.`
    earned.set(MemberID, sum(earned.get(MemberID), Points))
  }
  for (const { MemberID, Points, PointsByHand } of data.members) {
    const due = sum(earned.get(MemberID), PointsByHand)
    if (sum(Points) !== due) yield `Member ${MemberID}: ${Points} points instead of ${due}.`
  }
}

function* auditUses(data: MerchantData) {
  const { packageContents, cardGifts, useMovements } = data
  for (const grants of [packageContents, cardGifts] as Grant[][]) {
    for (const grant of grants) {
      const { PaperNO, GroupNO, ContentID, Number, NumberEnabled, Used, FirstConsumeDate, BegDate } = grant
      const shared = grants.filter((other) => other.PaperNO === PaperNO && GroupNO && other.GroupNO === GroupNO)
      const contents = shared.length ? shared.map((other) => other.ContentID) : [ContentID]
      const uses = useMovements.filter(
        (use) => use.PaperNO === PaperNO && contents.includes(use.ContentID) && !use.Voided,
      )
      const taken = sum(...uses.map((use) => use.Number))
      if (taken !== Used || (!NumberEnabled && Used > Number))
        yield `${ContentID} of ${PaperNO}: ${Used} of ${Number} used.`
      if (FirstConsumeDate && BegDate !== firstUseOf(data, grant))
        yield `${ContentID} of ${PaperNO}: valid from ${BegDate || 'no day'}, which is not that of the first use.`
    }
  }
}

/** The part of a line's goods that is back in stock. */
function returnedPart({ refunds }: MerchantData, { PaperNO, Tag }: Order, { Idx, Number }: OrderLine) {
  const own = refunds.filter((refund) => refund.PaperNO === PaperNO)
  // An order that was cancelled before it was paid has no refund: its goods came back at once.
  if (Tag === ORDER.cancelled && !own.length) return 1
  const lines = own.filter((refund) => refund.Tag === REFUND.approved).flatMap((refund) => refund.lines)
  const back = lines.filter(({ OrderIdx, StockHandleType }) => OrderIdx === Idx && StockHandleType === 1)
  return sum(...back.map(({ Qty }) => Qty)) / Number
}

function* auditGoods(data: MerchantData) {
  const keyOf = (...key: [PaperNO: string, OrderIdx: number, GoodsID: string]) => key.join()
  const out = new Map<string, number>()
  const add = (key: string, Qty: number) => out.set(key, sum(out.get(key), Qty))
  for (const order of data.orders) {
    for (const { OrderIdx, GoodsID, Qty } of goodsOf(order)) {
      const line = order.lines.find(({ Idx }) => Idx === OrderIdx)!
      if (isStocked(data, GoodsID))
        add(keyOf(order.PaperNO, OrderIdx, GoodsID), multiply(Qty, 1 - returnedPart(data, order, line)))
    }
  }
  for (const { RelPaperNO, OrderIdx, GoodsID, Qty } of data.stockLog) {
    const key = keyOf(RelPaperNO, OrderIdx, GoodsID)
    if (out.has(key)) add(key, Qty)
  }
  for (const [key, Qty] of out) if (Qty) yield `Line ${key}: its goods and the stock differ by ${Qty}.`
}

const keyOf = (item: BatchKey & { StockNO: string }) =>
  [item.StockNO, item.GoodsID, item.BatchNO, item.ProduceDate, item.ExpireDate].join()

/** A batch holds what its moves add up to, and costs what they leave of the money that was paid for it. */
function* auditStock({ batches, stockLog }: MerchantData) {
  const stock = new Map<string, { quantity: number; worth: number }>()
  for (const entry of stockLog) {
    const { LogID, Qty, AfterStockQty, CostPrice } = entry
    const before = stock.get(keyOf(entry)) ?? { quantity: 0, worth: 0 }
    const quantity = sum(before.quantity, Qty)
    // Of a batch that was sold out or below zero, only the pieces that came in just now are left.
    const worth = before.quantity > 0 ? before.worth + Qty * CostPrice : quantity * CostPrice
    stock.set(keyOf(entry), { quantity, worth })
    if (quantity !== AfterStockQty) yield `Stock log ${LogID}: ${AfterStockQty} is not ${quantity}.`
  }
  for (const batch of batches) {
    const { StockQty, CostPrice } = batch
    const { quantity, worth } = stock.get(keyOf(batch)) ?? { quantity: 0, worth: 0 }
    if (StockQty !== quantity) yield `Batch ${keyOf(batch)}: ${StockQty} in stock.`
    if (StockQty > 0 && cents(worth - StockQty * CostPrice)) yield `Batch ${keyOf(batch)}: a cost of ${CostPrice}.`
  }
}

/** Of what a delivery brought, nothing may be left while other pieces that were sold before it are still missing. */
function* auditDeliveries({ stockLog }: MerchantData) {
  const latest = new Map<string, StockLogEntry>()
  let delivery: StockLogEntry | undefined
  for (const [index, entry] of stockLog.entries()) {
    latest.set(keyOf(entry), entry)
    if (entry.Type === STOCK_MOVE.purchase || entry.Type === STOCK_MOVE.transferIn) delivery = entry
    else if (entry.Type !== STOCK_MOVE.soldEarly) delivery = undefined
    if (!delivery || stockLog[index + 1]?.Type === STOCK_MOVE.soldEarly) continue
    const { StockNO, GoodsID, RelPaperNO } = delivery
    const isMissing = [...latest.values()].some(
      (other) => other.StockNO === StockNO && other.GoodsID === GoodsID && other.AfterStockQty < 0,
    )
    if (isMissing && latest.get(keyOf(delivery))!.AfterStockQty > 0)
      yield `Delivery ${RelPaperNO}: ${GoodsID} sold before it came is still missing.`
  }
}

function* auditTables({ tables, tableOrders, orders }: MerchantData) {
  for (const tableOrder of tableOrders) {
    const isOver = tableOrder.Tag === TABLE_ORDER.cancelled || tableOrder.Tag === TABLE_ORDER.tableChanged
    const kept = receivedEarlier(tableOrder)
    if (isOver && Object.values(kept).some(Boolean)) yield `Table order ${tableOrder.PaperNO}: ended with money.`
  }
  for (const { TableDesc, Tag, PaperNO } of tables) {
    const open = tableOrders.find((order) => order.PaperNO === PaperNO)
    const isSeated = Tag !== TABLE.free && Tag !== TABLE.deleted
    if (isSeated !== !!open) yield `Table ${TableDesc}: its state and its order differ.`
    const bill = orders.find((order) => order.PaperNO === open?.OrderPaperNO)
    if ((Tag === TABLE.unpaid) !== (bill?.Tag === ORDER.unpaid)) yield `Table ${TableDesc}: its bill.`
  }
}

function* auditDeposits({ deposits, depositItems }: MerchantData) {
  for (const { PaperNO, GoodsID, TotalQtys, Qtys, movements } of deposits) {
    const name = `Deposit ${PaperNO}`
    const moved = movements.map(({ Qty }) => Qty)
    if (sum(...moved.filter((Qty) => Qty > 0)) !== TotalQtys) yield `${name}: ${TotalQtys} is not what was brought.`
    if (sum(...moved) !== Qtys) yield `${name}: ${Qtys} is not what its movements leave.`
    if (Qtys < 0) yield `${name}: more collected than brought.`
    if (!depositItems.some((item) => item.GoodsID === GoodsID)) yield `${name}: its item is not known.`
  }
}

function* auditSmsCredit({ smsTopUps, smsLog, smsBalance }: MerchantData) {
  const bought = smsTopUps.reduce((count, { Count, isPaid }) => count + (isPaid ? Count : 0), 0)
  const used = smsLog.reduce((count, { SmsSize }) => count + SmsSize, 0)
  if (smsBalance !== bought - used || smsBalance < 0) yield `SMS credit: ${smsBalance} left of ${bought}, ${used} used.`
}

/** Everything in the books that does not add up. Nothing that the backend does may leave a fault here. */
export const audit = (data: MerchantData) => [
  ...auditOrders(data),
  ...auditRefunds(data),
  ...auditDrawer(data),
  ...auditOpenPayments(data),
  ...auditRepayments(data),
  ...auditCreditChanges(data),
  ...auditCards(data),
  ...auditPoints(data),
  ...auditUses(data),
  ...auditGoods(data),
  ...auditStock(data),
  ...auditDeliveries(data),
  ...auditPurchases(data),
  ...auditTables(data),
  ...auditWorkOrders(data),
  ...auditSmsCredit(data),
  ...auditDeposits(data),
]
