/*
 * Checks how lines are keyed and counted in the cart, and how the menu is searched and priced. The
 * cases share the dishes of `testMenu`, and the expected totals depend on its prices.
 */
import { expect, it } from 'vitest'
import { addDish, baseTotal, countOf, goodsQtyOf } from './cart'
import { findByCode, lowestVariantPrices, needsChoice } from './menu'
import { burger, fullCart, LUNCH_KEY, menu, RYE, soup } from './testMenu'

it('merges equal choices, and counts all lines of a dish on its tile', () => {
  const cart = fullCart()
  addDish(cart, burger, RYE)
  addDish(cart, burger)
  // No extra charge, yet a line of its own: the key decides what merges, not the price.
  addDish(cart, burger, { amount: 0, text: 'no_salt', kv: 'Salt=no_salt' })
  expect(Object.entries(cart.data).map(([key, { qty }]) => [key, qty])).toEqual([
    ['goods_1', 3],
    ['goods_2_Bun=Rye', 2],
    ['goods_5', 1],
    [LUNCH_KEY, 2],
    ['goods_2', 1],
    ['goods_2_Salt=no_salt', 1],
  ])
  // The burger's three lines share one tile: 2 + 1 + 1 = 4.
  expect(goodsQtyOf(cart)).toEqual({ goods_1: 3, goods_2: 4, goods_5: 1, goods_9: 2 })
  expect([countOf(cart), baseTotal(cart).toNumber()]).toEqual([10, 161.1])
})

it('asks for a choice only for combos, and for dishes with variants or option records', () => {
  const asking = menu.$1.filter((item) => needsChoice(menu, item))
  expect(asking.map(({ GoodsDesc }) => GoodsDesc)).toEqual(['Burger', 'Tea', 'Lunch'])
})

it('shows a dish at the price of its cheapest variant', () => {
  // Passed in reverse below, with a soup that has no `MainGoodsID` and so gets no entry.
  const [small, large] = menu.$1.filter(({ MainGoodsID }) => MainGoodsID)
  expect([...lowestVariantPrices([large!, small!, soup])]).toEqual([['3', 4]])
})

it('finds a dish by its whole barcode or number', () => {
  expect(['400123', 'SP1', '40012'].map((code) => findByCode(menu, code))).toEqual([soup, soup, undefined])
})
