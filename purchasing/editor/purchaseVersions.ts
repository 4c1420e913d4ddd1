import { isCode } from '@/core/values/codes'
import { groupsOf } from '@/core/values/records'
import { mergeFields, mergeLines, type Versions } from '@/core/values/versions'
import { showStoredCounts } from '@/stock/documents/frame/counts'
import type { PurchasePaper } from '../purchases'
import { getGoodsKey, nameOf, postedBatch, type PurchaseLine } from './purchaseLines'

/** What the users of a purchase can change. */
export interface PurchaseContent {
  header: Pick<PurchasePaper, 'StockNO' | 'StockDesc' | 'SupplierNO' | 'SupplierDesc' | 'ChargeDay' | 'Memo'>
  lines: PurchaseLine[]
}

export function contentOf(paper: PurchaseContent['header'], lines: PurchaseLine[]): PurchaseContent {
  const { StockNO, StockDesc, SupplierNO, SupplierDesc, ChargeDay, Memo } = paper
  return { header: { StockNO, StockDesc, SupplierNO, SupplierDesc, ChargeDay, Memo }, lines }
}

type Row = PurchaseLine & { row: string }

/** Names each line by its place among the batches of its product: the batch itself is typed later. */
const placed = (lines: PurchaseLine[]) =>
  lines.map((line, index): Row => {
    const above = lines.slice(0, index).filter(({ GoodsID }) => isCode(GoodsID, line.GoodsID))
    return { ...line, row: `${line.GoodsID} ${above.length}` }
  })

const added = (line: PurchaseLine): Row => ({ ...line, row: getGoodsKey(line) })

/** Whether two people have entered different batches in the same line. */
function areTwoBatches(opened: PurchaseLine, edited: PurchaseLine, stored: PurchaseLine) {
  const [before, here, there] = [postedBatch(opened), postedBatch(edited), postedBatch(stored)]
  return (['BatchNO', 'ProduceDate', 'ExpireDate'] as const).some(
    (field) => here[field] !== before[field] && there[field] !== before[field] && here[field] !== there[field],
  )
}

function mergePurchaseLines({ opened, edited, stored }: Versions<PurchaseLine[]>) {
  const before = placed(opened)
  const there = placed(stored).map((line) => (before.some(({ row }) => row === line.row) ? line : added(line)))
  const here = edited.flatMap((line) => {
    const first = before.find(({ LocalRowID }) => LocalRowID === line.LocalRowID)
    const other = there.find(({ row }) => row === first?.row)
    if (!first) return added(line)
    if (!other || !areTwoBatches(first, line, other)) return { ...line, row: first.row }
    return [first, added({ ...line, Qty: 1, IsNewBatchRow: true })] // the stored line stands for what was ordered
  })
  const versions = { opened: before, edited: here, stored: there }
  const { lines: rows, clashes } = showStoredCounts(
    mergeLines(versions, ({ row }) => row),
    versions,
    {
      keyOf: ({ row }) => row,
      nameOf,
      quantities: [['Qty'], ['ReceiveQty']],
    },
  )
  const lines = rows.map(({ row: _row, ...line }): PurchaseLine => line)
  // What a colleague has added stands below the other batches of its product.
  return { lines: lines.length > here.length ? groupsOf(lines, ({ GoodsID }) => GoodsID).flat() : lines, clashes }
}

export const mergePurchases = ({ opened, edited, stored }: Versions<PurchaseContent>) => ({
  header: mergeFields({ opened: opened.header, edited: edited.header, stored: stored.header }),
  ...mergePurchaseLines({ opened: opened.lines, edited: edited.lines, stored: stored.lines }),
})
