import { textsOf } from '@/core/language/language'
import { candidatesFor } from '@/stock/scanning/scanRules'
import { useScanning, type Found, type Scanning } from '@/stock/scanning/useScanning'
import {
  findPurchaseGoods,
  initGoodsRow,
  isLocked,
  nameOf,
  type LineEntry,
  type PurchaseGoods,
  type PurchaseLine,
} from './purchaseLines'
import { findScannedGoods } from './purchasePapers'
import type { Purchase } from './usePurchase'

export type PurchaseScanning = Scanning<PurchaseGoods, PurchaseLine>

interface Surroundings {
  /** Whether something else has the user's attention, such as a sheet or a post. */
  isCovered: () => boolean
  /** Runs when scanning starts, to put away what would be in its way. */
  onStart: () => void
  reveal: (line: PurchaseLine) => unknown
}

const t = textsOf('purchase')

/** Scanning products into a draft, or checking off those of a sent order. */
export function usePurchaseScanning(purchase: Purchase, { isCovered, onStart, reveal }: Surroundings) {
  const { form, goodsList, canReceive } = purchase

  const orderedOf = (candidates: PurchaseGoods[]) => [
    ...new Set(candidates.flatMap((goods) => findPurchaseGoods(goodsList.value, goods) ?? [])),
  ]

  async function lookUp(code: string): Promise<Found<PurchaseGoods>> {
    const candidates = candidatesFor(code, await findScannedGoods(form.value.StockNO, code))
    if (!candidates.length) return { failure: t('scanNotFound', { code }) }
    const choices = canReceive.value ? orderedOf(candidates) : candidates.filter((goods) => !isLocked(goods))
    if (choices.length) return { choices, message: t('selectScannedGoods', { code }) }
    if (canReceive.value) return { failure: t('notInPurchase', { name: code }) }
    return { failure: t('locked', { name: candidates[0]?.GoodsDesc || code }) }
  }

  function lineFor(goods: PurchaseGoods) {
    const line = purchase.findLine(goods)
    const name = nameOf(goods)
    if (!line) return { line: initGoodsRow(goods, 0), message: t('recognized', { name }) }
    return { line, message: t(canReceive.value ? 'inputReceivedQty' : 'continueInput', { name }) }
  }

  const scanning = useScanning({
    isReady: () => purchase.isOpen.value && !isCovered(),
    prepare() {
      onStart()
      return purchase.checkWarehouse()
    },
    lookUp,
    failedText: () => t('queryFailed'),
    lineFor,
    reveal,
    alwaysBeeps: true,
  })

  /** Takes what was typed into the product's first line. A new product joins the draft only now. */
  function handleScanConfirm(typed: Partial<LineEntry>) {
    const shown = scanning.line.value
    if (!shown) return
    const line = purchase.findLine(shown) ?? purchase.addLine(shown)
    scanning.confirmed(Object.assign(line, typed))
  }

  return { scanning, handleScanConfirm }
}
