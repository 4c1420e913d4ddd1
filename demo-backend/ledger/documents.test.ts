import { expect, it } from 'vitest'
import { audit } from '../audit'
import { at, exampleShop, soap } from '../exampleShop'
import { STOCK_MOVE, type BatchKey, type Purchase, type StockKind } from '../model'
import { approveDocument, newDocument, receivePurchase, receiveTransfer } from './documents'
import { defaultBatch, deliver, moveStock } from './stock'

const by = { EmployeeID: 'an', CreateDate: at('12:00') }

function shopWithDraft(kind: StockKind, Qty: number) {
  const { data, sell } = exampleShop()
  data.warehouses.push({ StockNO: 'H2', StockDesc: '', Address: '', IsDefault: 0, StoreID: 'S1' })
  const draft = newDocument(data, {
    kind,
    StockNO: 'H1',
    ToStockNO: 'H2',
    lines: [{ ...defaultBatch('soap'), Qty, Memo: '' }],
    CreateUser: 'an',
    CreateDate: at('09:00'),
  })
  sell([soap()], { XianJin: 10 }) // while the paper waits, 4 of 5 are left
  return { data, draft }
}

it.each<[StockKind, number, number]>([
  ['adjust', 9, 8], // 4 more than the books said, and one was sold since
  ['check', 3, 2], // 3 of 5 were counted, and one was sold since
  ['out', 3, 1],
  ['transfer', 4, 0],
])('books a draft of the kind %s with %i as %i in stock, once', (kind, Qty, left) => {
  const { data, draft } = shopWithDraft(kind, Qty)
  expect(data.batches[0]!.StockQty).toBe(4)
  approveDocument(data, draft, by)
  expect(data.batches[0]!.StockQty).toBe(left)
  expect(() => approveDocument(data, draft, by)).toThrow('no longer a draft')
  expect(audit(data)).toEqual([])
})

it('keeps goods on their way out of both warehouses until they arrive', () => {
  const { data, draft } = shopWithDraft('transfer', 3)
  expect(() => receiveTransfer(data, draft, by)).toThrow('not on its way')
  approveDocument(data, draft, by)
  // The soap that was sent has nothing to do with a dearer one that comes in meanwhile.
  moveStock(data, 'H1', defaultBatch('soap'), 1, { ...by, Type: STOCK_MOVE.opening, RelPaperNO: '' }, 8)
  receiveTransfer(data, draft, by)
  expect(data.batches.map(({ StockNO, StockQty, CostPrice }) => [StockNO, StockQty, CostPrice])).toEqual([
    ['H1', 2, 6],
    ['H2', 3, 4],
  ])
  expect(() => receiveTransfer(data, draft, by)).toThrow('not on its way')
})

it('hands out no more than there is', () => {
  const { data, draft } = shopWithDraft('out', 5)
  expect(() => approveDocument(data, draft, by)).toThrow('Soap: only 4 in stock.')
})

it.each([
  { what: 'more than was missing', Qty: 24, after: [0, 19] },
  { what: 'less than was missing', Qty: 3, after: [-2, 0] },
])('covers what was sold too early when $what arrives', ({ Qty, after }) => {
  const { data, sell } = exampleShop()
  sell([soap(10)], { XianJin: 100 }) // 5 more than there were
  const batch = { ...defaultBatch('soap'), BatchNO: 'B1' }
  const draftCount = (key: BatchKey, counted: number) =>
    newDocument(data, {
      kind: 'check',
      StockNO: 'H1',
      lines: [{ ...key, Qty: counted, Memo: '' }],
      CreateUser: 'an',
      CreateDate: at('12:00'),
    })
  const beforeDelivery = draftCount(defaultBatch('soap'), 0)
  const purchase = { PaperNO: 'P1', StockNO: 'H1', Tag: 0, lines: [{ ...batch, Qty, ReceiveQty: Qty, Price: 7 }] }
  data.purchases.push(purchase as Purchase)
  receivePurchase(data, purchase as Purchase, by)
  const stock = () => data.batches.map(({ StockQty }) => StockQty)
  expect(stock()).toEqual(after)

  // Whoever counts the shelf now finds what the books say.
  approveDocument(data, draftCount(batch, after[1]!), by)
  approveDocument(data, beforeDelivery, by)
  expect(stock()).toEqual([0, after[1]])
  expect(audit(data)).toEqual([])
})

it.each([
  { what: 'before anything was missing', early: 0, counted: 5 },
  { what: 'while some was missing already', early: 7, counted: 0 },
])('takes nothing off for a right count from $what, after a delivery has covered later sales', ({ early, counted }) => {
  const { data, sell } = exampleShop()
  const take = (quantity: number) => quantity && sell([soap(quantity)], { XianJin: 10 * quantity })
  take(early)
  const line = { ...defaultBatch('soap'), Qty: counted, Memo: '' }
  const count = newDocument(data, {
    kind: 'check',
    StockNO: 'H1',
    lines: [line],
    CreateUser: 'an',
    CreateDate: at('12:00'),
  })
  take(10 - early)
  deliver(data, 'H1', { ...defaultBatch('soap'), BatchNO: 'B1' }, 24, {
    ...by,
    Type: STOCK_MOVE.purchase,
    RelPaperNO: '',
  })
  approveDocument(data, count, by)
  expect(data.batches.map(({ StockQty }) => StockQty)).toEqual([0, 19])
})
