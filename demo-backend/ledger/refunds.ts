import { multiply, subtract, sum } from '../amounts'
import {
  LINE,
  ORDER,
  PAY_CODES,
  REFUND,
  type MerchantData,
  type Order,
  type PayCode,
  type Payments,
  type Refund,
  type RefundShare,
} from '../model'
import { newPaperNO } from '../numbers'
import { Refusal } from '../refusal'
import { settingOf } from '../settings/settings'
import { daysBetween } from '../storeTime'
import { arrearsOf, repaidFor, stopWaiting } from './arrears'
import { newDocument } from './documents'
import { balanceOf, total } from './draft'
import { updatePoints } from './points'
import { spread } from './shares'
import { returnToStock } from './stock'
import { reopenTable } from './tableState'
import { restoreGrants, returnGoods, returnToCards, revokeGrants, type Undo } from './undo'
import { returnUses } from './uses'

const shareOf = (code: PayCode): RefundShare =>
  code === 'QRCode' ? 'QRCodeRefundTag' : code === 'DebitCard' ? 'DebitCardTag' : 'ManualRefundTag'

const sharesOf = ({ payments }: Refund) => PAY_CODES.filter((code) => payments[code]).map(shareOf)

const refundsOf = ({ refunds }: MerchantData, PaperNO: string) =>
  refunds.filter(
    (refund) => refund.PaperNO === PaperNO && (refund.Tag === REFUND.pending || refund.Tag === REFUND.approved),
  )

/** By each way of payment, what went back already; with `asked`, what was asked for too. */
export function refunded(data: MerchantData, PaperNO: string, { asked = false } = {}): Payments {
  const refunds = refundsOf(data, PaperNO)
  const payments: Payments = {}
  for (const code of refunds.length ? PAY_CODES : []) {
    const counted = refunds.filter((refund) => asked || refund[shareOf(code)] === 2)
    payments[code] = sum(...counted.map((refund) => refund.payments[code]))
  }
  return payments
}

/** What an order itself has brought in. While the customer's phone hasn't paid its share, the others are there already. */
export const paymentsAtSale = ({ payments, Wallet }: Order): Payments =>
  payments.QRCode && !Wallet ? { ...payments, QRCode: 0 } : payments

/** By each way of payment, what an order has brought in, repayments included, less what went back. */
export const paymentsLeft = (data: MerchantData, order: Order) =>
  balanceOf([paymentsAtSale(order), repaidFor(data, order.PaperNO)], [refunded(data, order.PaperNO)])

/** Whether everything that was paid for an order has gone back, and nothing is owed for it any more. */
export const isRefunded = (data: MerchantData, order: Order) =>
  total(refunded(data, order.PaperNO)) > 0 &&
  !total(paymentsLeft(data, order)) &&
  order.lines.every((line) => !arrearsOf(data, order, line).left)

/** How a refund's money goes back: what the acquirer had refused was paid in cash. */
export const waysBack = ({ payments, QRCodeInCash }: Refund): Payments =>
  QRCodeInCash ? { ...payments, QRCode: 0, XianJin: sum(payments.XianJin, payments.QRCode) } : payments

/** Each time that money of a refund went back: who paid it out, when, and in which ways. */
export const payoutsOf = (refund: Refund) =>
  refund.payouts.map(({ share, EmployeeID, CreateDate }) => {
    const codes = PAY_CODES.filter((code) => refund.payments[code] && shareOf(code) === share)
    const payments: Payments = Object.fromEntries(codes.map((code) => [code, refund.payments[code]]))
    return { EmployeeID, CreateDate, payments: waysBack({ ...refund, payments }) }
  })

/**
 * An order's refunds as far as their money has gone back. While a share is still open, the shares that are paid out
 * count already, since that money has left the till or is back on the card. The pieces count only with the last share.
 */
