import { textsOf } from '@/core/language/language'
import { isCode } from '@/core/values/codes'
import { readAmount } from '@/core/values/money'
import { candidatesFor } from '@/stock/scanning/scanRules'
import { useScanning, type Found, type Scanning } from '@/stock/scanning/useScanning'
import {
  batchFields,
  batchRowOf,
  findPurchaseGoods,
  initGoodsRow,
  isLocked,
  isSameBatch,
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
  const { form, goodsList, canReceive, canInputReceive } = purchase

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

  /** Whether a line holds a batch that has arrived, so that the next scan of its product is about another one. */
  function isEntered(line: PurchaseLine) {
    const fields = canInputReceive.value && line.ReceiveQty > 0 ? batchFields(line) : []
    return fields.some((field) => line[field] || (canReceive.value && line.IsCounted))
  }

  const linesOf = ({ GoodsID }: PurchaseGoods) => goodsList.value.filter((line) => isCode(line.GoodsID, GoodsID))

  function lineFor(goods: PurchaseGoods) {
    const lines = linesOf(goods)
    const last = lines.at(-1)
    const nextBatch = last && canReceive.value ? batchRowOf(last, lines) : undefined
    const line = lines.find((other) => !isEntered(other)) ?? nextBatch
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

  /** Takes what was typed. A new product or batch joins the purchase only now. More of the same batch is added to it. */
  function handleScanConfirm(typed: Partial<LineEntry>) {
    const shown = scanning.line.value
    if (!shown) return
    const entry = { ...shown, ...typed }
    const lines = linesOf(shown)
    const isListed = lines.includes(shown)
    const twin = isListed ? undefined : lines.find((line) => isSameBatch(entry, line))
    const line = twin ?? (isListed ? shown : purchase.addLine(shown, lines.at(-1)))
    const ReceiveQty = readAmount(twin?.ReceiveQty).plus(entry.ReceiveQty).toNumber()
    scanning.confirmed(Object.assign(line, typed, { ReceiveQty, IsCounted: true }))
  }

  return { scanning, handleScanConfirm }
}
