/*
 * Checks that `currentStep` finds the first open step, counts an empty value as open, and stays
 * undecided when a flag is missing before any open one.
 */
import { expect, it } from 'vitest'
import { SET_UP_CODES } from './setUpCodes'
import { currentStep } from './setUpSteps'

/**
 * Reversed, so that a search by position instead of by code would fail.
 */
const flags = (values: Array<number | string>) =>
  values.map((Value, index) => ({ Code: SET_UP_CODES[index]!, Value })).reverse()

it.each([
  { values: [1, '1', 1, 1, 1, 1, 1], step: 7 },
  { values: [1, 1, 1, 1, '0', 1, 1], step: 4 },
  { values: ['', 1, 1, 1, 1, 1, 1], step: 0 },
  { values: [1, 0], step: 1 }, // what is missing comes later
  { values: [1, 1], step: undefined },
])('continues $values at step $step', ({ values, step }) => {
  expect(currentStep(flags(values))).toBe(step)
})
