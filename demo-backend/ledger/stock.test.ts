import { expect, it } from 'vitest'
import { audit } from '../audit'
import { at, exampleShop, soap } from '../exampleShop'
import { STOCK_MOVE } from '../model'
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
