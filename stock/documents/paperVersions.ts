import { isSame, mergeFields, mergeLines, type Versions } from '@/core/values/versions'
import { showStoredCounts, type LineFields } from './frame/counts'
import type { PaperKind, StockPaper } from './paperKinds'
import { lineColumns, type StockPaperLine } from './paperLines'

/** What the users of a stock document can change. */
export interface PaperContent {
  header: Pick<StockPaper, 'StockNO' | 'StockDesc' | 'ToStockNO' | 'ToStockDesc' | 'Type' | 'Memo'>
  lines: StockPaperLine[]
}

export function contentOf(paper: PaperContent['header'], lines: StockPaperLine[]): PaperContent {
  const { StockNO, StockDesc, ToStockNO, ToStockDesc, Type, Memo } = paper
  return { header: { StockNO, StockDesc, ToStockNO, ToStockDesc, Type, Memo: Memo ?? '' }, lines }
}

// A quantity belongs to the book stock that it was set against, so the two are merged as one.
const pack = ({ quantity, BookQty, BookLogID, BeforeStockQty, ...line }: StockPaperLine) => ({
  ...line,
  count: [quantity, BookQty, BookLogID, BeforeStockQty] as const,
})
const unpack = ({ count, ...line }: ReturnType<typeof pack>): StockPaperLine => {
  const [quantity, BookQty, BookLogID, BeforeStockQty] = count
  return { ...line, quantity, BookQty, BookLogID, BeforeStockQty }
}

const LINE_FIELDS: LineFields<StockPaperLine> = {
  keyOf: ({ key }) => key,
  nameOf: ({ GoodsDesc, GoodsID }) => GoodsDesc || String(GoodsID),
  quantities: [['quantity', 'BookQty', 'BookLogID', 'BeforeStockQty']],
}

export function mergePapers({ opened, edited, stored }: Versions<PaperContent>) {
  const header = mergeFields({ opened: opened.header, edited: edited.header, stored: stored.header })
  // Lines belong to the warehouses that they were picked for. Those of another warehouse can't join them.
  const isElsewhere = ({ header: { StockNO, ToStockNO } }: PaperContent) =>
    !isSame([StockNO, ToStockNO], [header.StockNO, header.ToStockNO])
  if (isElsewhere(stored)) return { header, lines: edited.lines, clashes: [] }
  if (isElsewhere(edited)) return { header, lines: stored.lines, clashes: [] }
  const versions = { opened: opened.lines, edited: edited.lines, stored: stored.lines }
  const packed = { opened: opened.lines.map(pack), edited: edited.lines.map(pack), stored: stored.lines.map(pack) }
  const lines = mergeLines(packed, ({ key }) => key).map(unpack)
  return { header, ...showStoredCounts(lines, versions, LINE_FIELDS) }
}

export function savedFields({ counting, saveFields }: PaperKind, { header, lines }: PaperContent) {
  const { StockNO, ToStockNO, Type, Memo } = header
  return { StockNO, ToStockNO, Type, Memo: Memo.trim(), ...lineColumns(counting, lines), ...saveFields({}, lines) }
}
