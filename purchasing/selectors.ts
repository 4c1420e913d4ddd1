import { currentSession } from '@/core/backend/session'
import { textsOf, translate } from '@/core/language/language'
import { openTabLayout } from '@/core/ui/windows'
import { isCode } from '@/core/values/codes'
import type { Selector } from '@/stock/documents/frame/selector'
import { listWarehouses, type Warehouse } from '@/stock/warehouses/warehouses'
import { contactLine, supplierName } from './suppliers/supplierRules'
import { searchSuppliers, type Supplier } from './suppliers/suppliers'

// What purchasing offers in a `SelectorSheet`. `select` closes the sheet itself, since it may refuse or ask first.

const t = textsOf('purchase')

interface Choice<Row> {
  select: (row: Row) => unknown
  isChosen?: (row: Row) => boolean
}

interface SupplierChoice extends Choice<Supplier>, Pick<Selector, 'title' | 'subtitle' | 'placeholder'> {
  /** The tag of a supplier that is chosen already. */
  chosenTag?: string
  /** Holds the last search, for a sheet that opens with it again. */
  search?: { keyword: string }
}

export function supplierSelector({ select, isChosen, chosenTag, search, ...texts }: SupplierChoice): Selector {
  return {
    ...texts,
    keyword: search?.keyword,
    noData: translate('supplier.noSuppliers'),
    add: {
      label: translate('supplier.addSupplier'),
      open: () =>
        openTabLayout({
          name: 'purchase_supplier_detail',
          title: translate('supplier.addSupplier'),
          pageParam: { UpdateFlag: 'I' },
        }),
    },
    async fetch(keyword) {
      if (search) search.keyword = keyword
      return ((await searchSuppliers(keyword)).StdQuery ?? []).map((supplier) => ({
        key: supplier.SupplierNO,
        title: supplierName(supplier),
        label: contactLine(supplier),
        isChosen: () => !!isChosen?.(supplier),
        tag: () => !!chosenTag && !!isChosen?.(supplier) && { text: chosenTag, tone: 'success' },
        select: () => select(supplier),
      }))
    },
  }
}

/** The warehouses of the current store. */
export const warehouseSelector = ({ select, isChosen }: Choice<Warehouse>): Selector => ({
  title: t('selectStockTitle'),
  subtitle: t('photoSelectorSubtitle'),
  placeholder: t('stockName'),
  async fetch(StockDesc) {
    const query = { StoreID: currentSession().storeID, StockDesc, start: 0, length: 100_000 }
    return ((await listWarehouses(query)).StdQuery ?? []).map((warehouse) => ({
      key: warehouse.StockNO,
      title: warehouse.StockDesc || warehouse.StockNO,
      label: warehouse.Address,
      isChosen: () => !!isChosen?.(warehouse),
      tag: () => isCode(warehouse.IsDefault, 1) && { text: t('defaultStock'), tone: 'success' },
      select: () => select(warehouse),
    }))
  },
})
