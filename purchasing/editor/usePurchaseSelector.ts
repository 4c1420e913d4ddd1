import { shallowRef } from 'vue'
import { textsOf } from '@/core/language/language'
import { confirm } from '@/core/ui/dialogs'
import { $toast } from '@/core/ui/toast'
import { isCode } from '@/core/values/codes'
import { labelOf, type Selector, type SelectorEntry } from '@/stock/documents/frame/selector'
import type { Warehouse } from '@/stock/warehouses/warehouses'
import { codesLine, shortPrice } from '../purchaseRules'
import { supplierSelector, warehouseSelector } from '../selectors'
import type { Supplier } from '../suppliers/suppliers'
import { goodsChips, trackingTags } from './lineTexts'
import { initGoodsRow, isLocked, nameOf, type PurchaseGoods } from './purchaseLines'
import { searchGoods } from './purchasePapers'
import type { Purchase } from './usePurchase'

export type SelectorType = 'stock' | 'supplier' | 'goods'

const t = textsOf('purchase')

/** Picking a draft's warehouse, supplier and products from a sheet. */
export function usePurchaseSelector(purchase: Purchase, onWarehouseChange: () => void) {
  const { form, goodsList, showsPrices } = purchase
  const selector = shallowRef<Selector>()

  /** The lines belong to the warehouse and the supplier that they were picked for. */
  async function discardLines(question: string) {
    if (goodsList.value.length) await confirm({ msg: question, danger: true })
    goodsList.value = []
  }

  const isOwnWarehouse = ({ StockNO }: Warehouse) => isCode(StockNO, form.value.StockNO)
  const isOwnSupplier = ({ SupplierNO }: Supplier) => isCode(SupplierNO, form.value.SupplierNO)

  async function selectWarehouse(warehouse: Warehouse) {
    if (form.value.StockNO && !isOwnWarehouse(warehouse)) {
      await discardLines(t('changeStockConfirm'))
      onWarehouseChange()
    }
    Object.assign(form.value, { StockNO: warehouse.StockNO, StockDesc: warehouse.StockDesc })
    selector.value = undefined
  }

  async function selectSupplier(supplier: Supplier) {
    if (form.value.SupplierNO && !isOwnSupplier(supplier)) await discardLines(t('changeSupplierConfirm'))
    Object.assign(form.value, { SupplierNO: supplier.SupplierNO, SupplierDesc: supplier.SupplierDesc })
    selector.value = undefined
  }

  function toggleGoods(goods: PurchaseGoods) {
    const line = purchase.findLine(goods)
    if (isLocked(goods)) $toast.text(t('lockedNoPurchase', { name: nameOf(goods) }))
    else if (line) purchase.removeLine(line)
    else purchase.addLine(initGoodsRow(goods))
  }

  const priceOf = ({ Price }: PurchaseGoods) => codesLine([t('purchasePrice'), Price ? shortPrice(Price) : ''])

  const goodsEntry = (goods: PurchaseGoods): SelectorEntry => ({
    key: goods.RowID ?? goods.GoodsID,
    title: goods.GoodsDesc || String(goods.GoodsID),
    label: labelOf(...goodsChips(goods), ...trackingTags(goods), showsPrices.value && priceOf(goods)),
    isChosen: () => !!purchase.findLine(goods),
    tag: () =>
      isLocked(goods)
        ? { text: t('inventoryLocked'), tone: 'danger' }
        : !!purchase.findLine(goods) && { text: t('added'), tone: 'success' },
    select: () => toggleGoods(goods),
  })

  const selectors: Record<SelectorType, () => Selector> = {
    stock: () => warehouseSelector({ isChosen: isOwnWarehouse, select: selectWarehouse }),
    supplier: () =>
      supplierSelector({
        title: t('selectSupplierTitle'),
        subtitle: t('selectReturnHint'),
        placeholder: t('supplierSearch'),
        isChosen: isOwnSupplier,
        select: selectSupplier,
      }),
    goods: () => ({
      title: t('selectGoodsTitle'),
      subtitle: t('selectMultipleHint'),
      placeholder: t('goodsSearch'),
      isPaged: true,
      fetch: async (keyword, start, length) =>
        (await searchGoods(form.value.StockNO, keyword, start, length)).map(goodsEntry),
    }),
  }

  function openSelector(type: SelectorType) {
    if (type !== 'goods' || purchase.checkWarehouse()) selector.value = selectors[type]()
  }

  return { selector, openSelector }
}
