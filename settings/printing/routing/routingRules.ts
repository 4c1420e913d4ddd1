import { isCode, type Code } from '@/core/values/codes'
import type { LinkChanges, RoutedGoods, RoutingPrinter } from './routing'

const keyOf = ({ GoodsID }: RoutedGoods) => String(GoodsID)
const isLinked = (row: RoutedGoods, printer: RoutingPrinter) =>
  isCode(row.PrintDeviceNO ?? '', printer.PrintDeviceNO ?? '')

export const linkedKeys = (goods: RoutedGoods[], printer: RoutingPrinter) =>
  goods.filter((row) => isLinked(row, printer)).map(keyOf)

interface TreeTexts {
  uncategorized: string
  /** Follows the name of a product that another printer prints. */
  linkedTo: (printerName: RoutedGoods['PrintDeviceDesc']) => string
}

/** Categories with their goods. Those with a whole number as their key come first, in rising order. */
export function buildGoodsTree(goods: RoutedGoods[], printer: RoutingPrinter, texts: TreeTexts) {
  // An object lists its keys in just that order.
  const groups: Record<string, { id: string; text: string; children: Array<{ id: string; text: string }> }> = {}
  for (const row of goods) {
    const category = String(row.CateNO ?? '') || 'no_cate'
    const group = (groups[category] ??= {
      id: `cate_${category}`,
      text: row.CateDesc || texts.uncategorized,
      children: [],
    })
    const isElsewhere = !!row.PrintDeviceNO && !isLinked(row, printer)
    group.children.push({
      id: keyOf(row),
      text: (row.GoodsDesc ?? '') + (isElsewhere ? texts.linkedTo(row.PrintDeviceDesc) : ''),
    })
  }
  return Object.values(groups)
}

/** What the ticks change: first the goods that move to the printer, then those that leave it. */
export function changesOf(goods: RoutedGoods[], printer: RoutingPrinter, tickedKeys: Code[]): LinkChanges {
  const ticked = new Set(tickedKeys.map(String))
  const added = goods.filter((row) => ticked.has(keyOf(row)) && !isLinked(row, printer))
  const removed = goods.filter((row) => !ticked.has(keyOf(row)) && isLinked(row, printer))
  return {
    GoodsID: [...added, ...removed].map(({ GoodsID }) => GoodsID),
    PrintDeviceNO: [...added.map(() => printer.PrintDeviceNO), ...removed.map(() => null)],
  }
}
