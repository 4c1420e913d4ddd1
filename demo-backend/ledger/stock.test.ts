import { expect, it } from 'vitest'
import { audit } from '../audit'
import { at, DAY, exampleShop, soap } from '../exampleShop'
import { STOCK_MOVE, type Goods, type Purchase } from '../model'
import { movementsIn, profitOf } from '../reports/grossProfit'
import { receivePurchase } from './documents'
import { requestRefund, settleShare } from './refunds'
import { defaultBatch, moveStock, returnToStock } from './stock'

// The shop starts with 5 soaps that cost 4 each.
it.each([
  { what: 'a dear piece', sold: 0, Qty: 1, price: 40, cost: 10 },
  { what: 'a free piece', sold: 1, Qty: 1, price: 0, cost: 3.2 },
  { what: 'a delivery after the last was sold', sold: 5, Qty: 3, price: 7, cost: 7 },
  { what: 'a delivery after more was sold than there was', sold: 8, Qty: 4, price: 7, cost: 7 },
])('averages the cost by quantity after $what, and logs the price paid', ({ sold, Qty, price, cost }) => {
  const { data, sell } = exampleShop()
  const by = { EmployeeID: 'an', CreateDate: at('12:00') }
  const order = sell([soap(sold || 1)], { XianJin: 10 * (sold || 1) })
  if (!sold) returnToStock(data, order.PaperNO, by)

  moveStock(data, 'H1', defaultBatch('soap'), Qty, { ...by, Type: STOCK_MOVE.opening, RelPaperNO: '' }, price)
  sell([soap()], { XianJin: 10 })
  expect(data.stockLog.slice(-2).map(({ CostPrice }) => CostPrice)).toEqual([price, cost])

  // A piece that comes back costs what it did when it was sold.
  returnToStock(data, order.PaperNO, by)
  expect(audit(data).filter((fault) => fault.startsWith('Batch'))).toEqual([])
  data.batches[0]!.CostPrice += 0.01
  expect(audit(data).some((fault) => fault.startsWith('Batch'))).toBe(true)
})

type Step =
  [step: 'sell' | 'count' | 'refund', Qty: number] | [step: 'buy', Qty: number, Price: number, BatchNO?: string]

it.each<{ what: string; steps: Step[]; cost: number; left: Array<[Qty: number, Price: number]> }>([
  {
    what: 'sold before they came',
    steps: [
      ['sell', 3],
      ['buy', 10, 4],
    ],
    cost: 12,
    left: [[7, 4]],
  },
  {
    what: 'sold before they came in a batch of their own',
    steps: [
      ['sell', 3],
      ['buy', 10, 4, 'B1'],
      ['buy', 7, 6, 'B1'],
    ],
    cost: 12,
    left: [
      [0, 4],
      [14, 5],
    ],
  },
  {
    what: 'sold before they came, in two deliveries',
    steps: [
      ['sell', 10],
      ['buy', 3, 4],
      ['buy', 9, 6],
    ],
    cost: 40,
    left: [[2, 6]],
  },
  {
    what: 'sold before they came and returned before and after that',
    steps: [
      ['sell', 5],
      ['refund', 1],
      ['buy', 10, 4],
      ['refund', 2],
    ],
    cost: 8,
    left: [[8, 4]],
  },
  {
    what: 'counted in',
    steps: [
      ['count', 5],
      ['sell', 2],
      ['buy', 7, 4],
    ],
    cost: 8,
    left: [[10, 4]],
  },
  {
    what: 'bought without a price',
    steps: [
      ['buy', 5, 0],
      ['sell', 2],
      ['buy', 7, 4],
    ],
    cost: 8,
    left: [[10, 4]],
  },
  {
    what: 'free later on',
    steps: [
      ['buy', 5, 4],
      ['buy', 5, 0],
      ['sell', 2],
    ],
    cost: 4,
    left: [[8, 2]],
  },
])('values pieces that were $what', ({ steps, cost, left }) => {
  const { data, sell } = exampleShop()
  data.goods.push({ GoodsID: 'tea', GoodsDesc: 'Tea', Price: 10 } as Goods)
  const by = { EmployeeID: 'an', CreateDate: at('12:00') }
  for (const [step, Qty, Price = 0, BatchNO = ''] of steps) {
    const batch = { ...defaultBatch('tea'), BatchNO }
    if (step === 'sell') sell([soap(Qty, { RelContentID: 'tea' })], { XianJin: 10 * Qty })
    if (step === 'count') moveStock(data, 'H1', batch, Qty, { ...by, Type: STOCK_MOVE.stockTake, RelPaperNO: '' })
    if (step === 'refund') {
      const lines = [{ OrderIdx: 1, Qty, Amount: 10 * Qty, StockHandleType: 1 }]
      const refund = requestRefund(data, data.orders[0]!, { payments: { XianJin: 10 * Qty }, lines }, by)
      settleShare(data, refund, 'ManualRefundTag', by)
    }
    if (step === 'buy') {
      const PaperNO = `P${data.purchases.length}`
      const lines = [{ ...batch, Qty, ReceiveQty: Qty, Price, Memo: '' }]
      data.purchases.push({ PaperNO, StockNO: 'H1', Tag: 0, lines } as unknown as Purchase)
      receivePurchase(data, data.purchases.at(-1)!, by)
    }
  }
  const day = { BegDate: DAY, EndDate: DAY, StoreID: 'S1' }
  expect(profitOf(movementsIn(data, day), true).NetCostAmount).toBe(cost)
  const batches = data.batches.filter(({ GoodsID }) => GoodsID === 'tea')
  expect(batches.map(({ StockQty, CostPrice }) => [StockQty, CostPrice])).toEqual(left)
  expect(audit(data)).toEqual([])
})
