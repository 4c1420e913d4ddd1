import { subtract, sum } from '../amounts'
import { STOCK_MOVE, type MerchantData, type Purchase, type StockDocument, type StockLine } from '../model'
import { newPaperNO } from '../numbers'
import { Refusal } from '../refusal'
import { findBatch, moveStock, sameBatch } from './stock'
import type { Undo } from './undo'

export type NewDocument = Partial<StockDocument> & Pick<StockDocument, 'kind' | 'StockNO' | 'CreateUser' | 'CreateDate'>

/** A draft; its lines remember the book stock that they were written against. */
export function newDocument(
  data: MerchantData,
  { lines = [], ...given }: Omit<NewDocument, 'lines'> & { lines?: Omit<StockLine, 'BeforeStockQty'>[] },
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
    lines: lines.map((line) => ({ ...line, BeforeStockQty: findBatch(data, given.StockNO, line)?.StockQty ?? 0 })),
  }
  data.stockDocuments.push(document)
  return document
}

/** What other counts and adjustments have booked on a batch since it last had the stock that the line was counted against. */
function correctedSince({ stockLog }: MerchantData, StockNO: string, line: StockLine) {
  const moves = stockLog.filter((entry) => entry.StockNO === StockNO && sameBatch(entry, line))
  const last = moves.findLastIndex(({ AfterStockQty }) => AfterStockQty === line.BeforeStockQty)
  if (last < 0 && line.BeforeStockQty) return 0 // only a stock of 0 can be older than the log
  const corrections = moves
    .slice(last + 1)
    .filter(({ Type }) => Type === STOCK_MOVE.stockTake || Type === STOCK_MOVE.adjustment)
  return sum(...corrections.map(({ Qty }) => Qty))
}

/** Books a draft: a transfer is then on its way, everything else is done. */
export function approveDocument(data: MerchantData, document: StockDocument, { EmployeeID, CreateDate }: Undo) {
  const { PaperNO, StockNO, kind, lines } = document
  if (document.Tag !== 0) throw new Refusal('This document is no longer a draft.')
  const stockOf = (line: StockLine) => findBatch(data, StockNO, line)?.StockQty ?? 0
  if ((kind === 'out' || kind === 'transfer') && lines.some((line) => line.Qty > stockOf(line))) {
    throw new Refusal('There is not enough in stock.')
  }
  const reason = { RelPaperNO: PaperNO, EmployeeID, CreateDate }
  for (const line of lines) {
    const { Qty } = line
    if (kind === 'adjust' || kind === 'check') {
      // Sales went on since the quantity was set, so only the difference found then is booked.
      line.BeforeStockQty = sum(line.BeforeStockQty, correctedSince(data, StockNO, line))
      const Type = kind === 'check' ? STOCK_MOVE.stockTake : STOCK_MOVE.adjustment
      moveStock(data, StockNO, line, subtract(Qty, line.BeforeStockQty), { ...reason, Type })
    } else {
      line.BeforeStockQty = stockOf(line)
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
    moveStock(data, ToStockNO, line, line.Qty, reason, cost)
  }
  Object.assign(document, { Tag: 2, InStockConfirmUser: EmployeeID, InStockConfirmDate: CreateDate })
}

export function receivePurchase(data: MerchantData, purchase: Purchase, { EmployeeID, CreateDate }: Undo) {
  if (purchase.Tag !== 0) throw new Refusal('This purchase is no longer open.')
  const reason = { Type: STOCK_MOVE.purchase, RelPaperNO: purchase.PaperNO, EmployeeID, CreateDate }
  for (const line of purchase.lines) moveStock(data, purchase.StockNO, line, line.ReceiveQty, reason, line.Price)
  Object.assign(purchase, { Tag: 2, Status: 3, ConfirmUser: EmployeeID, ConfirmDate: CreateDate })
}
