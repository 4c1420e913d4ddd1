import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'

export interface Warehouse {
  StockNO: string
  StockDesc: string
  Address: string
  IsDefault: Code
  StoreID?: Code
  StoreDesc?: string
}

export type WarehouseForm = Warehouse & { UpdateFlag: 'I' | 'U' }

/** As a filter, this number stands for every warehouse. */
export const ALL_WAREHOUSES = '-1'

export const listWarehouses = (query: { StoreID: Code; StockDesc: string; start: number; length: number }) =>
  $frame.getStdQueryData<Warehouse>('APP_StockStorageStd', query)

/** Without a `StoreID`, returns the warehouses of all stores. */
export async function listWarehouseChoices(StockDesc: string, StoreID?: Code) {
  const query = { StoreID, StockDesc, start: 0, length: 100000 }
  return (await $frame.getStdQueryData<Warehouse>('APP_StockStorageSelect', query)).StdQuery ?? []
}

export const loadWarehouse = (StockNO: string) =>
  $frame.getDataObjectData<Warehouse>('APP_StockStorageDos', { StockNO })

export const modifyWarehouse = (form: WarehouseForm | { UpdateFlag: 'D'; StockNO: string; StoreID: Code }) =>
  $frame.postBusiness('APP_StockStorageModify', form)
