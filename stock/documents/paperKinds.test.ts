import { expect, it } from 'vitest'
import { candidatesFor } from '../scanning/scanRules'
import { adjustment, buildPostData, newPaper, stockOut, stockTake, transfer, type StockPaper } from './paperKinds'
import { buildGoodsItem, confirmedQuantity, loadedLine, typedQuantity } from './paperLines'

const kinds = [adjustment, stockTake, stockOut, transfer]
const batch = (StockQty: number) => ({ GoodsID: 'soap', StockQty })

// Each table gives its results in the order adjustment, stock-take, stock-out, transfer.

it.each([
  { source: 'picked', stock: 12, results: [12, 12, 1, 1] },
  { source: 'picked', stock: -3, results: [-3, 0, 1, 1] },
  { source: 'scanned', stock: 12, results: [12, 0, 0, 0] },
] as const)('starts a $source batch with a stock of $stock at $results', ({ source, stock, results }) => {
  expect(kinds.map(({ counting }) => buildGoodsItem(counting, batch(stock), source).quantity)).toEqual(results)
})

// "<" is backspace.
it.each([
  { from: 1, stock: 20, keys: '5', results: [5, 15, 15, 15] },
  { from: 12, stock: 20, keys: '<3', results: [13, 13, 13, 13] },
  { from: 0, stock: 5, keys: '32', results: [32, 32, 5, 5] },
  { from: 0, stock: 0, keys: '999', results: [999, 999, 999, 0] },
  { from: 0, stock: -2, keys: '4', results: [4, 4, 4, 0] },
  { from: 125, stock: 5, keys: '<', results: [12, 12, 12, 12] },
  { from: -3, stock: 9, keys: '<', results: [0, 0, 0, 0] },
  { from: 0, stock: 1e9, keys: '123456789', results: [12345678, 12345678, 12345678, 12345678] },
])('types $keys on $from with a stock of $stock', ({ from, stock: StockQty, keys, results }) => {
  const typed = kinds.map(({ counting }) =>
    [...keys].reduce(
      (quantity, key, index) =>
        typedQuantity(counting, { quantity, StockQty }, key === '<' ? 'backspace' : key, !index),
      from,
    ),
  )
  expect(typed).toEqual(results)
})

it.each([
  { from: 7, stock: 20, digits: '3', results: [3, 10, 10, 10] },
  { from: 7, stock: 20, digits: '', results: [7, 7, 7, 7] },
  { from: 7, stock: 20, digits: '0', results: [0, 7, 7, 7] },
  { from: 4, stock: 5, digits: '9', results: [9, 13, 'cut to 5', 'cut to 5'] },
  { from: 0, stock: 0, digits: '4', results: [4, 4, 4, 4] },
  { from: 0.14, stock: 20, digits: '1', results: [1, 1.14, 1.14, 1.14] },
])('confirms a scan with "$digits" on $from with a stock of $stock', ({ from, stock, digits, results }) => {
  const confirmed = kinds.map(({ counting }) =>
    confirmedQuantity(counting, { quantity: from, StockQty: stock }, digits),
  )
  expect(confirmed.map(({ quantity, isCut }) => (isCut ? `cut to ${quantity}` : quantity))).toEqual(results)
})

it.each([
  [{ BeforeStockQty: 0, StockQty: 9, Qty: 4 }, 0, 4],
  [{ StockQty: 9, Qty: '', DiffQty: -2 }, 9, 7],
  [{ BeforeStockQty: 5, Qty: 0, DiffQty: 1 }, 5, 0],
])('loads the adjustment line %j', (record, BeforeStockQty, quantity) => {
  expect(loadedLine(adjustment.counting, { GoodsID: 'soap', ...record })).toMatchObject({ BeforeStockQty, quantity })
})

const fine = undefined

it.each<[Partial<StockPaper>, number[], Array<string | undefined>]>([
  [
    { StockNO: '', Type: 0 },
    [],
    ['selectStockFirst', 'selectStockFirst', 'selectOutReasonFirst', 'selectFromStockFirst'],
  ],
  [{ ToStockNO: '' }, [], ['addGoodsFirst', 'addGoodsFirst', 'addGoodsFirst', 'selectToStockFirst']],
  [{ ToStockNO: 'H1' }, [1], [fine, fine, fine, 'inStockSameAsOut']],
  [{}, [1, 0], [fine, fine, 'fillOutQty', 'fillTransQty']],
  [{}, [-1], ['adjustQtyLtZero', 'fillCheckQty', 'fillOutQty', 'fillTransQty']],
  [{}, [NaN], ['fillAdjustQty', 'fillCheckQty', 'fillOutQty', 'fillTransQty']],
  [{}, [6], [fine, fine, fine, 'transQtyExceed']],
])('checks %j with the quantities %j of a stock of 5', (header, quantities, faults) => {
  const found = kinds.map((kind) => {
    const lines = quantities.map((quantity) => ({ ...buildGoodsItem(kind.counting, batch(5), 'picked'), quantity }))
    return kind.findFault({ ...newPaper(kind), StockNO: 'H1', ToStockNO: 'H2', ...header }, lines)?.text
  })
  expect(found).toEqual(faults.map((fault) => fault && `stockList.${fault}`))
})

it('posts each kind with its own store, operator and quantity', () => {
  const posts = kinds.map((kind) => {
    const lines = [
      buildGoodsItem(kind.counting, batch(5), 'picked'),
      loadedLine(kind.counting, { ...batch(9), BatchNO: 'B1', Qty: 2, Number: 2, BookQty: '10' }),
    ]
    return buildPostData(kind, { ...newPaper(kind), StoreID: 'sender' }, lines, { storeID: 'here', userID: 'an' })
  })
  expect(posts).toMatchObject([
    { StoreID: 'here', MerchantOperatorID: 'an', Qty: [5, 2], BatchNO: ['', 'B1'] },
    { StoreID: 'here', Number: [5, 2], BookQty: [5, 10] },
    { StoreID: 'here', Number: [1, 2], Type: 1 },
    { StoreID: 'sender', Number: [1, 2], ExpireDate: ['9999-12-31', '9999-12-31'] },
  ])
})

it('prefers the goods that have a scanned code to those that only mention it', () => {
  const records = [{ Barcode: '1234567' }, { Barcode: ' 123456 ' }, { GoodsNO: '123456' }]
  expect(candidatesFor('123456', records)).toEqual(records.slice(1))
  expect(candidatesFor('234', records)).toEqual(records)
})
