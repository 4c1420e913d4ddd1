/*
 * Tests the rules for purchase lines from typing to posting: keys pressed on the number keyboard,
 * faults found before posting, stages, posted columns, further batches, loading and scanning.
 * Small builders make the lines, and each test overrides just the fields it is about. Most tests
 * are tables in which a row holds the input and the expected outcome.
 */
import { expect, it } from 'vitest'
import type { PurchasePaper } from '../purchases'
import { typeKey } from './lineTyping'
import { findFault, stageOf, type CheckMode } from './paperRules'
import {
  batchRowOf,
  findPurchaseGoods,
  initGoodsRow,
  lineColumns,
  loadedLines,
  shareQuantities,
  type LineField,
  type PurchaseLine,
} from './purchaseLines'
import { PurchaseReceiveScanInput } from './scanInputs'

/**
 * Starts with 1 ordered and 1 received at price 0. Each call makes a new `LocalRowID`, so two
 * otherwise equal lines can still be told apart.
 */
const plain = (fields: Partial<PurchaseLine> = {}) => ({ ...initGoodsRow({ GoodsID: 'G1' }), ...fields })
/**
 * One tag is a text and the other a number, since stored codes come as either.
 */
const tracked = (fields: Partial<PurchaseLine> = {}) =>
  plain({ BatchManageTag: '1', ExpireManageTag: 1, ShelfLifeDays: 30, ...fields })
/**
 * Has the expiry date without which a tracked line can't be received.
 */
const dated = (fields: Partial<PurchaseLine> = {}) => tracked({ ExpireDate: '2024-03-01', ...fields })

// "<" stands for backspace.
it.each<[LineField, 'card' | 'panel', Partial<PurchaseLine>, string, Partial<PurchaseLine>]>([
  ['Qty', 'card', {}, '0', { Qty: 10, ReceiveQty: 1 }],
  ['Qty', 'card', {}, '<<.07', { Qty: 7 }],
  ['ReceiveQty', 'card', {}, '23456789', { ReceiveQty: 12345678 }],
  ['Price', 'card', {}, '.1.23456', { Price: '0.1234' }],
  ['Price', 'card', {}, '123456789.5', { Price: '12345678.5' }],
  ['Price', 'card', { Price: 4 }, '<', { Price: '0' }],
  ['Price', 'card', { Price: 23 / 3 }, '<5', { Price: '7.6665' }],
  ['Price', 'panel', {}, '1.239', { Price: '1.23' }],
  ['Price', 'panel', {}, '123456.78', { Price: '123456.7' }],
  ['Qty', 'panel', { Price: 1.2345 }, '2', { Price: 1.2345 }],
  ['BatchNO', 'card', { BatchNO: 'B' }, '0.07<', { BatchNO: 'B00' }],
  ['BatchNO', 'card', {}, '1'.repeat(51), { BatchNO: '1'.repeat(50) }],
  ['ProduceDate', 'card', {}, '20240131', { ProduceDate: '2024-01-31', ExpireDate: '2024-03-01' }],
  ['ExpireDate', 'panel', {}, '20240301', { ProduceDate: '2024-01-31' }],
  ['ProduceDate', 'card', {}, '20240230', { ExpireDate: '' }],
  ['ProduceDate', 'card', { ExpireDate: '2025-01-01' }, '20240131', { ExpireDate: '2025-01-01' }],
])('%s on the %s: %j and the keys %s', (field, keyboard, start, keys, expected) => {
  // The line starts with quantity 1, so the key "0" makes it 10. Its shelf life of 30 days turns a
  // production date of 2024-01-31 into an expiry date of 2024-03-01.
  const line = tracked(start)
  // Each key must see the result of the one before, so the changes are merged into the line at
  // once. For the price 23 / 3, shown as 7.6667, backspace leaves 7.666 and "5" makes 7.6665.
  for (const key of keys) Object.assign(line, typeKey(line, field, key === '<' ? 'backspace' : key, keyboard))
  expect(line).toMatchObject(expected)
})

