import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'
import type { DayRange } from '@/core/values/dateRanges'
import type { BatchFields } from '../batches/batches'
import type { StorePage } from '../lists/useStockList'
import type { NamedGoods } from '../onHand/stockOnHand'
import { ALL_WAREHOUSES } from '../warehouses/warehouses'

/** One change of one batch's quantity in one warehouse. */
export interface StockLogRow extends NamedGoods, Partial<BatchFields> {
  RowID?: Code
  LogID?: Code
  RelPaperNO?: string
  Qty?: number
  BeforeStockQty?: number
  AfterStockQty?: number
  StockDesc?: string
  TypeDesc?: string
  SpecType?: string
  CreateDate?: string
}

type LogQuery = StorePage & DayRange & Partial<NamedGoods> & { PaperNO: string }

/** With a `batch`, lists the movements of that batch only. */
export async function listStockLog(query: LogQuery, batch?: Partial<BatchFields>) {
  const result = await $frame.getStdQueryData<StockLogRow>('APP_StockLogStd', {
    ...query,
    StockNO: ALL_WAREHOUSES,
    BatchNO: batch?.BatchNO ?? '',
    ProduceDate: batch?.ProduceDate ?? '',
    ExpireDate: batch?.ExpireDate ?? '',
    // The default batch has three empty fields, which alone would mean every batch.
    ExactBatch: batch && 1,
  })
  const StdQuery = (result.StdQuery ?? []).map((row, index) => ({
    ...row,
    key: row.RowID || row.LogID || [row.RelPaperNO, row.GoodsID, row.CreateDate, index].join('-'),
  }))
  return { ...result, StdQuery }
}
