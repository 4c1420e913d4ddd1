import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'
import type { DayRange } from '@/core/values/dateRanges'
import type { Amount } from '@/core/values/money'
import type { StorePage } from './useStockList'

/** A stock document as its list shows it. */
export interface DocumentSummary {
  RowID?: Code
  PaperNO: string
  Tag: Code
  TagDesc?: string
  StoreDesc?: string
  StockNO?: string
  StockDesc?: string
  StoreStockDesc?: string
  ToStockNO?: string
  ToStockDesc?: string
  TypeDesc?: string
  TransTypeDesc?: string
  GoodsCount?: Amount
  LossQty?: Amount
  OverflowQty?: Amount
  RelPaperNO?: string
  RelOrderPaperNO?: string
  CreateUser?: string
  CreateDate?: string
  ConfirmUser?: string
  ConfirmDate?: string
}

/** -1 lets everything pass. In a transfer list, `StockNO` is the sending warehouse. */
export interface DocumentFilter extends DayRange {
  StockNO: string
  ToStockNO: string
  Type: number
  Tag: number
}

export type DocumentQuery = DocumentFilter & StorePage

const listOf = (name: string, query: Partial<DocumentQuery> & { FormStockNO?: string }) =>
  $frame.getStdQueryData<DocumentSummary>(name, query)

const withoutCodes = { Type: undefined, Tag: undefined }

export const listAdjustments = (query: DocumentQuery) =>
  listOf('APP_StockAdjustStd', { ...query, ToStockNO: undefined })

export const listStockTakes = (query: DocumentQuery) =>
  listOf('APP_StockCheckStd', { ...query, ...withoutCodes, ToStockNO: undefined })

export const listStockOuts = (query: DocumentQuery) =>
  listOf('APP_StockOutStd', { ...query, ...withoutCodes, ToStockNO: undefined })

export const listTransfers = (query: DocumentQuery) =>
  listOf('APP_StockTransStd', { ...query, ...withoutCodes, FormStockNO: query.StockNO })