export const paidOutRefunds = (data: MerchantData, { PaperNO }: Order) =>
  refundsOf(data, PaperNO).flatMap((refund): Refund[] => {
    if (refund.Tag === REFUND.approved) return [{ ...refund, payments: waysBack(refund) }]
    const payments: Payments = {}
    for (const code of PAY_CODES) if (refund[shareOf(code)] === 2) payments[code] = refund.payments[code]
    const paid = total(payments)
    if (!paid) return []
    // A tip never comes from a card, so the other ways pay it back first.
    const forGoods = subtract(total(refund.payments), refund.TipAmount)
    const TipAmount = Math.min(refund.TipAmount, Math.max(subtract(paid, payments.DebitCard), subtract(paid, forGoods)))
    const worth = refund.lines.map(({ Amount }) => Amount)
    const amounts = spread(Math.min(subtract(paid, TipAmount), sum(...worth)), worth)
    const lines = refund.lines.map((line, index) => ({ ...line, Qty: 0, Amount: amounts[index] }))
    return [{ ...refund, payments: waysBack({ ...refund, payments }), TipAmount, lines }]
  })

/** How many pieces of a line, for how much money, were returned or are about to be. */
export function returnedOf(data: MerchantData, PaperNO: string, OrderIdx: number) {
  const lines = refundsOf(data, PaperNO).flatMap((refund) => refund.lines.filter((line) => line.OrderIdx === OrderIdx))
  return { Qty: sum(...lines.map(({ Qty }) => Qty)), Amount: sum(...lines.map(({ Amount }) => Amount)) }
}

/** What of the tip was not asked back yet. */
export const tipLeft = (data: MerchantData, { PaperNO, TipAmount }: Order) =>
  subtract(TipAmount, ...refundsOf(data, PaperNO).map((refund) => refund.TipAmount))

/** What of the tip can still go back with each line. A tip for nobody in particular belongs to all lines alike. */
export function lineTipsLeft(data: MerchantData, order: Order) {
  const { PaperNO, TipAmount, lines } = order
  const credited = lines.map(({ credits }) => sum(...credits.map((credit) => credit.TipAmount)))
  const common = spread(
    subtract(TipAmount, ...credited),
    lines.map(({ SalePrice }) => SalePrice),
  )
  const kept = lines.map(({ Idx, Number }, index) =>
    multiply(sum(credited[index], common[index]), 1 - returnedOf(data, PaperNO, Idx).Qty / Number),
  )
  return spread(Math.min(tipLeft(data, order), sum(...kept)), kept)
}

const newRefund = (data: MerchantData, { PaperNO, StoreID }: Order, { EmployeeID, CreateDate }: Undo): Refund => ({
  ReturnPaperNO: newPaperNO(data, CreateDate),
  PaperNO,
  StoreID,
  EmployeeID,
  CreateDate,
  Tag: REFUND.pending,
  Type: 0,
  payments: {},
  TipAmount: 0,
  lines: [],
  QRCodeRefundTag: 0,
  ManualRefundTag: 0,
  DebitCardTag: 0,
  payouts: [],
  CheckDate: '',
  QRCodeInCash: 0,
})

export function cancelUnpaid(data: MerchantData, order: Order, undo: Undo) {
  delete order.AskedWallet
  returnToCards(data, order, order.payments.DebitCard ?? 0, undo)
  returnGoods(data, order, undo)
  reopenTable(data, order)
  order.Tag = ORDER.cancelled
}

function checkCancellable(data: MerchantData, { PaperNO, CreateDate }: Order, now: string) {
  const days = Number(settingOf(data, 'OrderReturnDay'))
  if (daysBetween(CreateDate, now) > days) throw new Refusal(`An order can be cancelled for ${days} days.`)
  if (refundsOf(data, PaperNO).some(({ Tag }) => Tag === REFUND.pending)) {
    throw new Refusal('A refund of this order is still to be reviewed.')
  }
}

/**
 * Whether somebody has to hand money back for an order that still waits for the customer's phone. The guests of a table
 * are still there: what they have paid counts towards their next bill.
 */
const isHalfPaid = (order: Order) =>
  order.Tag === ORDER.unpaid &&
  !order.TablePaperNO &&
  subtract(total(paymentsAtSale(order)), order.payments.DebitCard) > 0

