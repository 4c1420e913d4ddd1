/*
 * Answers the list queries for the four kinds of stock documents. One factory makes a handler per
 * kind, which picks the documents that touch the store's warehouses and pass the query's filters,
 * puts the newest first and turns each into a summary row. The rows are worked out from the
 * documents and the ledger on each call, and nothing is written. The queries are registered when
 * the module is loaded.
 */
import type { DocumentSummary } from '@/stock/lists/documentLists'
import { subtract, sum } from '../amounts'
import { passes } from '../filters'
import { linesOf } from '../ledger/documents'
import type { MerchantData, StockDocument, StockKind } from '../model'
import { answerQuery, type Parameters } from '../server'
import { employeeName } from '../staff/names'
import { wordsOf } from '../words'
import { isInPeriod, newestFirst } from './listRows'
import { placeOf, warehousesIn } from './warehouses'

function typeText(data: MerchantData, { kind, Type, StockNO, ToStockNO }: StockDocument) {
  const text = wordsOf(data)
  if (kind === 'adjust') return Type === 1 ? text('退货入库', 'Return') : text('手工调整', 'Manual')
  // Type counts from 1 and the array from 0, so Type 2 reads index 1, the loss. A Type without an
  // entry, such as 3, falls back to the last wording.
  if (kind === 'out')
    return [text('领用', 'Internal use'), text('报损', 'Loss or damage')][Type - 1] ?? text('其他', 'Other')
  if (kind === 'check') return ''
  // Only transfers may get this far, since both warehouses are looked up to compare their stores.
  const staysInStore = placeOf(data, StockNO).StoreID === placeOf(data, ToStockNO).StoreID
  return staysInStore ? text('店内调拨', 'Within the store') : text('门店间调拨', 'Between stores')
}

function summaryOf(data: MerchantData, document: StockDocument): DocumentSummary {
  const { PaperNO, Tag, ToStockNO, RelPaperNO, RelOrderPaperNO, CreateDate, ConfirmDate } = document
  const lines = linesOf(data, document)
  // Negative where the books had more: Qty 7 against a book stock of 10 gives -3, which adds 3 to
  // LossQty and 0 to OverflowQty. The two are summed apart, so that gains do not hide losses.
  const differences = lines.map(({ Qty, BeforeStockQty }) => subtract(Qty, BeforeStockQty))
  return {
    ...placeOf(data, document.StockNO),
    RowID: PaperNO,
    PaperNO,
    Tag,
    TypeDesc: typeText(data, document),
    GoodsCount: lines.length,
    CreateUser: employeeName(data, document.CreateUser),
    CreateDate,
    ConfirmUser: employeeName(data, document.ConfirmUser),
    ConfirmDate,
    ...(ToStockNO && { ToStockNO, ToStockDesc: placeOf(data, ToStockNO).StockDesc }),
    ...(document.kind === 'adjust' && {
      RelPaperNO,
      RelOrderPaperNO,
      LossQty: sum(...differences.map((difference) => Math.max(0, -difference))),
      OverflowQty: sum(...differences.map((difference) => Math.max(0, difference))),
    }),
  }
}

const listOf = (kind: StockKind) => (query: Parameters, data: MerchantData) => {
  // Only StoreID narrows the warehouses here. The warehouse numbers in the query are compared with
  // the documents below, each with its own end of a transfer.
  const own = warehousesIn(data, { StoreID: query.StoreID })
  // FormStockNO replaces StockNO as soon as it is posted, even if empty, because ?? passes over
  // null and undefined only.
  const documents = data.stockDocuments.filter(
    (document) =>
      document.kind === kind &&
      // The receiving store must see a transfer too, or nobody could take it in.
      (own.has(document.StockNO) || own.has(document.ToStockNO)) &&
      passes(document.StockNO, query.FormStockNO ?? query.StockNO) &&
      passes(document.ToStockNO, query.ToStockNO) &&
      passes(document.Type, query.Type) &&
      passes(document.Tag, query.Tag) &&
      isInPeriod(document, query),
  )
  return newestFirst(documents).map((document) => summaryOf(data, document))
}

answerQuery('APP_StockAdjustStd', 'staff', listOf('adjust'))
answerQuery('APP_StockCheckStd', 'staff', listOf('check'))
answerQuery('APP_StockOutStd', 'staff', listOf('out'))
answerQuery('APP_StockTransStd', 'staff', listOf('transfer'))
