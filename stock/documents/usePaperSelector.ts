import { shallowRef } from 'vue'
import { currentSession } from '@/core/backend/session'
import { translate } from '@/core/language/language'
import type { TextKey } from '@/core/language/textKeys'
import { confirm } from '@/core/ui/dialogs'
import { $toast } from '@/core/ui/toast'
import { isCode, type Code } from '@/core/values/codes'
import { getGoodsBatchKey } from '../batches/batchRules'
import type { Warehouse } from '../warehouses/warehouses'
import { labelOf, type Selector, type SelectorEntry } from './frame/selector'
import { batchChips, goodsChips, stockChips } from './lineTexts'
import { buildGoodsItem, type GoodsBatch } from './paperLines'
import { findWarehouses } from './papers'
import type { Paper } from './usePaper'

export type SelectorType = 'stock' | 'toStock' | 'goods'

/** Picking a stock document's warehouses and goods from a sheet. */
export function usePaperSelector(paper: Paper, onWarehouseChange: () => void) {
  const { kind, form, goodsList } = paper
  const { texts } = kind
  const isTransfer = kind.name === 'transfer'
  const selector = shallowRef<Selector>()

  /** The lines belong to the warehouses that they were picked for, so another warehouse empties the document. */
  async function changeWarehouse(current: Code | undefined, { StockNO }: Warehouse, question: TextKey) {
    if (!isCode(current, StockNO)) {
      if (current && goodsList.value.length) {
        await confirm({ msg: translate(question), danger: true })
        goodsList.value = []
      }
      onWarehouseChange()
    }
    selector.value = undefined
  }

  async function selectStock(warehouse: Warehouse) {
    const { StockNO, StockDesc, StoreID } = warehouse
    const question = isTransfer ? 'stockList.reselFromStockClear' : 'stockList.reselStockClear'
    await changeWarehouse(form.value.StockNO, warehouse, question)
    Object.assign(form.value, { StockNO, StockDesc }, isTransfer && StoreID && { StoreID })
    if (isCode(form.value.ToStockNO, StockNO))
      Object.assign(form.value, { ToStockNO: '', ToStockDesc: '', ToStoreID: '' })
  }

  async function selectToStock(warehouse: Warehouse) {
    const { StockNO, StockDesc, StoreID } = warehouse
    await changeWarehouse(form.value.ToStockNO, warehouse, 'stockList.reselToStockClear')
    Object.assign(form.value, { ToStockNO: StockNO, ToStockDesc: StockDesc }, StoreID && { ToStoreID: StoreID })
  }

  function warehouseSelector(isReceiving: boolean): Selector {
    const transferTitle = isReceiving ? 'stockList.selectInboundWarehouse' : 'stockList.selectOutboundWarehouse'
    const defaultTag = translate(isTransfer ? 'stockList.default' : 'stockList.defaultWarehouse')
    const entryOf = (warehouse: Warehouse): SelectorEntry => ({
      key: warehouse.StockNO,
      title: warehouse.StockDesc || String(warehouse.StockNO),
      label: labelOf(warehouse.StoreDesc, warehouse.Address),
      isChosen: () => isCode(warehouse.StockNO, isReceiving ? form.value.ToStockNO : form.value.StockNO),
      tag: () => isCode(warehouse.IsDefault, 1) && { text: defaultTag, tone: 'success' },
      select: () => (isReceiving ? selectToStock(warehouse) : selectStock(warehouse)),
    })
    return {
      title: translate(isTransfer ? transferTitle : 'stockList.selectWarehouse'),
      subtitle: translate(texts.warehouseHint),
      placeholder: translate('stockList.warehousePlaceholder'),
      async fetch(StockDesc) {
        const StoreID = isReceiving ? undefined : currentSession().storeID
        const warehouses = await findWarehouses(kind, { StoreID, StockDesc })
        return warehouses.filter(({ StockNO }) => !isReceiving || !isCode(StockNO, form.value.StockNO)).map(entryOf)
      },
    }
  }

  const lockedText = ({ GoodsDesc: name }: GoodsBatch) =>
    kind.name === 'check'
      ? `[${name}]${translate('stockList.repeatCheckLocked')}`
      : translate('stockList.goodsLocked', { name, action: translate(texts.paper) })

  function toggleSelectedGoods(batch: GoodsBatch) {
    const line = paper.findLine(batch)
    if (paper.isLocked(batch)) $toast.text(lockedText(batch))
    else if (line) paper.removeLine(line)
    else paper.addGoodsItem(buildGoodsItem(kind.counting, batch, 'picked'))
  }

  const goodsEntry = (batch: GoodsBatch): SelectorEntry => ({
    key: getGoodsBatchKey(batch),
    title: batch.GoodsDesc || String(batch.GoodsID),
    label: labelOf(...goodsChips(batch), ...batchChips(batch), ...stockChips(kind, batch)),
    isChosen: () => !!paper.findLine(batch),
    tag: () =>
      paper.findLine(batch)
        ? { text: translate('stockList.added'), tone: 'success' }
        : paper.isLocked(batch) && { text: translate('stockList.inventoryLocked'), tone: 'danger' },
    select: () => toggleSelectedGoods(batch),
  })

  const goodsSelector = (): Selector => ({
    title: translate(texts.goodsTitle),
    subtitle: translate(texts.goodsHint),
    placeholder: translate(texts.goodsSearch),
    isPaged: true,
    fetch: async (keyword, start, length) => (await paper.findGoods(keyword, start, length)).map(goodsEntry),
  })

  function openSelector(type: SelectorType) {
    if (type === 'goods') selector.value = paper.checkWarehouses() ? goodsSelector() : undefined
    else if (type === 'toStock' && !form.value.StockNO) $toast.text(translate('stockList.selectFromStockFirst'))
    else selector.value = warehouseSelector(type === 'toStock')
  }

  return { selector, openSelector }
}
