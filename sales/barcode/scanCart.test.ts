import { expect, it } from 'vitest'
import type { Discount } from '@/checkout/counter/discount'
import type { Session } from '@/core/backend/session'
import { addScanned, goodsOrderForm, setQuantity, totalOf, type CartLine } from './scanCart'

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
  [{ type: 1, value: 88 }, 3, 26.37],
  [{ type: 2, value: 15 }, 2, 4.98],
  [{ type: 2, value: 15 }, 1, 0],
])('with %o, %i cost %f', (discount, qty, total) => {
  expect(totalOf([{ ...goods(1), cartKey: 'goods_1', _scanCode: '', qty, discount }])).toBe(total)
})

it('rounds once for the whole order', () => {
  const line = { ...goods(1), cartKey: 'goods_1', _scanCode: '', qty: 3, discount: { type: 1, value: 88 } as const }
  const cart = [line, { ...line, cartKey: 'goods_2' }]
  const session = { merchantNO: 'M1', storeID: 'S1', userID: 'E1' } as Session
  expect(totalOf(cart)).toBe(52.75)
  expect(goodsOrderForm(cart, { amount: 52.75, xianjin: 52.75, qrcode: 0 }, session).GoodsTotal).toEqual([26.37, 26.38])
})
