/*
 * Checks that loose values become whole days, and unusable ones become `undefined`.
 */
import { expect, it } from 'vitest'
import { readDays } from './warningRules'

it.each([
  [12.5, 12],
  ['45 days', 45],
  [0, 0],
  ['', undefined],
  [undefined, undefined],
  [-1, undefined],
])('reads %s as %s days', (value, days) => {
  expect(readDays(value)).toBe(days)
})
