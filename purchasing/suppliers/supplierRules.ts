import type { Supplier } from './suppliers'

export const supplierName = ({ SupplierDesc, SupplierNO }: Partial<Supplier>) => SupplierDesc || SupplierNO || '-'

export const phoneOf = ({ Mobile, Tel }: Partial<Supplier>) => Mobile || Tel || ''

export const contactLine = (supplier: Partial<Supplier>) =>
  [supplier.UserName, phoneOf(supplier)].filter(Boolean).join(' / ')

export const initialOf = ({ SupplierDesc }: Partial<Supplier>) => [...(SupplierDesc ?? '')][0]?.toUpperCase()

export const isComplete = (supplier: Partial<Supplier>) =>
  !!(supplier.SupplierDesc && supplier.UserName && phoneOf(supplier))