// After the lines come the end of the text key, the field and the index of the faulty line. A row
// that stops at the lines expects no fault.
it.each<[string, CheckMode, PurchaseLine[], string?, LineField?, number?]>([
  ['no lines', 'draft', [], 'requireGoods'],
  ['nothing ordered', 'draft', [plain({ Qty: 0 })], 'qtyPositive', 'Qty', 0],
  ['less than nothing', 'receiveSave', [plain({ ReceiveQty: -1 })], 'receivedNonnegative', 'ReceiveQty', 0],
  ['no expiry date', 'receive', [tracked()], 'requireExpiry', 'ExpireDate', 0],
  ['no expiry date yet', 'receiveSave', [tracked()]],
  ['nothing arrived', 'receive', [tracked({ ReceiveQty: 0, ProduceDate: '202401' })]],
  ['half a date', 'receiveSave', [dated({ ProduceDate: '202401' })], 'dateEightDigits', 'ProduceDate', 0],
  ['month 13', 'receive', [dated({ ReceiveQty: 0, ExpireDate: '2024-13-01' })], 'dateEightDigits', 'ExpireDate', 0],
  ['expired unmade', 'receive', [dated({ ProduceDate: '2024-03-02' })], 'expiryAfterProduction', 'ExpireDate', 0],
  ['two default batches', 'receive', [dated(), dated({ ExpireDate: '2024-04-01' })], 'duplicateBatch', 'BatchNO', 1],
  ['one of them empty', 'receive', [dated(), dated({ ExpireDate: '2024-04-01', ReceiveQty: 0 })]],
  ['two numbers', 'receive', [dated({ BatchNO: '1' }), dated({ BatchNO: '2' })]],
  [
    'batches of an untracked product',
    'receive',
    [plain(), batchRowOf(plain(), [])],
    'duplicateBatchDate',
    'BatchNO',
    0,
  ],
])('%s (%s)', (_name, mode, lines, text, field, index) => {
  const paper = { StockNO: 'W1', SupplierNO: 'S1' } as PurchasePaper
  const line = index === undefined ? undefined : lines[index]
  // Without a text the expected value is `undefined`. The compared line includes its `LocalRowID`,
  // so the wrong twin would fail the test.
  expect(findFault(paper, lines, mode)).toEqual(text && { text: `purchase.${text}`, field, line })
})

it('lets a user without the price right receive, but not order', () => {
  const paper = { StockNO: 'W1', SupplierNO: 'S1', ViewCostPrice: '0' } as PurchasePaper
  expect(findFault(paper, [plain()], 'draft')?.text).toBe('purchase.noCostPermission')
  expect(findFault(paper, [plain()], 'receive')).toBeUndefined()
})

it.each([
  [{}, 'draft'],
  [{ Tag: '0', Status: '2' }, 'receivable'],
  [{ Tag: 0, Status: 3 }, 'received'],
  [{ Tag: 1, Status: 1 }, 'closed'],
])('%j is %s', (state, stage) => expect(stageOf(state)).toBe(stage))

it('posts exact amounts, only tracked batches, and for an order all that is ordered as expected', () => {
  // The first product isn't tracked, so its batch number and date must not go out. The second has
  // a half-typed price, spaces around its number and an unfinished production date.
  const lines = [
    plain({ Qty: 3, Price: '0.1', BatchNO: '7', ExpireDate: '2024-03-01' }),
    dated({ Qty: 10, Price: '12.', BatchNO: ' 8 ', ProduceDate: '2024' }),
  ]
  // The total of 3 times 0.1 must be exactly 0.3, which plain floating-point multiplication would
  // miss.
  expect(lineColumns(lines, false)).toMatchObject({
    ReceiveQty: [3, 10],
    Price: [0.1, 12],
    Total: [0.3, 120],
    BatchNO: ['', '8'],
    ProduceDate: ['1900-01-01', '1900-01-01'],
    ExpireDate: ['9999-12-31', '2024-03-01'],
  })
  // Now the lines' own received quantities go out, which are still the 1 they started with.
  expect(lineColumns(lines, true).ReceiveQty).toEqual([1, 1])
})

