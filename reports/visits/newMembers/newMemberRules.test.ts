/*
 * Checks the rules that join members, order lines and employees, on one small reply that most of
 * the tests share. Its codes and amounts mix numbers with strings, because the rules have to match
 * either form.
 */
import { expect, test } from 'vitest'
import { earningsOf, filtersOf, isDiscounted, joinOrders, type NewMemberLine } from './newMemberRules'

const ChargeDay = '2024-03-05'
const line = (Idx: number, Type: number | string, more: Partial<NewMemberLine>): NewMemberLine => ({
  MemberID: 7,
  ChargeDay,
  PaperNO: 'A',
  RelContentName: '',
  Idx,
  Type,
  ...more,
})

const reply = {
  $1: [
    { MemberID: '7', ChargeDay },
    { MemberID: '8', ChargeDay },
  ],
  $2: [
    line(1, '21', { CashAmount: 9 }),
    line(2, 14, { CashAmount: '9' }),
    line(3, 41, { CashAmount: 9 }),
    line(4, 3, { CardAmount: 9 }),
    line(5, 22, { Number: 1 }),
    line(6, 10, { Number: 1 }),
    line(7, 11, { Number: 0 }),
    line(8, 2, { CashAmount: 9, ChargeDay: '2024-03-06' }),
    line(9, 15, { CashAmount: 9, CardAmount: 9 }),
  ],
  $3: [
    { PaperNO: 'A', OrderIdx: '1', UserName: 'This order' },
    { PaperNO: 'B', OrderIdx: 1, UserName: 'Another order' },
  ],
}

test.each([
  ['all', [1, 2, 3, 4, 5, 6, 7, 9]],
  ['times', [1, 9]],
  ['debitcard', [2]],
  ['single', [3]],
  ['consume', [4, 9]],
  ['timesQty', [5]],
  ['gift', [6]],
] as const)('the filter %s shows the lines %j, and every member', (filter, shown) => {
  const members = joinOrders(reply, filter)
  expect(members.map(({ lines }) => lines.map(({ Idx }) => Idx))).toEqual([shown, []])
  // `hasOrder` is worked out before the filter, so member 7 keeps it even when most lines are
  // hidden.
  expect(members.map(({ hasOrder }) => hasOrder)).toEqual([true, false])
})

// Both employees have line number 1, so only the paper number tells them apart.
test('employees belong to a line by order and line number', () => {
  const [first, second] = joinOrders(reply, 'all')[0].lines
  expect([first.employees, second.employees]).toEqual([[reply.$3[0]], []])
})

test('a shop has no filters for packages', () =>
  expect([filtersOf('LingShou').includes('times'), filtersOf('mei').includes('times')]).toEqual([false, true]))

// An empty string has to be ruled out before the comparison with 100, while 0 is a real discount.
test('a missing discount is none', () =>
  expect([undefined, '', 100, 85, 0].filter((Discount) => isDiscounted({ Discount }))).toEqual([85, 0]))

// Type 3 gives performance and type `'1'` commission. The cash commission is absent, so its entry
// is dropped.
test('earnings are commission or performance by their type', () => {
  const earned = { WorkCommission: 30, WorkCommissionType: 3, SaleCommission: 2, SaleCommissionType: '1' }
  expect(earningsOf({ ...reply.$3[0], ...earned })).toEqual([
    ['workPerformanceLabel', 30],
    ['saleCommissionLabel', 2],
  ])
})
