import { describe, expect, it } from 'vitest'
import {
  buildAIResultRows,
  buildStockInRows,
  groupLines,
  normalizeGoodsRow,
  rebuildAIResult,
  shownDate,
} from './photoLines'
import type { StoredPhotoLine } from './photoPurchases'

const linesOf = (...lines: StoredPhotoLine[]) => lines.map(normalizeGoodsRow)

it.each([
  { line: { Qty: 3, Price: 0.1 }, row: { qty: 3, receiveQty: 3, total: 0.3 } },
  { line: { Qty: 0, Number: '4', ReceiveQty: '' }, row: { qty: 4, receiveQty: 4, price: 0 } },
  { line: { Qty: 5, ReceiveQty: null }, row: { receiveQty: 5 } },
  { line: { Qty: 5, ReceiveQty: 0 }, row: { qty: 5, receiveQty: 0 } },
  { line: { Qty: 'many', Price: '1.2345' }, row: { qty: 0, price: 1.2345 } },
  { line: { GoodsDesc: 'Jam', SourceGoodsDesc: 'JAM 250G' }, row: { goodsName: 'JAM 250G' } },
  { line: { GoodsDesc: 'Jam', RawJson: '{"name":"JAM","unit":"jar"}' }, row: { goodsName: 'Jam', unit: 'jar' } },
  {
    line: { RawJson: '{"name":"JAM","code":"J1","batchNo":"7"}' },
    row: { goodsName: 'JAM', goodsNO: 'J1', batchNO: '7' },
  },
  { line: { RawJson: '{"validDate":"2027-01-01"' }, row: { goodsID: '', expireDate: '' } },
])('posts $line as $row', ({ line, row }) => {
  expect(buildAIResultRows(linesOf(line))).toMatchObject([row])
})

it('does not bring back what the user has cleared', () => {
  const line = normalizeGoodsRow({ Qty: 2, Number: 2, BatchNO: 'B8', RawJson: '{"batchNO":"B8","barcode":"123"}' })
  const rows = buildAIResultRows([{ ...line, Qty: '', ReceiveQty: '', BatchNO: '', SourceBarcode: '' }])
  expect(rows).toMatchObject([{ qty: 0, receiveQty: 0, batchNO: '', barcode: '' }])
})

describe('merging for the stock-in', () => {
  const jam = { GoodsID: 'G1', Qty: 1 }
  const shirt = { SourceGoodsDesc: 'Shirt', SourceGoodsNO: 'S1', SourceSpec: 'M', Qty: 1 }

  it.each<[string, StoredPhotoLine, StoredPhotoLine, number]>([
    ['one product under two names', jam, { ...jam, SourceGoodsDesc: 'JAM' }, 1],
    ['no date, written in two ways', jam, { ...jam, ProduceDate: '1900-01-01T00:00:00', ExpireDate: '9999-12-31' }, 1],
    ['two batch numbers', jam, { ...jam, BatchNO: 'B2' }, 2],
    ['two expiry dates', jam, { ...jam, ExpireDate: '2027-05-01' }, 2],
    ['the same unmatched article', shirt, shirt, 1],
    ['two sizes of an unmatched article', shirt, { ...shirt, SourceSpec: 'L' }, 2],
    ['two barcodes of an unmatched article', shirt, { ...shirt, SourceBarcode: '42' }, 2],
  ])('%s', (_case, first, second, rows) => {
    expect(buildStockInRows(linesOf(first, second))).toHaveLength(rows)
  })

  it('adds up at the average price, in the place of the first line', () => {
    const lines = linesOf({ ...jam, Qty: 3, Price: 0.1 }, shirt, { ...jam, Qty: 1, ReceiveQty: 0, Price: 0.5 })
    expect(buildStockInRows(lines)).toMatchObject([
      { qty: 4, receiveQty: 3, total: 0.8, price: 0.2 },
      { goodsNO: 'S1' },
    ])
  })
})

it.each([
  ['[1,2]', [{ qty: 2 }]],
  ['{"supplier":"Pine","details":[],"products":[7]}', { supplier: 'Pine', details: [{ qty: 2 }], products: [7] }],
  ['{"goods":"none"}', { goods: 'none', items: [{ qty: 2 }] }],
  ['not JSON', { items: [{ qty: 2 }] }],
])('keeps the shape of the result %s', (stored, result) => {
  expect(JSON.parse(rebuildAIResult(stored, linesOf({ Qty: 2 })))).toMatchObject(result)
})

it.each([
  [{ MatchStatus: 2, GoodsID: 'G1' }, 0, 1],
  [{ MatchStatus: '1', GoodsID: 'G1' }, 0, 1],
  [{ MatchStatus: '0', GoodsID: 'G1' }, 1, 0],
  [{ MatchStatus: 1 }, 1, 0],
  [{ MatchStatus: 2 }, 1, 1],
])('counts %o as %i unmatched and %i matched', (line, unmatched, matched) => {
  expect(groupLines(linesOf(line))).toMatchObject({ unmatched: { length: unmatched }, matched: { length: matched } })
})

it.each([
  ['2026-03-01T00:00:00Z', '2026-03-01'],
  ['2026/03/01', '2026-03-01'],
  ['1900-01-01 00:00:00', ''],
  ['9999-12-31', ''],
  ['2026-02-30', ''],
  ['soon', ''],
  [null, ''],
])('shows the date %s as "%s"', (stored, shown) => {
  expect(shownDate(stored)).toBe(shown)
})
