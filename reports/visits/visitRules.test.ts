/*
 * Checks which figures each visit report shows and how an order's items, time and badge are
 * derived. The figures are compared as short strings of kind and value, which also pins their
 * order.
 */
import { expect, test } from 'vitest'
import { badgeOf, itemsOf, timeOf } from './orderRules'
import { memberFigures, newMemberFigures, singleVisitFigures, walkInFigures, type VisitFigure } from './visitFigures'

const shown = (figures: VisitFigure[]) => figures.map(({ kind, value }) => `${kind} ${value}`).join()

/**
 * `Total_MemberPay` is 0, so `pay` falls through to the next field and reads -20.
 */
const day = { Total_MemberPay: 0, Total_PayAmount: '-20', CashMemberSuppTotalAmount: 5, ConsumeDebitCardGiftQty: -1 }

// The gift count of -1 stays in the figures of a day but is dropped for one visit, while a
// negative amount stays in both. In the walk-in totals, goods of 3 bring along `spent 0`; goods of
// -1 are not present, so nothing is shown.
test.each([
  ['a day of visits', memberFigures(day), 'pay -20,cashSupp 5,gift -1'],
  ['a day of new members', newMemberFigures(day), 'pay -20,gift -1'],
  ['one visit', singleVisitFigures(day), 'pay -20,cashSupp 5'],
  ['a day of walk-ins', walkInFigures({ ProjectQty: 0, ServiceQty: '4', GoodsQty: 3 }), 'services 4,goods 3'],
  ['all walk-ins', walkInFigures({ GoodsQty: 3 }, true), 'spent 0,goods 3'],
  ['walk-ins who took nothing', walkInFigures({ GoodsQty: -1 }, true), ''],
])('the figures of %s', (_name, figures, expected) => expect(shown(figures)).toBe(expected))

// Empty pieces between bars vanish, but `^1` is kept as an item without a name.
test('packed items may lack any of their fields', () => {
  expect(itemsOf({ ItemSummary: 'Tea^2^7.5||^1|Cake|' })).toEqual([
    { name: 'Tea', quantity: '2', amount: '7.5' },
    { name: '', quantity: '1', amount: '0' },
    { name: 'Cake', quantity: '0', amount: '0' },
  ])
  expect(itemsOf({})).toEqual([])
})

test('an order shows its minute, or else its day', () => {
  const ChargeDay = '2024-03-04'
  expect([{ ChargeDay, CreateDate: '2024-03-05 01:02:03' }, { ChargeDay }].map(timeOf)).toEqual([
    '2024-03-05 01:02',
    ChargeDay,
  ])
})

// The first name starts with a character of two UTF-16 units, which indexing the string directly
// would cut in half.
test.each([
  [{ UserName: '𠮷田', Mobile2: '138****0042' }, '𠮷'],
  [{ UserName: '', Mobile2: '138****0042' }, '42'],
  [{}, 'M'],
])('the badge of %j is %s', (member, badge) => expect(badgeOf(member, 'Members')).toBe(badge))
