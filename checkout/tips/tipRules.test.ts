/*
 * Pins the tip rules as plain functions, without mocks: how quick tips are written and judged, how
 * a tip enters the amount due, and how it is shared. The sharing cases feed the employee shares
 * into the split by line, so both must agree to the cent.
 */
import { expect, it } from 'vitest'
import { parseTipChoiceString } from '@/core/merchant/tipChoices'
import type { TipValue } from '../order/orderValue'
import {
  allocateTipByEmployee,
  applyTip,
  buildTipChoicePayload,
  dedupeTipLines,
  findOrderTipChoiceConfig,
  findTipFault,
  isTipEnabled,
  serializeTipChoices,
  splitTipByLine,
  tipAmountForChoice,
  tipBaseOf,
  validateTipChoice,
} from './tipRules'

const choice = (SaleCommission: number | string, SaleCommissionType: number) => ({ SaleCommission, SaleCommissionType })

it('writes the quick tips in one way, whatever their order', () => {
  // The entries without a type come out as percentages, so `5` and `5,2` merge into one. The
  // amount of 0 and the 150 % are dropped.
  const choices = parseTipChoiceString('5☷10,1☷10,2☷12.50☷5,2')
  expect(serializeTipChoices([choice(0, 1), choice(150, 2), ...choices])).toBe('10,1☷5,2☷10,2☷12.5,2')
  expect(buildTipChoicePayload(choices, choice('5.00', 1))).toEqual({ OrderTipChoise: '5,1☷10,1☷5,2☷10,2☷12.5,2' })
  // A row without a value gives an empty string; only a missing row gives `null`.
  expect(findOrderTipChoiceConfig([{ Code: 'A' }, { Code: 'OrderTipChoise' }])).toBe('')
  expect(findOrderTipChoiceConfig([{ Code: 'A' }])).toBeNull()
})

// An empty value converts to 0, so it fails as `positive`, not as `number`. Duplicates compare by
// number within one type: `10.0` equals 10 %, but an amount of 10 does not.
it.each([
  [100, 2, ''],
  [100.01, 2, 'percentageMax'],
  [0, 2, 'positive'],
  ['', 2, 'positive'],
  ['abc', 2, 'number'],
  [5, 3, 'type'],
  ['10.0', 2, 'duplicate'],
  [10, 1, ''],
])('judges a new quick tip of %s, type %d: "%s"', (value, type, fault) => {
  expect(validateTipChoice(choice(value, type), [choice(10, 2)])).toBe(fault)
})

it('takes percentages of what is due without the tip, and collects the tip once', () => {
  const value: TipValue = { TipAmount: 0, pay: { amount: 200, xianjin: 0, qrcode: 0 } }
  const choose = (percentage: number) => {
    applyTip(value, tipAmountForChoice(choice(percentage, 2), tipBaseOf(value)))
    return [value.TipAmount, value.pay!.amount]
  }
  // The second choice takes 10 % of 225 - 25 = 200, not of 225, and its 20 replaces the 25.
  expect([choose(12.5), choose(10)]).toEqual([
    [25, 225],
    [20, 220],
  ])
  applyTip(value, '')
  expect([value.TipAmount, value.pay!.amount]).toEqual([0, 200])
  applyTip(value, -3)
  expect(value.TipAmount).toBe(0)
})

const row = (orderIdx: number, employeeId: string, amount: number) => ({
  orderIdx,
  employeeId,
  amount,
  employeeName: '',
})

// In the first case A's lines weigh 100 of 150: 1000 cents give 666.67, rounded to 667, and B gets
// the remaining 333. With 3 cents for five people, each exact share of 0.6 rounds up to 1, so the
// cap at what is left keeps the last from going negative.
it.each([
  ['by what the lines cost', 10, [row(1, 'A', 60), row(2, 'A', 40), row(3, 'B', 50)], [6.67, 3.33], [4, 2.67, 3.33]],
  [
    'equally among free lines',
    1,
    [row(1, 'A', 0), row(2, 'B', 0), row(3, 'C', 0)],
    [0.33, 0.33, 0.34],
    [0.33, 0.33, 0.34],
  ],
  [
    'without anything below 0',
    0.03,
    ['A', 'B', 'C', 'D', 'E'].map((id) => row(1, id, 10)),
    [0.01, 0.01, 0.01, 0, 0],
    [0.01, 0.01, 0.01, 0, 0],
  ],
  ['once for two stations on one line', 5, [row(1, 'A', 10), row(1, 'A', 10), row(2, '', 10)], [5], [5]],
])('shares a tip %s', (_, tip, rows, byEmployee, byLine) => {
  const shares = allocateTipByEmployee(rows, tip)
  expect(shares.map(({ tipAmount }) => tipAmount)).toEqual(byEmployee)
  expect(splitTipByLine(rows, shares).map(({ tipAmount }) => tipAmount)).toEqual(byLine)
})

// 11 and -1 add up to 10 but still fail, since no share may be negative. Without services the sum
// is not checked.
it.each([
  [10, [6, 3.99], true, true, 'sum'],
  [10, ['6.00', 4], true, true, undefined],
  [10, [11, -1], true, true, 'sum'],
  [10, [], true, false, 'employee'],
  [10, [], false, false, undefined],
  [0, [], true, false, undefined],
  [-1, [], true, false, 'negative'],
])('judges a tip of %d shared as %j: %s', (tip, amounts, isRequired, hasServices, fault) => {
  const shares = amounts.map((tipAmount, index) => ({ employeeId: String(index), tipAmount }))
  expect(findTipFault(tip, shares, isRequired, hasServices)).toBe(fault)
})

it('takes tips unless the merchant says no', () => {
  expect([undefined, null, '', 1, '1', true].every(isTipEnabled)).toBe(true)
  expect([0, ' 0 ', false].some(isTipEnabled)).toBe(false)
})

it('keeps one tip for each employee on a line, and those of lines without employee', () => {
  const credit = { PaperNO: 'P', OrderIdx: 1, EmployeeID: 'A', TipAmount: 5 }
  const nobody = { PaperID: 'P', OrderIdx: 1, TipAmount: '5' }
  // Lines without an employee are told apart by `Idx`, or by their position if they have none, so
  // equal tips on them all count.
  const lines = [credit, credit, { ...credit, OrderIdx: 2 }, { ...nobody, Idx: 1 }, { ...nobody, Idx: 2 }, nobody]
  expect(dedupeTipLines(lines).map(({ TipAmount }) => TipAmount)).toEqual([5, 0, 5, 5, 5, 5])
})
