import type { Warehouse, WarehouseForm } from '@/stock/warehouses/warehouses'
import { requireStore } from '../access'
import { finds, isSame, passes } from '../filters'
import type { MerchantData } from '../model'
import { newID } from '../numbers'
import { answerObject, answerPost, answerQuery, Refusal, type Parameters } from '../server'

export function warehouseOf({ warehouses }: MerchantData, StockNO: unknown) {
  const warehouse = warehouses.find((warehouse) => isSame(warehouse.StockNO, StockNO))
  if (!warehouse) throw new Refusal('This warehouse does not exist.')
  return warehouse
}

/** The numbers of the warehouses that pass a list's filters by store and warehouse. */
export const warehousesIn = ({ warehouses }: MerchantData, { StoreID, StockNO }: Parameters) =>
  new Set(
    warehouses
      .filter((warehouse) => passes(warehouse.StoreID, StoreID) && passes(warehouse.StockNO, StockNO))
      .map((warehouse) => warehouse.StockNO),
  )

/** The names of a warehouse and its store, as lists show them. */
export function placeOf(data: MerchantData, StockNO: string) {
  const { StoreID, StockDesc } = warehouseOf(data, StockNO)
  const StoreDesc = data.stores.find((store) => store.StoreID === StoreID)?.StoreDesc ?? ''
  const StoreStockDesc = StockDesc.startsWith(StoreDesc) ? StockDesc : `${StoreDesc} / ${StockDesc}`
  return { StoreID, StoreDesc, StockNO, StockDesc, StoreStockDesc }
}

const findWarehouses = ({ StoreID, StockDesc }: Parameters, data: MerchantData) =>
  data.warehouses
    .filter((warehouse) => passes(warehouse.StoreID, StoreID) && finds(StockDesc, warehouse.StockDesc))
    .map((warehouse) => ({ ...warehouse, StoreDesc: placeOf(data, warehouse.StockNO).StoreDesc }))

answerQuery<Warehouse>('APP_StockStorageStd', 'staff', findWarehouses)
answerQuery<Warehouse>('APP_StockStorageSelect', 'staff', findWarehouses)
answerObject<Warehouse>('APP_StockStorageDos', 'staff', ({ StockNO }, data) => warehouseOf(data, StockNO))

function removeWarehouse(data: MerchantData, { StockNO, StoreID }: { StockNO: string; StoreID: string }) {
  const isUsed =
    [...data.batches, ...data.stockLog, ...data.purchases].some((record) => record.StockNO === StockNO) ||
    data.stockDocuments.some((document) => document.StockNO === StockNO || document.ToStockNO === StockNO)
  if (isUsed) throw new Refusal('This warehouse has stock records or documents, so it cannot be deleted.')
  // Without a warehouse, the store's sales would no longer lower any stock.
  if (warehousesIn(data, { StoreID }).size === 1) throw new Refusal('A store needs at least one warehouse.')
  data.warehouses = data.warehouses.filter((warehouse) => warehouse.StockNO !== StockNO)
}

type Posted = Omit<WarehouseForm, 'UpdateFlag'> & { UpdateFlag: string }

answerPost<Posted>('APP_StockStorageModify', 'manager', (form, data, caller) => {
  const stored = form.UpdateFlag === 'I' ? undefined : warehouseOf(data, form.StockNO)
  // A warehouse stays in its store, whichever store the app shows now.
  const StoreID = stored?.StoreID ?? String(form.StoreID)
  if (!data.stores.some((store) => store.StoreID === StoreID)) throw new Refusal('This store does not exist.')
  requireStore(caller, { StoreID })
  if (stored && form.UpdateFlag === 'D') return removeWarehouse(data, stored)

  const StockDesc = String(form.StockDesc ?? '').trim()
  const others = data.warehouses.filter((other) => other.StoreID === StoreID && other !== stored)
  if (!StockDesc) throw new Refusal('A warehouse needs a name.')
  if (others.some((other) => other.StockDesc === StockDesc)) {
    throw new Refusal('This store already has a warehouse of that name.')
  }

  const IsDefault = isSame(form.IsDefault, 1) ? 1 : 0
  const fields = { StockDesc, Address: String(form.Address ?? '').trim(), IsDefault } as const
  if (IsDefault) for (const other of others) other.IsDefault = 0
  if (stored) Object.assign(stored, fields)
  else data.warehouses.push({ StockNO: newID(data, 'H'), StoreID, ...fields })
})
