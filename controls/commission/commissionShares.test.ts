import { expect, it } from 'vitest'
import { exceedsTotal, preciseShare } from './commissionShares'

it.each([
  { total: 90, count: 3, share: 30 },
  { total: 100, count: 3, share: 33.3333333333 },
  { total: '200.00', count: 3, share: 66.6666666666 },
  { total: 0.05, count: 7, share: 0.0071428571 },
])('$total by $count is $share each, and no more than $total together', ({ total, count, share }) => {
  const shares = Array.from({ length: count }, () => preciseShare(total, count).toNumber())
  expect(shares[0]).toBe(share)
  expect(exceedsTotal(total, shares)).toBe(false)
})

it.each([
  { total: 0.3, shares: [0.1, 0.2], exceeds: false }, // floats add up to more
  { total: 0.3, shares: ['0.1', '0.21'], exceeds: true },
  { total: 0, shares: [''], exceeds: false },
])('$shares of $total: exceeds $exceeds', ({ total, shares, exceeds }) => {
  expect(exceedsTotal(total, shares)).toBe(exceeds)
})
