import { $frame } from '@/core/backend/frame'
import { currentSession } from '@/core/backend/session'
import type { Code } from '@/core/values/codes'
import type { CostRight } from '@/stock/costRight'

/** The parameters of all three purchase editors. */
export interface PurchaseOpening extends CostRight {
  UpdateFlag?: 'I' | 'U'
  PaperNO?: string
}

export interface PurchaseState {
  /** 0 open, 1 voided, 2 received. */
  Tag?: Code | null
  /** 0 draft, 1 sent, 2 delivered, 3 received. */
  Status?: Code | null
  /** The reading of a purchase's photos: 0 idle or finished, 1 running, 2 failed. */
  AIStatus?: Code | null
}

/** The header of a purchase. */
export interface PurchasePaper extends PurchaseState, CostRight {
  PaperNO: string
  StockNO: string
  StockDesc: string
  SupplierNO: string
  SupplierDesc: string
  ChargeDay: string
  Memo: string
  CreateUser?: string
  CreateUserName?: string
  CreateDate?: string
  ConfirmUser?: string
  ConfirmUserName?: string
  ConfirmDate?: string
}

export const BLANK_PURCHASE = { PaperNO: '', StockNO: '', StockDesc: '', SupplierNO: '', SupplierDesc: '', Memo: '' }

/** A line of a purchase, as the backend returns it. */
export interface StoredPurchaseLine {
  GoodsID: Code
  GoodsNO?: string
  Barcode?: string
  GoodsDesc?: string
  TypeDesc?: string
  SpecType?: string
  Sku?: string
  Qty?: Code | null
  /** Another name for `Qty`. */
  Number?: Code | null
  ReceiveQty?: Code | null
  Price?: Code | null
  BatchNO?: Code | null
  ProduceDate?: string | null
  ExpireDate?: string | null
  BatchManageTag?: Code
  ExpireManageTag?: Code
  ShelfLifeDays?: number | null
  Memo?: string
}

export type SaveReply = { PaperNO?: string } | null

/** An empty reply is a failed load. Shown as an empty purchase, it could be saved over the stored one. */
export async function readPurchase<Paper extends PurchasePaper>(name: string, PaperNO: string) {
  const paper = await $frame.getDataObjectData<Paper>(name, { PaperNO })
  if (!paper?.PaperNO) throw new Error(`The backend returned no purchase ${PaperNO}.`)
  return paper
}

/** A purchase in the list. Here `CreateUser` and `ConfirmUser` are names. */
export interface PurchaseRow extends Partial<PurchasePaper> {
  PaperNO: string
  RowID?: Code
  TagDesc?: string
  StatusDesc?: string
  IsPhotoPurchase?: Code
  AIImages?: string | null
  StoreID?: Code
  nStoreID?: Code
  StoreDesc?: string
  StoreStockNO?: string
  StoreStockDesc?: string
  GoodsCount?: Code
  GoodsQty?: Code
  ReceiveQty?: Code
  TotalAmount?: Code
}

export interface PurchaseQuery {
  /** "-1" for all warehouses. */
  StockNO: string
  BegDate: string
  EndDate: string
}

export function listPurchases({ StockNO, BegDate, EndDate }: PurchaseQuery) {
  const { storeID: StoreID, userID: MerchantOperatorID } = currentSession()
  const query = { StoreID, StockNO, BegDate, EndDate, MerchantOperatorID, start: 0, length: 100_000 }
  return $frame.getStdQueryData<PurchaseRow, CostRight>('APP_PurchaseStd', query)
}

export interface MergeForm {
  /** The draft that remains. */
  PaperNO: string
  MergePaperNO: string[]
}

export const mergePurchases = (form: MergeForm) => $frame.postBusiness('APP_PurchaseMerge', form, false)

export const deletionForm = (PaperNO: string, StockNO: string, StoreID: Code = currentSession().storeID) => ({
  UpdateFlag: 'D',
  PaperNO,
  StockNO,
  StoreID,
})

export const deletePurchase = (PaperNO: string, StockNO: string, StoreID?: Code) =>
  $frame.postBusiness('APP_PurchaseModify', deletionForm(PaperNO, StockNO, StoreID), false)
