import { isCode } from '@/core/values/codes'
import { toNumber } from '@/core/values/money'
import type { SupplierGoodsRow } from './supplierTerms'

/** A row for the form, from stored terms or from a supplier that was just picked. */
export const normalizeSupplierRow = (record: Partial<SupplierGoodsRow>): SupplierGoodsRow => ({
  SupplierNO: record.SupplierNO ?? '',
  SupplierDesc: record.SupplierDesc ?? '',
  UserName: record.UserName ?? '',
  Mobile: record.Mobile ?? '',
  Tel: record.Tel ?? '',
  SupplierGoodsNO: record.SupplierGoodsNO ?? '',
  PurchasePrice: toNumber(record.PurchasePrice),
  TaxRate: toNumber(record.TaxRate),
  SettleType: toNumber(record.SettleType),
  ShelfLife: toNumber(record.ShelfLife),
  MinOrderQty: toNumber(record.MinOrderQty),
  LeadDays: toNumber(record.LeadDays),
  IsDefault: toNumber(record.IsDefault),
  IsEnabled: toNumber(record.IsEnabled ?? 1),
  Memo: record.Memo ?? '',
})

export function setDefaultSupplier(rows: SupplierGoodsRow[], SupplierNO: string | undefined) {
  for (const row of rows) {
    row.IsDefault = isCode(row.SupplierNO, SupplierNO) ? 1 : 0
    row.IsEnabled = 1
  }
}

/** Leaves one main supplier: the first that is marked, or else the first of all. */
export const ensureDefaultSupplier = (rows: SupplierGoodsRow[]) =>
  setDefaultSupplier(rows, (rows.find(({ IsDefault }) => IsDefault === 1) ?? rows[0])?.SupplierNO)

/** The rows as the backend takes them: one array for each field. */
export function termsColumns(rows: SupplierGoodsRow[]) {
  const clean = rows.map(normalizeSupplierRow)
  const column = <Field extends keyof SupplierGoodsRow>(field: Field) => clean.map((row) => row[field])
  return {
    SupplierNO: column('SupplierNO'),
    SupplierGoodsNO: column('SupplierGoodsNO'),
    PurchasePrice: column('PurchasePrice'),
    TaxRate: column('TaxRate'),
    SettleType: column('SettleType'),
    ShelfLife: column('ShelfLife'),
    MinOrderQty: column('MinOrderQty'),
    LeadDays: column('LeadDays'),
    IsDefault: column('IsDefault'),
    IsEnabled: column('IsEnabled'),
    Memo: column('Memo'),
  }
}
