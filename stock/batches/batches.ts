import { $frame } from '@/core/backend/frame'
import { booking } from '@/core/booking/booking'
import type { Code } from '@/core/values/codes'
import type { DayRange } from '@/core/values/dateRanges'
import type { StorePage } from '../lists/useStockList'
import type { HasStockQty, NamedGoods } from '../onHand/stockOnHand'
import { ALL_WAREHOUSES } from '../warehouses/warehouses'
import type { ShelfLife } from './batchRules'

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

export const changeBatch = (form: BatchChangeForm) => booking('APP_StockBatchInfoModify', form, { showToast: false })
