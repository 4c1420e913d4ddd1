import { isCode } from '@/core/values/codes'
import { readAmount, type Amount } from '@/core/values/money'
import type { SupplierGoodsRow } from './supplierTerms'

const numberOf = (value: Amount) => readAmount(value).toNumber()

/** A row for the form, from stored terms or from a supplier that was just picked. */
export const normalizeSupplierRow = (record: Partial<SupplierGoodsRow>): SupplierGoodsRow => ({
  SupplierNO: record.SupplierNO ?? '',
  SupplierDesc: record.SupplierDesc ?? '',
  UserName: record.UserName ?? '',
  Mobile: record.Mobile ?? '',
  Tel: record.Tel ?? '',
  SupplierGoodsNO: record.SupplierGoodsNO ?? '',
  PurchasePrice: numberOf(record.PurchasePrice),
  TaxRate: numberOf(record.TaxRate),
  SettleType: numberOf(record.SettleType),
  ShelfLife: numberOf(record.ShelfLife),
  MinOrderQty: numberOf(record.MinOrderQty),
  LeadDays: numberOf(record.LeadDays),
  IsDefault: numberOf(record.IsDefault),
  IsEnabled: numberOf(record.IsEnabled ?? 1),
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
