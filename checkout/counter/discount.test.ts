/*
 * Types keys one after another into a discount on a base of 25, then checks both the typed value
 * and the price it leads to.
 */
import { expect, it } from 'vitest'
import { discounted, typeDiscount, type DiscountType, type Key } from './discount'

// In the first case the point changes nothing at 100, the 9 replaces the 100 and the 5 makes it
// 95, so 23.75 remains to be paid.
it.each<{ type: DiscountType; from: string | number; keys: string; value: string; price: number }>([
  { type: 1, from: 100, keys: '.95', value: '95', price: 23.75 },
  { type: 1, from: 100, keys: '150', value: '100', price: 25 },
  { type: 1, from: 0, keys: '.5', value: '0.5', price: 0.125 },
  { type: 1, from: 88, keys: '.5.', value: '88.5', price: 22.125 },
  { type: 1, from: 95, keys: '<<', value: '100', price: 25 },
  { type: 2, from: 0, keys: '7.5', value: '7.5', price: 17.5 },
  { type: 2, from: 0, keys: '.5', value: '0.5', price: 24.5 },
  { type: 2, from: 0, keys: '30', value: '25.00', price: 0 },
  { type: 2, from: 25, keys: '4', value: '4', price: 21 },
  { type: 2, from: 25, keys: '.', value: '0.', price: 25 },
  { type: 2, from: 4, keys: '<', value: '0', price: 25 },
])('type $type from $from, typing $keys: $value', ({ type, from, keys, value, price }) => {
  let typed: string | number = from
  // Iterating over the string gives single characters, so `<` stands for the delete key.
  for (const key of keys) typed = typeDiscount({ type, value: typed }, key === '<' ? 'delete' : (key as Key), 25)
  expect(typed).toBe(value)
  expect(discounted(25, { type, value: typed }).toNumber()).toBe(price)
})
