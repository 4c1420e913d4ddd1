/*
 * Checks how the credits of a line are judged and turned into lists, and how the earnings of a
 * line are split evenly. Two credit rows are shared by the first two tests, which spread them into
 * new objects wherever a field has to differ. The last test builds an order with orderOf and then
 * reads the shares that shareEqually writes into that same order.
 */
import { expect, it } from 'vitest'
import { creditLists, findCreditFault, newCredit } from './lineCredits'
import { orderOf, shareEqually, type SharedCredits } from './sharedCredits'

const [an, bo] = [newCredit(1, 'An'), newCredit('2', 'Bo')]

// Ids are compared as text, so 1 and '1' are one person. By station the key also holds the
// station: 1_1 and 1_2 may stand side by side, 1_1 twice may not.
it.each([
  { who: 'two people', rows: [an, bo], byStation: false, fault: undefined },
  { who: 'one person twice, by number and by text', rows: [an, newCredit('1', 'An')], fault: 'duplicateEmployee' },
  {
    who: 'one person at two stations',
    rows: [1, 2].map((WorkStationType) => ({ ...an, WorkStationType })),
    byStation: true,
    fault: undefined,
  },
  {
    who: 'one person twice at a station',
    rows: [1, 1].map((WorkStationType) => ({ ...an, WorkStationType })),
    byStation: true,
    fault: 'duplicateEmployee',
  },
  {
    who: 'somebody without a station',
    rows: [{ ...an, WorkStationType: 3 }, bo],
    byStation: true,
    fault: 'selectWorkstationForEmployee',
  },
])('finds what is wrong with crediting $who: $fault', ({ rows, byStation = false, fault }) => {
  expect(findCreditFault(rows, byStation)?.fault).toBe(fault)
})

it('sends what was not filled in as null, and zero as zero', () => {
  const lists = creditLists([{ ...an, SaleCommission: 0, SaleCommissionType: 3 }, bo])
  // An amount of 0 stays 0 and only an empty one becomes null, but in a field whose name ends in
  // Type a 0 means not chosen and goes as null too.
  expect(lists).toMatchObject({
    EmployeeID: [1, '2'],
    SaleCommission: [0, null],
    SaleCommissionType: [3, null],
    WorkStationType: [null, null],
  })
  expect(lists).not.toHaveProperty('EmployeeName')
})

it.each([
  { type: 'service', shares: { workCommission: 33.333333333333333333, geWorkCommission: 2, saleCommission: 9 } },
  { type: 'times', shares: { workCommission: 0, geWorkCommission: 0, saleCommission: 20 } },
] as const)('shares all that a line of the kind $type earns among its employees', ({ type, shares }) => {
  const row = { WorkCommission: 0, GEWorkCommission: 0, ExtWorkCommission: 0, SaleCommission: 9 }
  const $1 = [1, 2, 3].map((EmployeeID) => ({ ...row, EmployeeID, EmployeeName: '' }))
  const total = { WorkCommission: 100, GEWorkCommission: 6, ExtWorkCommission: 0, SaleCommission: 60 }
  const order = orderOf({ ...total, RelContentID: 'cut', type, $1 } as SharedCredits, new Date())
  shareEqually(order, 'cut')
  expect(Object.values(order.employee.cut!)).toHaveLength(3)
  // A service shares its work figures, 100 / 3 and 6 / 3, and leaves the 9 of the row alone; the
  // other kind shares only 60 / 3.
  expect(order.employee.cut![1]).toMatchObject(shares)
})
