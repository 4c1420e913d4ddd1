/*
 * Finds the goods and batches that can be put on a stock document, and describes a batch for
 * display. A search first selects goods by text, then spreads each over its batches in the asked
 * warehouse, and adds the stock, the present end of the stock log and the number of open counts to
 * every row. One handler serves the pickers of all four document kinds. Saving and reading
 * documents relies on the same batch description and the same rule for open counts.
 */
import type { GoodsBatch } from '@/stock/documents/paperLines'
import { requireStore } from '../access'
import { familiesOf } from '../catalogue/goods'
import { finds, isSame, isSameCode } from '../filters'
import { defaultBatch, lastLogID, sameBatch, stockOf } from '../ledger/stock'
import { SALE, type BatchKey, type Goods, type MerchantData } from '../model'
import { answerQuery, type Caller, type Parameters } from '../server'
import { warehouseOf } from './warehouses'

/** The draft stock-takes that hold a batch. While there is one, no other document may add the batch. */
export const openCountsOf = ({ stockDocuments }: MerchantData, StockNO: string, key: BatchKey) =>
  stockDocuments.filter(
    (paper) =>
      paper.kind === 'check' &&
      paper.Tag === 0 &&
      paper.StockNO === StockNO &&
      paper.lines.some((line) => sameBatch(line, key)),
  )

/** A batch with what people know its goods by. */
export function describeBatch(data: MerchantData, { GoodsID, BatchNO, ProduceDate, ExpireDate }: BatchKey) {
  // Throws if the goods are unknown, so goods must stay in the list for as long as a batch or a
  // document line names them. Deleted ones are told by their SaleTag.
  const { GoodsDesc, GoodsNO, Barcode, SpecType, Sku, CateNO } = data.goods.find((goods) => goods.GoodsID === GoodsID)!
  const TypeDesc = data.categories.find((category) => category.CateNO === CateNO)?.CateDesc ?? ''
  // Picks the four key fields, so that a StockQty on the passed object gets neither into the row
  // nor into its RowID. Their order here is the order within the RowID.
  const batch = { GoodsID, BatchNO, ProduceDate, ExpireDate }
  return { RowID: Object.values(batch).join('|'), ...batch, GoodsDesc, GoodsNO, Barcode, TypeDesc, SpecType, Sku }
}

/**
 * Combos and goods with variants have no stock of their own, and deleted goods only what is `left` of them. Those whose
 * code is the search text come first.
 */
export function findGoods(data: MerchantData, text: unknown, left = new Set<string>()) {
  const families = familiesOf(data)
  // As a number, the match can be sorted on: 1 goes before 0, and equal goods keep their catalogue
  // order. The sort works on the filtered copy, not on the merchant's own list.
  const hasCode = ({ Barcode, GoodsNO }: Goods) => Number(isSameCode(Barcode, text) || isSameCode(GoodsNO, text))
  return data.goods
    .filter(
      ({ SaleTag, GoodsType, GoodsID }) =>
        left.has(GoodsID) || (SaleTag !== SALE.deleted && GoodsType !== 100 && !families.has(GoodsID)),
    )
    .filter(({ GoodsDesc, GoodsNO, Barcode }) => finds(text, GoodsDesc, GoodsNO, Barcode))
    .sort((a, b) => hasCode(b) - hasCode(a))
}

function findBatches(parameters: Parameters, data: MerchantData, caller: Caller): GoodsBatch[] {
  const { GoodsDesc, ToStockNO, HasStockQty } = parameters
  const warehouse = warehouseOf(data, parameters.StockNO)
  const { StockNO } = warehouse
  requireStore(caller, warehouse)
  // Marks the point in the log at which these quantities were read. A count posts it back as
  // BookLogID together with the quantity it started from.
  const BookLogID = lastLogID(data)
  // Any quantity but 0 counts as left, a negative one too, so a deleted product can be picked
  // until its stock here is even.
  const left = new Set(
    data.batches.filter((batch) => batch.StockNO === StockNO && batch.StockQty).map(({ GoodsID }) => GoodsID),
  )
  return findGoods(data, GoodsDesc, left)
    .flatMap(({ GoodsID }) => {
      const batches = data.batches.filter((batch) => batch.StockNO === StockNO && batch.GoodsID === GoodsID)
      // Moves empty batches to the end and keeps the order otherwise: quantities 0, 5, -2 become
      // 5, -2, 0.
      batches.sort((a, b) => Number(!a.StockQty) - Number(!b.StockQty))
      // Goods without a batch here still get one row, with the default batch and no stock, so that
      // their first stock can be counted or adjusted in. HasStockQty 1 removes that row again,
      // along with empty and negative batches.
      return batches.length ? batches : [{ ...defaultBatch(GoodsID), StockQty: 0 }]
    })
    .filter(({ StockQty }) => StockQty > 0 || !isSame(HasStockQty, 1))
    .map((batch) => ({
      ...describeBatch(data, batch),
      StockQty: batch.StockQty,
      BookLogID,
      ...(ToStockNO && { ToStockQty: stockOf(data, ToStockNO, batch) }),
      HasStockCheck: openCountsOf(data, StockNO, batch).length,
    }))
}

answerQuery('APP_StockAdjustSelectGoodsLikeStd', 'staff', findBatches)
answerQuery('APP_StockCheckSelectGoodsLikeStd', 'staff', findBatches)
answerQuery('APP_StockOutSelectGoodsLikeStd', 'staff', findBatches)
answerQuery('APP_StockTransSelectGoodsLikeStd', 'staff', findBatches)
