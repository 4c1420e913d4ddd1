/*
 * Checks that arrangeVisit makes the state a number; left as text, it would fail the strict
 * comparison and the sum would miss the paid order.
 */
import { expect, it } from 'vitest'
import { arrangeVisit, sumOrderAmount } from './visit'

it('adds up the paid orders of a visit that has no payment records and states sent as text', () => {
  const $1 = [
    { PaperNO: 'a', Tag: '0', CashAmount: 12.5 },
    { PaperNO: 'b', Tag: '2', CashAmount: 7 },
  ]
  const { orders } = arrangeVisit({ $1, $2: [], $3: [] } as unknown as Parameters<typeof arrangeVisit>[0])
  expect(Number(sumOrderAmount(orders, 'CashAmount'))).toBe(12.5)
})
