/*
 * Loads and saves which printer each product is linked to, for kitchen or for label printing. The
 * kind picks a pair of backend names from one table, so both kinds share the same code. A save
 * posts the links it is given beside the store.
 */
import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'

export interface RoutingPrinter {
  PrintDeviceNO: Code
  PrintDeviceDesc: string
}

/** A product and the printer that it is linked to, if any. */
export interface RoutedGoods {
  GoodsID: Code
  GoodsDesc?: string
  CateNO?: Code | null
  CateDesc?: string | null
  PrintDeviceNO?: Code | null
  PrintDeviceDesc?: string | null
}

export interface RoutingRecord {
  $1?: RoutingPrinter[] | null
  $2?: RoutedGoods[] | null
}

/** Parallel lists. A printer number of `null` removes the link. */
export interface LinkChanges {
  GoodsID: Code[]
  PrintDeviceNO: Array<Code | null>
}

export type RoutingKind = keyof typeof NAMES

/**
 * `RoutingKind` is derived from these keys, so a new kind starts with an entry here.
 */
const NAMES = {
  kitchen: { load: 'PC_GooodsPrint', save: 'PC_GooodsPrintModify' },
  label: { load: 'PC_GoodsLabelPrint', save: 'PC_GoodsLabelPrintModify' },
}

export async function loadRouting(kind: RoutingKind, StoreID: Code) {
  const record = await $frame.getDataObjectData<RoutingRecord>(NAMES[kind].load, { StoreID })
  // A missing record or a null list becomes an empty list, so callers can loop without a check.
  return { printers: record?.$1 ?? [], goods: record?.$2 ?? [] }
}

export const saveLinks = (kind: RoutingKind, StoreID: Code, changes: LinkChanges) =>
  $frame.postBusiness(NAMES[kind].save, { StoreID, ...changes }, false)
