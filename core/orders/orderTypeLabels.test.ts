/*
 * Checks which order types get a label of their own and which show the card's name, with a
 * translator that returns the key itself.
 */
import { expect, it } from 'vitest'
import { cardTypeLabel } from './orderTypeLabels'

// Types count alike as number or text, and 0 is a real type, unlike an empty or undefined one.
it.each([
  [0, 'orderDetail.cardType.singlePurchase'],
  ['3', 'orderDetail.cardType.singlePurchase'],
  [14, 'orderDetail.cardType.topUp'],
  ['30', 'orderDetail.cardType.repairService'],
  [5, 'Gold card'],
  ['', 'Gold card'],
  [undefined, 'Gold card'],
])('labels type %o with %s', (type, label) => {
  expect(cardTypeLabel(type, 'Gold card', (key) => key)).toBe(label)
})
