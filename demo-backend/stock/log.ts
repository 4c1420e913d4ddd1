/*
 * Answers the query for the stock log. Entries are first filtered by warehouse, day, batch and
 * document number, then sorted with the newest first and joined with their goods. Entries whose
 * goods do not pass the search are dropped in that last step. The log itself is only read.
 */
import type { StockLogRow } from '@/stock/log/stockLog'
import { subtract } from '../amounts'
import { finds, isSame, passes } from '../filters'
import { STOCK_MOVE, type BatchKey, type StockLogEntry } from '../model'
import { answerQuery, type Parameters } from '../server'
import { NO_EXPIRY_DATE, NO_PRODUCTION_DATE } from '../storeTime'
import { wordsOf } from '../words'
import { goodsIn, isInPeriod, newestFirst } from './listRows'
import { warehouseOf, warehousesIn } from './warehouses'

/**
 * The Record type demands words for each move type, so adding a type without them does not
 * compile. Each pair is spread into the text function, which takes the Chinese first.
 */
const MOVE_WORDS: Record<StockLogEntry['Type'], [chinese: string, english: string]> = {
  [STOCK_MOVE.opening]: ['期初库存', 'Opening stock'],
  [STOCK_MOVE.sale]: ['销售出库', 'Sale'],
  [STOCK_MOVE.saleReturned]: ['销售退回', 'Sale returned'],
  [STOCK_MOVE.purchase]: ['采购入库', 'Purchase'],
  [STOCK_MOVE.adjustment]: ['库存调整', 'Stock adjustment'],
  [STOCK_MOVE.stockTake]: ['盘点', 'Stock count'],
  [STOCK_MOVE.stockOut]: ['出库', 'Stock-out'],
  [STOCK_MOVE.transferOut]: ['调拨出库', 'Transfer sent'],
  [STOCK_MOVE.transferIn]: ['调拨入库', 'Transfer received'],
  [STOCK_MOVE.batchRenamed]: ['批次修改', 'Batch change'],
  [STOCK_MOVE.soldEarly]: ['冲抵超卖', 'Sold before delivery'],
}

/** With `ExactBatch`, an empty field means the batch that has no such value. Otherwise it is no filter. */
function isOfBatch({ BatchNO, ProduceDate, ExpireDate }: BatchKey, query: Parameters) {
  // With ExactBatch, an empty field is replaced by the value that a batch without one stores: an
  // empty ProduceDate then matches NO_PRODUCTION_DATE alone. The comparison is strict, so the
  // posted value has to be text in the stored form.
  const matches = isSame(query.ExactBatch, 1)
    ? (value: string, asked: unknown, none: string) => value === (asked || none)
    : passes
  return (
    matches(BatchNO, query.BatchNO, '') &&
    matches(ProduceDate, query.ProduceDate, NO_PRODUCTION_DATE) &&
    matches(ExpireDate, query.ExpireDate, NO_EXPIRY_DATE)
  )
}

answerQuery<StockLogRow>('APP_StockLogStd', 'staff', (query, data) => {
  const own = warehousesIn(data, query)
  // Keyed by GoodsID, so this one map both filters the entries and supplies their names.
  const found = goodsIn(data, query)
  const entries = data.stockLog.filter(
    (entry) =>
      own.has(entry.StockNO) &&
      isInPeriod(entry, query) &&
      isOfBatch(entry, query) &&
      finds(query.PaperNO, entry.RelPaperNO),
  )
  return newestFirst(entries).flatMap((entry) => {
    const { LogID, RelPaperNO, GoodsID, BatchNO, ProduceDate, ExpireDate, Qty, AfterStockQty, CreateDate } = entry
    const goods = found.get(GoodsID)
    // An empty array adds no row to flatMap, which makes the goods filter work here without a
    // second pass.
    if (!goods) return []
    // The stock before a move is worked out backwards from the stock after it: a Qty of -3 that
    // left 7 means there were 10.
    return {
      LogID,
      RelPaperNO,
      GoodsID,
      GoodsDesc: goods.GoodsDesc,
      SpecType: goods.SpecType,
      BatchNO,
      ProduceDate,
      ExpireDate,
      Qty,
      BeforeStockQty: subtract(AfterStockQty, Qty),
      AfterStockQty,
      StockDesc: warehouseOf(data, entry.StockNO).StockDesc,
      TypeDesc: wordsOf(data)(...MOVE_WORDS[entry.Type]),
      CreateDate,
    }
  })
})
