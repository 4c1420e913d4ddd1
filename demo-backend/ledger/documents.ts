import { subtract, sum } from '../amounts'
import {
  STOCK_MOVE,
  type BatchKey,
  type MerchantData,
  type Purchase,
  type StockDocument,
  type StockLine,
} from '../model'
import { newPaperNO } from '../numbers'
import { Refusal } from '../refusal'
import { deliver, lastLogID, moveStock, outOfStock, sameBatch, stockOf } from './stock'
import type { Undo } from './undo'

export type NewDocument = Partial<StockDocument> & Pick<StockDocument, 'kind' | 'StockNO' | 'CreateUser' | 'CreateDate'>

/** The book stock of a batch, and the moment to which it belongs. */
export const bookStockOf = (data: MerchantData, StockNO: string, key: BatchKey) => ({
  BeforeStockQty: stockOf(data, StockNO, key),
  BookLogID: lastLogID(data),
})

/** A draft; its lines remember the book stock that they were written against. */
export function newDocument(
  data: MerchantData,
  { lines = [], ...given }: Omit<NewDocument, 'lines'> & { lines?: Omit<StockLine, 'BeforeStockQty' | 'BookLogID'>[] },
): StockDocument {
  const document: StockDocument = {
    PaperNO: newPaperNO(data, given.CreateDate),
    ToStockNO: '',
    Type: 1,
    Tag: 0,
    Memo: '',
    RelPaperNO: '',
    RelOrderPaperNO: '',
    ConfirmUser: '',
    ConfirmDate: '',
    InStockConfirmUser: '',
    InStockConfirmDate: '',
    ...given,
    lines: lines.map((line) => ({ ...line, ...bookStockOf(data, given.StockNO, line) })),
  }
  data.stockDocuments.push(document)
  return document
}

/**
 * A line of a draft, without the part of its difference that was booked meanwhile: by other counts and adjustments, or by a
 * delivery that covered what had been sold too early by then.
 */
function upToDate(data: MerchantData, StockNO: string, line: StockLine): StockLine {
  const since = data.stockLog.findLastIndex(({ LogID }) => LogID === line.BookLogID) + 1
  const corrections = data.stockLog
    .slice(since)
    .filter(
      ({ Type, Qty }) =>
        Type === STOCK_MOVE.stockTake || Type === STOCK_MOVE.adjustment || (Type === STOCK_MOVE.soldEarly && Qty > 0),
    )
    .filter((entry) => entry.StockNO === StockNO && sameBatch(entry, line))
  if (!corrections.length) return line
  const BeforeStockQty = corrections.reduce((book, { Type, Qty }) => {
    // What was sold too early only after the count is no part of the difference.
    const booked = Type === STOCK_MOVE.soldEarly ? Math.min(Qty, Math.max(0, -book)) : Qty
    return sum(book, booked)
  }, line.BeforeStockQty)
  return { ...line, BeforeStockQty, BookLogID: lastLogID(data) }
}

/** The lines of a document, those of a draft as they would be booked now. */
export const linesOf = (data: MerchantData, { Tag, StockNO, lines }: StockDocument) =>
  Tag === 0 ? lines.map((line) => upToDate(data, StockNO, line)) : lines

/** Books a draft: a transfer is then on its way, everything else is done. */
export function approveDocument(data: MerchantData, document: StockDocument, { EmployeeID, CreateDate }: Undo) {
  const { PaperNO, StockNO, ToStockNO, kind, lines } = document
  if (document.Tag !== 0) throw new Refusal('This document is no longer a draft.')
  if (kind === 'out' || kind === 'transfer') {
    const short = lines.find((line) => line.Qty > stockOf(data, StockNO, line))
    if (short) throw outOfStock(data, short.GoodsID, stockOf(data, StockNO, short))
  }
  const reason = { RelPaperNO: PaperNO, EmployeeID, CreateDate }
  for (const line of lines) {
    const { Qty } = line
    if (kind === 'adjust' || kind === 'check') {
      // Sales went on since the quantity was set, so only the difference found then is booked.
      Object.assign(line, upToDate(data, StockNO, line))
      const Type = kind === 'check' ? STOCK_MOVE.stockTake : STOCK_MOVE.adjustment
      moveStock(data, StockNO, line, subtract(Qty, line.BeforeStockQty), { ...reason, Type })
    } else {
      line.BeforeStockQty = stockOf(data, StockNO, line)
      if (kind === 'transfer') line.ToStockQty = stockOf(data, ToStockNO, line)
      const Type = kind === 'out' ? STOCK_MOVE.stockOut : STOCK_MOVE.transferOut
      moveStock(data, StockNO, line, -Qty, { ...reason, Type })
    }
  }
  Object.assign(document, { Tag: kind === 'transfer' ? 1 : 2, ConfirmUser: EmployeeID, ConfirmDate: CreateDate })
}

export function receiveTransfer(data: MerchantData, document: StockDocument, { EmployeeID, CreateDate }: Undo) {
  const { PaperNO, ToStockNO, lines } = document
  if (document.kind !== 'transfer' || document.Tag !== 1) throw new Refusal('This transfer is not on its way.')
  const reason = { Type: STOCK_MOVE.transferIn, RelPaperNO: PaperNO, EmployeeID, CreateDate }
  const sent = data.stockLog.filter(({ RelPaperNO, Type }) => RelPaperNO === PaperNO && Type === STOCK_MOVE.transferOut)
  for (const line of lines) {
    const cost = sent.find((entry) => sameBatch(entry, line))?.CostPrice
    deliver(data, ToStockNO, line, line.Qty, reason, cost)
  }
  Object.assign(document, { Tag: 2, InStockConfirmUser: EmployeeID, InStockConfirmDate: CreateDate })
}

export function receivePurchase(data: MerchantData, purchase: Purchase, { EmployeeID, CreateDate }: Undo) {
  if (purchase.Tag !== 0) throw new Refusal('This purchase is no longer open.')
  const reason = { Type: STOCK_MOVE.purchase, RelPaperNO: purchase.PaperNO, EmployeeID, CreateDate }
  for (const line of purchase.lines) deliver(data, purchase.StockNO, line, line.ReceiveQty, reason, line.Price)
  Object.assign(purchase, { Tag: 2, Status: 3, ConfirmUser: EmployeeID, ConfirmDate: CreateDate })
}