/**
 * An unpaid order is undone at once. One that has brought in money asks for all that is left of it, repayments included,
 * and is undone when that goes back. Until then, nobody can use what was bought.
 */
export function cancelOrder(data: MerchantData, order: Order, undo: Undo): Refund | undefined {
  if (order.Tag === ORDER.cancelled) throw new Refusal('This order is cancelled already.')
  if (order.Tag === ORDER.unpaid && !isHalfPaid(order)) {
    cancelUnpaid(data, order, undo)
    return undefined
  }
  if (order.Tag === ORDER.paid) checkCancellable(data, order, undo.CreateDate)
  delete order.AskedWallet
  const refund = { ...newRefund(data, order, undo), granted: revokeGrants(data, order, undo) }
  data.repayments.filter(({ PaperNO }) => PaperNO === order.PaperNO).forEach(stopWaiting)
  const left = paymentsLeft(data, order)
  for (const code of PAY_CODES) if (left[code]) refund.payments[code] = left[code]
  refund.TipAmount = Math.min(tipLeft(data, order), total(refund.payments))
  refund.lines = order.lines
    .map(({ Idx, Number, SalePrice }) => {
      const { Qty, Amount } = returnedOf(data, order.PaperNO, Idx)
      return { OrderIdx: Idx, Qty: subtract(Number, Qty), Amount: subtract(SalePrice, Amount), StockHandleType: 1 }
    })
    .filter(({ Qty, Amount }) => Qty || Amount)
  order.Tag = ORDER.cancelled
  data.refunds.push(refund)
  if (!sharesOf(refund).length) settleShare(data, refund, 'ManualRefundTag', undo)
  return refund
}

const GRANTING_LINES: number[] = [LINE.topUp, LINE.package, LINE.cardPackage]

/** What was paid for cards and packages. It goes back only with the whole order, which takes them away again. */
export const paidForGrants = ({ lines }: Order) =>
  sum(
    ...lines.filter(({ Type }) => GRANTING_LINES.includes(Type)).map((line) => subtract(line.SalePrice, line.Arrears)),
  )

type RefundRequest = Pick<Refund, 'payments'> & Partial<Pick<Refund, 'TipAmount' | 'lines'>>

/** Asks for a part of the money back, with or without goods. */
export function requestRefund(data: MerchantData, order: Order, request: RefundRequest, undo: Undo) {
  const { payments, TipAmount = 0, lines = [] } = request
  const { PaperNO } = order
  if (order.Tag !== ORDER.paid) throw new Refusal('Only a paid order can be refunded.')
  if (!total(payments) && !lines.length) throw new Refusal('There is nothing to refund.')
  const amounts = [TipAmount, ...Object.values(payments), ...lines.flatMap(({ Qty, Amount }) => [Qty, Amount])]
  if (!amounts.every((amount) => amount >= 0)) throw new Refusal('An amount is below zero.')
  if (TipAmount > Math.min(tipLeft(data, order), total(payments))) {
    throw new Refusal('This is more than is left of the tip.')
  }
  const asked = refunded(data, PaperNO, { asked: true })
  if (PAY_CODES.some((code) => (payments[code] ?? 0) > subtract(order.payments[code], asked[code]))) {
    throw new Refusal('This is more than is left of what was paid.')
  }
  if (sum(total(asked), total(payments), paidForGrants(order)) > total(order.payments)) {
    throw new Refusal('What was paid for a top-up or package goes back only with "Void order".')
  }
  for (const { OrderIdx, Qty, Amount } of lines) {
    const sold = order.lines.find(({ Idx }) => Idx === OrderIdx)
    const returned = returnedOf(data, PaperNO, OrderIdx)
    if (!sold || Qty > subtract(sold.Number, returned.Qty) || Amount > subtract(sold.SalePrice, returned.Amount)) {
      throw new Refusal('This is more than is left of what was sold.')
    }
  }
  const refund: Refund = { ...newRefund(data, order, undo), Type: 100, payments, TipAmount, lines }
  // What is more than the goods had cost can only be tip.
  const leftOfGoods = subtract(total(order.payments), total(asked), tipLeft(data, order))
  refund.TipAmount = Math.max(TipAmount, subtract(total(payments), leftOfGoods))
  data.refunds.push(refund)
  return refund
}

