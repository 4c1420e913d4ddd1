import { expect, it } from 'vitest'
import { changedOrders, renumber, withStoredOrder } from './categoryOrder'

const loaded = (...orders: Array<number | string | null>) =>
  withStoredOrder(orders.map((OrderIdx, index) => ({ CateNO: `K${index}`, CateDesc: '', OrderIdx })))

it.each([
  { stored: 3, typed: 5, posted: [5] },
  { stored: '3', typed: 3, posted: [] },
  { stored: 0, typed: '', posted: [] },
  { stored: null, typed: 0, posted: [] },
  { stored: 3, typed: '', posted: [0] },
])('posts $posted when $stored becomes $typed', ({ stored, typed, posted }) => {
  const categories = loaded(stored, 7)
  categories[0].OrderIdx = typed
  expect(changedOrders(categories)).toEqual({ CateNO: posted.map(() => 'K0'), OrderIdx: posted })
})

it('posts only the categories that a drag has moved', () => {
  const [first, second, third] = loaded(1, 2, 3)
  const dragged = [first, third, second]
  renumber(dragged)
  expect(changedOrders(dragged)).toEqual({ CateNO: ['K2', 'K1'], OrderIdx: [2, 3] })
})
