import { expect, it } from 'vitest'
import { shortPrice } from './purchaseRules'

it.each([
  [12.5, '12.5'],
  ['100.00', '100'],
  [0.335, '0.335'],
  [23 / 3, '7.6667'],
  [null, '0'],
])('writes the price %s as %s', (price, text) => {
  expect(shortPrice(price)).toBe(text)
})