/** Goods that come back with a refund show as a stock adjustment, which is booked already. */
function returnLines(data: MerchantData, order: Order, refund: Refund, undo: Undo) {
  const returned = refund.lines.flatMap(({ OrderIdx, Qty, StockHandleType }) => {
    const line = order.lines.find(({ Idx }) => Idx === OrderIdx)
    if (!line) return []
    returnUses(data, order, line, Qty)
    return StockHandleType === 1 ? returnToStock(data, order.PaperNO, undo, { OrderIdx, share: Qty / line.Number }) : []
  })
  for (const StockNO of new Set(returned.map((entry) => entry.StockNO))) {
    const adjustment = newDocument(data, {
      kind: 'adjust',
      StockNO,
      Tag: 2,
      RelPaperNO: refund.ReturnPaperNO,
      RelOrderPaperNO: order.PaperNO,
      CreateUser: undo.EmployeeID,
      CreateDate: undo.CreateDate,
      ConfirmUser: undo.EmployeeID,
      ConfirmDate: undo.CreateDate,
    })
    adjustment.lines = returned
      .filter((entry) => entry.StockNO === StockNO)
      .map(({ GoodsID, BatchNO, ProduceDate, ExpireDate, Qty, AfterStockQty, LogID }) => ({
        GoodsID,
        BatchNO,
        ProduceDate,
        ExpireDate,
        Qty: AfterStockQty,
        BeforeStockQty: subtract(AfterStockQty, Qty),
        BookLogID: LogID,
        Memo: '',
      }))
  }
}

/** One share is paid out; with the last one the refund is approved and the goods are back. */
export function settleShare(data: MerchantData, refund: Refund, share: RefundShare, undo: Undo) {
  const order = data.orders.find(({ PaperNO }) => PaperNO === refund.PaperNO)
  const shares = sharesOf(refund)
  if (!order || refund.Tag !== REFUND.pending || refund[share] === 2 || (shares.length && !shares.includes(share))) {
    throw new Refusal('There is nothing left to refund this way.')
  }
  if (share === 'DebitCardTag') returnToCards(data, order, refund.payments.DebitCard ?? 0, undo)
  if (share === 'ManualRefundTag') refund.CheckDate = undo.CreateDate
  refund[share] = 2
  refund.payouts.push({ share, EmployeeID: undo.EmployeeID, CreateDate: undo.CreateDate })
  if (shares.every((other) => refund[other] === 2)) {
    refund.Tag = REFUND.approved
    if (refund.Type === 0) returnGoods(data, order, undo, refund.lines)
    else returnLines(data, order, refund, undo)
  }
  updatePoints(data, order)
}

/** Pays in cash what the acquirer keeps refusing, so that a refund of which a part is paid can be finished. */
export function settleInCash(data: MerchantData, refund: Refund, undo: Undo) {
  settleShare(data, refund, 'QRCodeRefundTag', undo)
  refund.QRCodeInCash = 1
  if (!sharesOf(refund).includes('ManualRefundTag')) refund.CheckDate = undo.CreateDate
}

/** The order stands again, unless a part of the money is back already. */
export function rejectRefund(data: MerchantData, refund: Refund, undo: Undo) {
  if (refund.Tag !== REFUND.pending || sharesOf(refund).some((share) => refund[share] === 2)) {
    throw new Refusal('This refund can no longer be rejected.')
  }
  refund.Tag = REFUND.rejected
  const order = data.orders.find(({ PaperNO }) => PaperNO === refund.PaperNO)
  if (!order || refund.Type !== 0) return
  order.Tag = order.payments.QRCode && !order.Wallet ? ORDER.unpaid : ORDER.paid
  if (refund.granted) restoreGrants(data, refund.granted, undo)
}
