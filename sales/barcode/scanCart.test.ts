import { expect, it } from 'vitest'
import type { Discount } from '@/checkout/counter/discount'
import { addScanned, setQuantity, totalOf, type CartLine } from './scanCart'

const goods = (GoodsID: number, more = {}) => ({ GoodsID, GoodsDesc: `Goods ${GoodsID}`, SalePrice: 9.99, ...more })

it('counts goods under any of their codes on one line, until none are left', () => {
  const cart: CartLine[] = []
  addScanned(cart, goods(1, { RowID: 'goods_1' }), '6901')
  addScanned(cart, goods(2), '6902')
  const line = addScanned(cart, goods(1), '6903')
  expect(cart).toMatchObject([{ qty: 2, _scanCode: '6901' }, { cartKey: 'goods_2' }])
  setQuantity(cart, line, '')
  expect(line.qty).toBe(2)
  setQuantity(cart, line, 0)
  addScanned(cart, goods(1), '6901')
  expect(cart.map(({ GoodsID }) => GoodsID)).toEqual([2, 1])
})

it.each<[Discount, qty: number, total: number]>([
  [{ type: 1, value: 88 }, 3, 26.3736],
  [{ type: 2, value: 15 }, 2, 4.98],
  [{ type: 2, value: 15 }, 1, 0],
])('with %o, %i cost %f', (discount, qty, total) => {
  expect(totalOf([{ ...goods(1), cartKey: 'goods_1', _scanCode: '', qty, discount }])).toBe(total)
})