it.each([
  { ordered: 10, arrived: [6], left: 4 },
  { ordered: 10, arrived: [5, 3], left: 2 },
  { ordered: 10, arrived: [10], left: 0 },
  { ordered: 10, arrived: [12], left: 0 },
])('starts a further batch with $left when $arrived of $ordered have arrived', ({ ordered, arrived, left }) => {
  // Only the first line holds the ordered quantity. The 1 on further lines must not count: 10
  // ordered, with 5 and 3 arrived, leaves 2.
  const lines = arrived.map((ReceiveQty, index) => plain({ ReceiveQty, Qty: index ? 1 : ordered }))
  // Another product stands in front, so its quantities would show up in the result if lines
  // weren't filtered by product.
  const others = [plain({ GoodsID: 'G2', Qty: 7, ReceiveQty: 1 })]
  expect(batchRowOf(lines.at(-1)!, [...others, ...lines]).ReceiveQty).toBe(left)
})

it.each([
  { bought: 10, arrived: [6, 4], shared: [6, 4] },
  { bought: 10, arrived: [5, 3, 2], shared: [5, 3, 2] },
  { bought: 10, arrived: [10, 2], shared: [8, 2] },
  { bought: 10, arrived: [0, 10], shared: [1, 9] },
  { bought: 1, arrived: [1, 1], shared: [1, 1] },
])('shares $bought pieces bought directly among batches of $arrived', ({ bought, arrived, shared }) => {
  const lines = arrived.map((ReceiveQty, index) =>
    index ? { ...batchRowOf(plain(), []), ReceiveQty } : plain({ Qty: bought, ReceiveQty }),
  )
  // The line of the other product must keep its 7, because batches draw on the nearest line above
  // that isn't a batch itself.
  const quantities = shareQuantities([plain({ GoodsID: 'G0', Qty: 7 }), ...lines]).map(({ Qty }) => Qty)
  expect(quantities).toEqual([7, ...shared])
})

it('loads a stored 0 as nothing received, and a further line of a product as a batch', () => {
  // The ids 1 and "1" mean the same product, so the second record becomes a batch. The third has
  // neither `Qty` nor `ReceiveQty`: its `Number` of 6 supplies both.
  const records = [
    { GoodsID: 1, Qty: 10, ReceiveQty: 0, ProduceDate: '1900-01-01T00:00:00', ExpireDate: '2024-03-01 00:00' },
    { GoodsID: '1', Qty: 0, ReceiveQty: 4 },
    { GoodsID: 2, Number: '6', BatchNO: 71 },
  ]
  expect(loadedLines(records, 'receivable')).toMatchObject([
    { Qty: 10, ReceiveQty: 0, ProduceDate: '', ExpireDate: '2024-03-01', IsNewBatchRow: false },
    { ReceiveQty: 4, IsNewBatchRow: true },
    { Qty: 6, ReceiveQty: 6, BatchNO: '71', IsNewBatchRow: false },
  ])
  // Once received, a purchase is shown as stored: the 0 isn't raised to 1, and the repeated
  // product is no batch row.
  expect(loadedLines(records, 'received')[1]).toMatchObject({ Qty: 0, IsNewBatchRow: false })
})

// The first row matches one line by id and the other by code, and the id wins. The index -1 reads
// as `undefined`, meaning that no line is found.
it.each([
  [{ GoodsID: 'G2', GoodsNO: 'A' }, 1],
  [{ GoodsID: 'G9', GoodsNO: ' A ' }, 0],
  [{ GoodsID: 'G9', Barcode: '690' }, 1],
  [{ GoodsID: 'G9', GoodsNO: '', Barcode: '' }, -1],
])('finds %j in line %i', (goods, index) => {
  // The empty barcode is there to prove that an empty text matches nothing.
  const lines = [plain({ GoodsNO: 'A', Barcode: '' }), plain({ GoodsID: 'G2', Barcode: '690' })]
  expect(findPurchaseGoods(lines, goods)).toBe(lines[index])
})

it.each([
  [dated({ ReceiveQty: 0 }), 'ReceiveQty'],
  [tracked({ ExpireDate: '202403' }), 'ExpireDate'],
  [dated({ ProduceDate: '2024-02-30' }), 'ProduceDate'],
  [dated({ ProduceDate: '2024' }), undefined],
  [plain(), undefined],
])('checks scanned delivery %#', (entry, field) => {
  // An unfinished production date passes here, though an impossible one such as 2024-02-30
  // doesn't. An unfinished expiry date is refused.
  expect(PurchaseReceiveScanInput.findFault(entry)?.field).toBe(field)
})
