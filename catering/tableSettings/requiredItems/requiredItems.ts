/*
 * Loads and saves a store's required items through `$frame`, with readItems normalising what comes
 * in and columnsOf shaping what goes out, and lists the goods to choose from.
 */
import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'
import type { Amount } from '@/core/values/money'
import { columnsOf, readItems, type ItemRecord, type TableRequiredItem } from './requiredItemRules'

export interface GoodsChoice {
  GoodsID: Code
  GoodsDesc: string
  CateNO: Code
  CateDesc: string
  Price: Amount
}

export type RequiredItemsForm = { StoreID: Code } & ReturnType<typeof columnsOf>

export const loadRequiredItems = async (StoreID: Code) =>
  readItems(await $frame.getStdQueryData<ItemRecord>('PC_TableGoods', { StoreID }))

/** Replaces the store's whole list. */
export const saveRequiredItems = (StoreID: Code, items: TableRequiredItem[]) =>
  $frame.postBusiness('PC_TableGoodsModify', { StoreID, ...columnsOf(items) }, false)

export async function listGoodsOnSale() {
  const result = await $frame.getStdQueryData<GoodsChoice>('APP_V2MGoods', { Tag: 0 })
  // A missing answer or a missing `StdQuery` gives an empty list, so callers can loop without a
  // check.
  return result?.StdQuery ?? []
}
