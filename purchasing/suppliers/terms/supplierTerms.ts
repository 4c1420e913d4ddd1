import { $frame } from '@/core/backend/frame'
import { currentSession } from '@/core/backend/session'
import type { Code } from '@/core/values/codes'
import type { Amount } from '@/core/values/money'
import type { CostRight } from '@/stock/costRight'
import type { Supplier } from '../suppliers'
import { termsColumns } from './termsRules'

export interface TermsGoods {
  GoodsID: Code
  GoodsDesc: string
  GoodsNO: string
  Barcode: string
}

/** On which terms one supplier sells one product. */
export interface SupplierGoodsRow extends Omit<Supplier, 'Address'> {
  SupplierGoodsNO: string
  PurchasePrice: Amount
  /** In per cent. */
  TaxRate: Amount
  /** 0 not set, 1 cash, 2 monthly, 3 on delivery, 4 on credit. */
  SettleType: number
  ShelfLife: Amount
  MinOrderQty: Amount
  LeadDays: Amount
  IsDefault: number
  IsEnabled: number
  Memo: string
  /** Added on the page and not stored yet. */
  IsNew?: boolean
}

/** A product with the terms of its main supplier. */
export interface SupplierGoodsEntry extends TermsGoods, Partial<SupplierGoodsRow> {
  RowID: Code
}

export interface GoodsTerms extends TermsGoods, CostRight {
  $1?: Array<Partial<SupplierGoodsRow>>
}

/** A product with its main supplier, if it has one. */
export interface AssignableGoods extends TermsGoods {
  SpecType?: string
  CateNO?: Code | null
  CateDesc?: string | null
  SupplierNO?: string | null
  SupplierDesc?: string | null
}

/** -1 all products, 0 those without a main supplier, 1 those with one. */
export type BindStatus = -1 | 0 | 1

function place() {
  const { merchantNO, storeID } = currentSession()
  return { MerchantNO: merchantNO, StoreID: storeID }
}

function author() {
  const { userName, userNO } = currentSession()
  return { ...place(), CreateUser: userName || userNO || '' }
}

export const listSupplierGoods = (query: { SupplierDesc: string; GoodsDesc: string; start: number; length: number }) =>
  $frame.getStdQueryData<SupplierGoodsEntry, CostRight>('APP_SupplierGoodsStd', {
    ...query,
    StoreID: currentSession().storeID,
    Barcode: '',
    IsDefault: 1,
    IsEnabled: 1,
  })

export const loadTerms = (GoodsID: Code) =>
  $frame.getDataObjectData<GoodsTerms>('APP_SupplierGoodsDos', { ...place(), GoodsID })

export const saveTerms = (GoodsID: Code | undefined, rows: SupplierGoodsRow[]) =>
  $frame.postBusiness('APP_SupplierGoodsSave', { ...author(), GoodsID, ...termsColumns(rows) })

export const deleteTerms = (GoodsID: Code | undefined, SupplierNO: string) =>
  $frame.postBusiness('APP_SupplierGoodsDelete', { MerchantNO: currentSession().merchantNO, GoodsID, SupplierNO })

export const listAssignableGoods = (GoodsDesc: string, BindStatus: BindStatus) =>
  $frame.getStdQueryData<AssignableGoods>('APP_SupplierGoodsSelect', {
    ...place(),
    GoodsDesc,
    BindStatus,
    start: 0,
    length: 100_000,
  })

export const assignSupplier = (GoodsID: Code[], SupplierNO: string) =>
  $frame.postBusiness('APP_SupplierGoodsBatch', { ...author(), GoodsID, SupplierNO: GoodsID.map(() => SupplierNO) })
