/*
 * Asks the backend what is in stock, either as a page of goods or consumables, or per warehouse
 * for a single one of them. In both cases the kind selects the backend query, so a caller must
 * pass the same kind to both functions.
 */
import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'
import type { StorePage } from '../lists/useStockList'

export interface NamedGoods {
  GoodsID: Code
  GoodsDesc: string
}

export interface StockOnHand extends NamedGoods {
  /** In the current store. */
  StockQty?: number
  /** In all stores. */
  AllStockQty?: number
  SpecType?: string
  GoodsTypeDesc?: string
  TypeDesc?: string
}

export interface WarehouseStock {
  StockNO?: string
  StockDesc?: string
  StockQty?: number
}

/** 1 asks only for what holds stock, -1 for everything. */
export type HasStockQty = 1 | -1

export type OnHandKind = 'goods' | 'consumable'

/**
 * Only the goods query takes a `TypeID`. It is spread in last, so it wins over one in `query`.
 */
export const listStockOnHand = (kind: OnHandKind, query: StorePage & Partial<NamedGoods>) =>
  kind === 'goods'
    ? $frame.getStdQueryData<StockOnHand>('APP_StockInventoryGoodsStd', { ...query, TypeID: '1' })
    : $frame.getStdQueryData<StockOnHand>('APP_StockInventoryConsumableStd', query)

export async function getGoodsStocks(kind: OnHandKind, GoodsID: Code, HasStockQty: HasStockQty) {
  const name = kind === 'goods' ? 'APP_StockInventoryGoodsStocksStd' : 'APP_StockInventoryConsumableStocksStd'
  // A result without rows becomes an empty array.
  return (await $frame.getStdQueryData<WarehouseStock>(name, { GoodsID, HasStockQty })).StdQuery ?? []
}
