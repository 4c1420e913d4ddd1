import { expect, it } from 'vitest'
import { deliveryAddress, firstThree, groupOrders, type TradeOrderRow } from './tradeOrders'

const row = (PaperNO: string, PaperID: string, fields: Partial<TradeOrderRow> = {}) =>
  ({ PaperNO, PaperID, ...fields }) as TradeOrderRow

it('keeps the lines of an order together over pages, each once, with its latest state', () => {
  const first = groupOrders([row('A', 'A-1'), row('B', 'B-1', { OrderTag: 20 })])
  const second = groupOrders(
    [row('B', 'B-1', { OrderTag: 0 }), row('B', 'B-2', { OrderTag: 0 }), row('C', 'C-1')],
    first,
  )
  expect(
    second.map(({ PaperNO, OrderTag, lines }) => [PaperNO, OrderTag, lines.map(({ PaperID }) => PaperID)]),
  ).toEqual([
    ['B', 0, ['B-1', 'B-2']],
    ['C', undefined, ['C-1']],
  ])
})

it('sorts the chosen parts of a combo by their choice', () => {
  const parts = [
    { RelContentDesc: 'Rice', GroupDesc: 'Side' },
    { RelContentDesc: 'Tea', groupDesc: 'Drink' },
    { RelContentDesc: 'Egg' },
    { RelContentDesc: 'Salad', GroupDesc: 'Side' },
  ]
  const [order] = groupOrders([
    row('A', 'A-1', { ComboChooseGoodsJSON: JSON.stringify(parts), ComboMustGoodsJSON: 'none' }),
  ])
  const { ComboChooseGoods, ComboMustGoods } = order!.lines[0]!
  const names = [...ComboChooseGoods].map(([group, items]) => [group, ...items.map((item) => item.RelContentDesc)])
  expect(names).toEqual([['Side', 'Rice', 'Salad'], ['Drink', 'Tea'], ['homeTabs_canyin.order.optionalDishes', 'Egg']]) // prettier-ignore
  expect(ComboMustGoods).toEqual([])
})

it.each([
  { Address: '12 Main St', AddressName: '', Area: 'Apt 4', text: '12 Main St Apt 4' },
  { Address: '江南大道88号', AddressName: '星光大厦', Area: '1203', text: '江南大道88号星光大厦1203' },
])('writes the address $text', ({ text, ...order }) => {
  expect(deliveryAddress(order)).toBe(text)
})

it('folds a list to three', () => {
  expect([firstThree([1, 2, 3, 4], false), firstThree([1, 2, 3, 4], true), firstThree(undefined, true)]).toEqual([
    [1, 2, 3],
    [1, 2, 3, 4],
    [],
  ])
})
