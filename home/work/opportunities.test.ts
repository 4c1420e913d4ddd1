/*
 * Checks the sums of each stage, with codes and amounts given as text or as numbers.
 */
import { expect, it } from 'vitest'
import { sumStages } from './opportunities'

it('adds up the opportunities of each stage', () => {
  // Stage 0 gets 2 + 3 = 5 orders worth 100.1 + 50.2 = 150.30. Stage 1 has no rows and still
  // appears, and status 3 is left out.
  const rows = [
    { StatusType: '0', Orders: 2, Amount: 100.1 },
    { StatusType: 2, Orders: 1, Amount: '12000' },
    { StatusType: 0, Orders: 3, Amount: 50.2 },
    { StatusType: 3, Orders: 9, Amount: 999 },
  ]
  expect(sumStages(rows)).toEqual([
    { count: '5', amount: '150.30' },
    { count: '0', amount: '0' },
    { count: '1', amount: '12,000.00' },
  ])
})
