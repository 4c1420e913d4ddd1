import { $frame } from '@/core/backend/frame'
import { booking } from '@/core/booking/booking'
import { isCode, type Code } from '@/core/values/codes'
import type { DayRange } from '@/core/values/dateRanges'
import type { StorePage } from '../lists/useStockList'
import type { HasStockQty, NamedGoods } from '../onHand/stockOnHand'
import { ALL_WAREHOUSES } from '../warehouses/warehouses'
import { getGoodsBatchKey, type BatchIdentity, type ShelfLife } from './batchRules'

const MOST_BATCHES = 100000

export interface BatchFields {
  BatchNO: string
  ProduceDate: string
  ExpireDate: string
}

/** The batch that the editor opens with. A missing date is an empty text. */
export interface EditedBatch extends NamedGoods, BatchFields, ShelfLife {
  StoreID: Code
  StockNO: string
  StockDesc?: string
  StockQty?: number
  SpecType?: string
}

export interface BatchStockRow extends EditedBatch {
  RowID: Code
  StoreStockDesc?: string
}

type Prefixed<Prefix extends string> = Record<`${Prefix}${keyof BatchFields}`, string>

export interface BatchChangeForm extends Prefixed<'Old'>, Prefixed<'New'> {
  StoreID: Code
  StockNO: string
  GoodsID: Code
}

export interface BatchChangeLogRow extends Prefixed<'Old'>, Prefixed<'New'> {
  RowID?: Code
  ModifyNO: string
  GoodsDesc?: string
  StoreStockDesc?: string
  StockQty?: number
  CreateDate?: string
  CreateEmployeeName?: string
  CreateUser?: string
}

type BatchQuery = StorePage & Partial<NamedGoods> & { BatchNO: string }

export const listBatches = (query: BatchQuery & { HasStockQty: HasStockQty }) =>
  $frame.getStdQueryData<BatchStockRow>('APP_StockBatchInfoStd', { ...query, StockNO: ALL_WAREHOUSES })

export const listBatchChanges = (query: BatchQuery & DayRange) =>
  $frame.getStdQueryData<BatchChangeLogRow>('APP_StockBatchModifyLogStd', { ...query, StockNO: ALL_WAREHOUSES })

/** Returns the other batch that the stock of this one would join under its new number and dates. */
export async function findJoinedBatch(batch: EditedBatch, next: BatchFields) {
  const { StoreID, StockNO, GoodsID } = batch
  const page = { pageNo: 1, pageSize: MOST_BATCHES, start: 0, length: MOST_BATCHES }
  const { StdQuery } = await listBatches({ StoreID, GoodsID, BatchNO: '', HasStockQty: 1, ...page })
  const find = (wanted: BatchIdentity) =>
    StdQuery.find((row) => isCode(row.StockNO, StockNO) && getGoodsBatchKey(row) === getGoodsBatchKey(wanted))
  // After a save whose answer was lost, the other one is this batch itself.
  const [own, other] = [find(batch), find({ GoodsID, ...next })]
  return own && other !== own ? other : undefined
}

export const changeBatch = (form: BatchChangeForm) => booking('APP_StockBatchInfoModify', form, { showToast: false })
