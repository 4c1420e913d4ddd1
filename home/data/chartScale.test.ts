/*
 * Checks that an axis ends at the next round number, and at 1 when no value is above 0.
 */
import { expect, it } from 'vitest'
import { axisEnd } from './chartScale'

it.each([
  { values: [3, 870, 12], end: 1000 },
  { values: [1000], end: 1000 },
  { values: [2001], end: 2500 },
  { values: [0.3], end: 0.5 },
  { values: [0, -5], end: 1 },
  { values: [], end: 1 },
])('ends the axis of $values at $end', ({ values, end }) => {
  expect(axisEnd(values)).toBe(end)
})
