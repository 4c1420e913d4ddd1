import { $frame } from '@/core/backend/frame'
import { currentSession } from '@/core/backend/session'
import { logFailure } from '@/core/ui/failures'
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

/** With a single warehouse in the store there is nothing to choose. If the query fails, the user chooses as usual. */
export async function takeOnlyWarehouse(paper: { StockNO: Code; StockDesc: string }) {
  const query = { StoreID: currentSession().storeID, StockDesc: '', start: 0, length: 2 }
  const found = (await listWarehouses(query).catch(logFailure))?.StdQuery ?? []
  if (found.length !== 1 || paper.StockNO) return
  const { StockNO, StockDesc } = found[0]!
  Object.assign(paper, { StockNO, StockDesc })
}

/** Without a `StoreID`, returns the warehouses of all stores. */
export async function listWarehouseChoices(StockDesc: string, StoreID?: Code) {
  const query = { StoreID, StockDesc, start: 0, length: 100000 }
  return (await $frame.getStdQueryData<Warehouse>('APP_StockStorageSelect', query)).StdQuery ?? []
}

export const loadWarehouse = (StockNO: string) =>
  $frame.getDataObjectData<Warehouse>('APP_StockStorageDos', { StockNO })

export const modifyWarehouse = (form: WarehouseForm | { UpdateFlag: 'D'; StockNO: string; StoreID: Code }) =>
  $frame.postBusiness('APP_StockStorageModify', form)
