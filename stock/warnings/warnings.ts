/*
 * Fetches the low-stock and expiry warnings page by page, and reads and saves the number of days
 * from which a batch counts as near its expiry. That number is a merchant setting shared under one
 * key by the reading and the saving function.
 */
import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'
import type { BatchFields } from '../batches/batches'
import type { CostRight } from '../costRight'
import type { StorePage } from '../lists/useStockList'
import { readDays } from './warningRules'

interface Warning {
  RowID: Code
  GoodsDesc?: string
  /** A fixed Chinese word in every language. */
  WarningType?: string
  StockQty?: number
}

export interface LowStockWarning extends Warning {
  GoodsNO?: string
  Barcode?: string
  SpecType?: string
  AvailableDays?: number
  InTransitQty?: number
  SuggestQtyRaw?: number
  SupplierNO?: string
  SupplierDesc?: string
  PurchasePrice?: number
}

export interface ExpiryWarning extends Warning, BatchFields {
  StoreStockDesc?: string
  RemainDays: number
}

export type ExpireStatus = '-1' | 'near' | 'expired'

/**
 * Spread after the query in both lists, so neither can be narrowed by type or category.
 */
const ALL_GOODS = { TypeID: '-1', CateNO: '-1' }

export const listLowStock = (query: StorePage, GoodsDesc: string) =>
  $frame.getStdQueryData<LowStockWarning, CostRight>('APP_StockWarningStd', { ...query, ...ALL_GOODS, GoodsDesc })

export const listExpiringBatches = (query: StorePage & { ExpireStatus: ExpireStatus }, GoodsDesc: string) =>
  $frame.getStdQueryData<ExpiryWarning>('APP_StockExpireWarningStd', { ...query, ...ALL_GOODS, GoodsDesc })

const THRESHOLD = 'StockBatchNearExpireDays'
const USUAL_DAYS = 30

/**
 * "45 days" gives 45. A missing, blank or negative setting gives 30, but a stored 0 stays 0,
 * because `??` replaces only null and undefined.
 */
export async function getNearExpireDays() {
  const { StdQuery: settings } = await $frame.getStdQueryData<{ Code: string; Value?: Code }>('APP_MerchantConfig')
  return readDays(settings?.find(({ Code }) => Code === THRESHOLD)?.Value) ?? USUAL_DAYS
}

/**
 * Code and value travel as arrays with one entry each.
 */
export const saveNearExpireDays = (days: number) =>
  $frame.postBusiness('APP_MerchantConfigModify', { Code: [THRESHOLD], Value: [String(days)], ServiceTag: '' }, false)
