import { groupsOf } from '@/core/values/records'
import { mergeFields, mergeLines, type Versions } from '@/core/values/versions'
import type { PurchasePaper } from '../purchases'
import { getGoodsKey, postedBatch, type PurchaseLine } from './purchaseLines'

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
  groupsOf(lines, ({ GoodsID }) => GoodsID).flatMap((batches) =>
    batches.map((line, place): Row => ({ ...line, row: `${line.GoodsID} ${place}` })),
  )

const added = (line: PurchaseLine): Row => ({ ...line, row: getGoodsKey(line) })

/** Whether two people have entered different batches in the same line. */
function areTwoBatches(opened: PurchaseLine, edited: PurchaseLine, stored: PurchaseLine) {
  const [before, here, there] = [postedBatch(opened), postedBatch(edited), postedBatch(stored)]
  return (['BatchNO', 'ProduceDate', 'ExpireDate'] as const).some(
    (field) => here[field] !== before[field] && there[field] !== before[field] && here[field] !== there[field],
  )
}

/** Only one line of a product stands for what was ordered. The others are further batches of it. */
function withOneOrdered(batches: [PurchaseLine, ...PurchaseLine[]]) {
  const ordered = batches.find(({ IsNewBatchRow }) => !IsNewBatchRow) ?? batches[0]
  const others = batches.filter((line) => line !== ordered)
  return [ordered, ...others.map((line) => ({ ...line, Qty: 1, IsNewBatchRow: true }))]
}

function mergePurchaseLines({ opened, edited, stored }: Versions<PurchaseLine[]>) {
  const before = placed(opened)
  const there = placed(stored).map((line) => (before.some(({ row }) => row === line.row) ? line : added(line)))
  const here = edited.flatMap((line) => {
    const first = before.find(({ LocalRowID }) => LocalRowID === line.LocalRowID)
    const other = there.find(({ row }) => row === first?.row)
    if (!first) return added(line)
    return other && areTwoBatches(first, line, other) ? [first, added(line)] : { ...line, row: first.row }
  })
  const merged = mergeLines({ opened: before, edited: here, stored: there }, ({ row }) => row)
  return groupsOf<PurchaseLine>(
    merged.map(({ row: _row, ...line }) => line),
    ({ GoodsID }) => GoodsID,
  ).flatMap(withOneOrdered)
}

export const mergePurchases = ({ opened, edited, stored }: Versions<PurchaseContent>): PurchaseContent => ({
  header: mergeFields({ opened: opened.header, edited: edited.header, stored: stored.header }),
  lines: mergePurchaseLines({ opened: opened.lines, edited: edited.lines, stored: stored.lines }),
})
