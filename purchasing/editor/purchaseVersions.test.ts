/*
 * Tests how `mergePurchases` joins three versions of one purchase: the one opened, the one edited
 * here and the one stored meanwhile. The lines are built and compared as short texts, with any
 * clashes listed after them.
 */
import { expect, it } from 'vitest'
import { batchRowOf, loadedLines, type PurchaseLine } from './purchaseLines'
import { contentOf, mergePurchases } from './purchaseVersions'

const paper = { StockNO: 'H1', StockDesc: '', SupplierNO: 'Y1', SupplierDesc: '', ChargeDay: '2026-03-01', Memo: '' }

/** A sent order, as another page reads it. A line is "product batch arrived". */
const read = (...lines: string[]) =>
  loadedLines(
    lines.map((line) => {
      const [GoodsID = '', BatchNO, ReceiveQty] = line.split(' ')
      return {
        GoodsID,
        GoodsDesc: GoodsID,
        BatchNO: BatchNO === '-' ? '' : BatchNO,
        ReceiveQty,
        Qty: 10,
        BatchManageTag: 1,
      }
    }),
    'receivable',
  )

const change = (line: PurchaseLine, fields: Partial<PurchaseLine>) => ({ ...line, ...fields })

// Each row gives the edit made here, the lines stored by the colleague and the merged result.
// Where both changed the same quantity, the stored one stays and a clash such as "A: 6 → 4"
// reports it. Different batch numbers are no clash: both lines are kept.
it.each<[string, (lines: PurchaseLine[]) => PurchaseLine[], string[], string[]]>([
  ['only a colleague entered what arrived', (lines) => lines, ['A 71 4', 'B - 10'], ['A 71 4 of 10', 'B - 10 of 10']],
  [
    'the quantity here, the batch there',
    ([a, b]) => [change(a!, { ReceiveQty: 6 }), b!],
    ['A 71 10', 'B - 10'],
    ['A 71 6 of 10', 'B - 10 of 10'],
  ],
  [
    'one quantity here, another there',
    ([a, b]) => [change(a!, { ReceiveQty: 6 }), b!],
    ['A - 4', 'B - 10'],
    ['A - 4 of 10', 'B - 10 of 10', 'A: 6 → 4'],
  ],
  [
    'one batch here, another there',
    ([a, b]) => [change(a!, { BatchNO: '72', ReceiveQty: 6 }), b!],
    ['A 71 4', 'B - 10'],
    ['A 71 4 of 10', 'A 72 6', 'B - 10 of 10'],
  ],
  [
    'a further batch from each',
    ([a, b]) => [a!, change(batchRowOf(a!, []), { BatchNO: '73', ReceiveQty: 1 }), b!],
    ['A 71 4', 'A 72 5', 'B - 10'],
    ['A 71 4 of 10', 'A 73 1', 'A 72 5', 'B - 10 of 10'],
  ],
])('%s', (_case, edit, there, result) => {
  const opened = read('A - 10', 'B - 10')
  // The edit keeps the row ids of the opened lines, while the stored version is read anew and gets
  // its own.
  const [here, stored] = [edit(opened), read(...there)].map((lines) => contentOf(paper, lines))
  const { lines, clashes } = mergePurchases({ opened: contentOf(paper, opened), edited: here!, stored: stored! })
  // The ordered quantity is written only for lines that aren't further batches, so "A 72 6" also
  // proves that the line became one.
  const texts = lines.map(({ GoodsID, BatchNO, ReceiveQty, Qty, IsNewBatchRow }) =>
    [GoodsID, BatchNO || '-', ReceiveQty, ...(IsNewBatchRow ? [] : ['of', Qty])].join(' '),
  )
  // Clash texts contain invisible Unicode characters that isolate text direction. They are removed
  // before comparing.
  expect([...texts, ...clashes.map((clash) => clash.replace(/[\u2066-\u2069]/g, ''))]).toEqual(result)
  // Lines from both versions end up in one list, where each needs an id of its own.
  expect(new Set(lines.map(({ LocalRowID }) => LocalRowID)).size).toBe(lines.length)
})

it('changes no quantity of a draft that names a product several times', () => {
  // A function, so that each call loads new rows with new ids, as a second reading would.
  const stored = () =>
    loadedLines(
      [
        { GoodsID: 'A', Qty: 6, BatchNO: '71', BatchManageTag: 1 },
        { GoodsID: 'B', Qty: 5 },
        { GoodsID: 'A', Qty: 4, BatchNO: '72', BatchManageTag: 1 },
      ],
      'draft',
    )
  const opened = stored()
  const merge = (edited: PurchaseLine[]) =>
    mergePurchases({
      opened: contentOf(paper, opened),
      edited: contentOf(paper, edited),
      stored: contentOf(paper, stored()),
    }).lines.map(({ GoodsID, Qty, IsNewBatchRow }) => [GoodsID, Qty, IsNewBatchRow])
  const [first, ...others] = opened
  expect(merge(opened)).toEqual([
    ['A', 6, false],
    ['B', 5, false],
    ['A', 4, false],
  ])
  // Only the edited line changes. The other line of product A keeps its 4, and neither turns into
  // a batch row.
  expect(merge([change(first!, { Qty: 7 }), ...others])).toEqual([
    ['A', 7, false],
    ['B', 5, false],
    ['A', 4, false],
  ])
})
