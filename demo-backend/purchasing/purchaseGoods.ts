import type { PurchaseGoods } from '@/purchasing/editor/purchaseLines'
import { requireStore } from '../access'
import { defaultBatch } from '../ledger/stock'
import { STOCK_MOVE, type BatchKey, type MerchantData, type StockLogEntry } from '../model'
import { answerQuery } from '../server'
import { describeBatch, findGoods } from '../stock/goodsLookup'
import { warehouseOf } from '../stock/warehouses'
import { costFor } from './costs'

/** A free piece says nothing about what the next one costs. */
const isPriced = ({ Type, CostPrice }: StockLogEntry) =>
  CostPrice > 0 && (Type === STOCK_MOVE.purchase || Type === STOCK_MOVE.opening)

/** The main supplier's price, else what was last paid for the product. */
export const proposedPrice = ({ supplierTerms, stockLog }: MerchantData, GoodsID: string) =>
  supplierTerms.find((terms) => terms.GoodsID === GoodsID && terms.IsDefault && terms.IsEnabled)?.PurchasePrice ||
  (stockLog.findLast((move) => move.GoodsID === GoodsID && isPriced(move))?.CostPrice ?? 0)

/** A purchase has no batch yet, so a count of any batch locks the whole product. */
export const isBeingCounted = ({ stockDocuments }: MerchantData, StockNO: string, GoodsID: string) =>
  stockDocuments.some(
    (paper) =>
      paper.kind === 'check' &&
      paper.Tag === 0 &&
      paper.StockNO === StockNO &&
      paper.lines.some((line) => line.GoodsID === GoodsID),
  )

export function describeGoods(data: MerchantData, batch: BatchKey) {
  const { BatchManageTag, ExpireManageTag, ShelfLifeDays } = data.goods.find(
    ({ GoodsID }) => GoodsID === batch.GoodsID,
  )!
  return { ...describeBatch(data, batch), BatchManageTag, ExpireManageTag, ShelfLifeDays }
}

answerQuery<PurchaseGoods>('APP_PurchaseInSelectGoodsStd', 'staff', ({ StockNO, GoodsDesc, GoodsNO }, data, caller) => {
  const warehouse = warehouseOf(data, StockNO)
  requireStore(caller, warehouse)
  return findGoods(data, GoodsDesc || GoodsNO).map(({ GoodsID }) => ({
    ...describeGoods(data, defaultBatch(GoodsID)),
    Price: costFor(caller, proposedPrice(data, GoodsID)),
    HasStockCheck: Number(isBeingCounted(data, warehouse.StockNO, GoodsID)),
  }))
})
