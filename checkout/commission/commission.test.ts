/*
 * Runs orders of one line through the real totals and commission code and compares the outcome
 * with amounts worked out by hand. Control goes from a table row through a helper that builds the
 * order, calculates its totals, puts in the payment if one is given and then calculates the
 * commission; payment must be known by then, since percentages are taken of it. The commission
 * record holds both the rates and the results, so some cases calculate twice on the same record.
 * Further cases cover how totals are split among employees and which bounds hand-typed shares must
 * keep.
 */
import { expect, it } from 'vitest'
import { calcCommission } from './commission'
import { fitsTotal, saleTotalsOf, sharesOf } from './commissionShares'
import { createOrderValue, type LineCommission, type OrderConfirmValue, type OrderLine } from '../order/orderValue'
import { calcTotals } from '../order/totals'

interface Case {
  /**
   * Only the type is required, because it selects the formula; quantity 1 and price 0 are filled
   * in for a row that doesn't give them.
   */
  line: Partial<OrderLine> & Pick<OrderLine, 'type'>
  rates: LineCommission
  /**
   * The split between money and card. Without it the amounts from calcTotals stand, so a service
   * at 100 counts as 100 paid.
   */
  paid?: { cash: number; consume: number }
  settings?: Partial<OrderConfirmValue>
  /**
   * The key can carry a station, as in `an_WorkStation1`, which decides who shares a station's
   * work. The kind for sales by kind comes from `employeeType` instead.
   */
  employees?: Record<string, { employeeType?: string | number }>
}

/** An order of one line with everything worked out; credited to `an` and `bo` unless told otherwise. */
function earn({ line, rates, paid, settings, employees = { an: {}, bo: {} } }: Case) {
  const value = createOrderValue({ OrderDate: new Date(), ...settings })
  value.data.line = { desc: '', qty: 1, price: 0, memo: '', ...line }
  // The results are written into this same record, next to the rates. A row can therefore start
  // with an earlier result, such as `workCommission: 7`, to show whether it is replaced or kept.
  value.commission.line = rates
  value.employee.line = Object.fromEntries(
    Object.entries(employees).map(([key, entry]) => [key, { name: key, ...entry }]),
  )
  calcTotals(value)
  // This replaces the line's payment after the totals, so a row can set a card's part directly
  // without building the payment that leads to it.
  if (paid) value.data_pay.line = paid
  calcCommission(value)
  return { value, own: value.commission.line!, employees: value.employee.line! }
}

/**
 * Credits work by station, but only for the types `service` and `times_service`; other lines
 * ignore the setting. The code is a string here and a number elsewhere, and both forms have to
 * work.
 */
const byStation = { workCommissionType: '2' }
/**
 * A use is worth 50, a later one 80, and the rates are percentages on the scale of 100. With a
 * cost of 10 per cent the worth falls to 45 and 72, which gives 45 × 40% = 18, 45 × 60% = 27 and
 * 72 × 40% = 28.8.
 */
const use = { origLEWorkCommission: 50, origGEWorkCommission: 80, origWorkCommission: 40, origAssignWorkCommission: 60 }

// The rates have two scales: 0.05 is 5 per cent for catalogue items, while 5 is 5 per cent for
// packages bought with a card. For the service, 100 less 10% is 90, and 90 × 0.05 = 4.5; its work
// earns 0.08 × 100 = 8 a piece. For the card, 1000 − 200 = 800 is paid, the cost is 40, and 760 ×
// 0.03 = 22.8. For the packages, 600 − 50 − 100 = 450 is paid, less 20 once, and 430 × 0.1 = 43.
// Below zero, 10 − 22.34 = −12.34 gives −1.234, which is cut down to −1.24.
it.each<[string, Case, LineCommission]>([
  [
    'a service: a percentage after costs, and so much for each piece',
    {
      line: { type: 'service', price: 100 },
      rates: {
        ...{ origCostCommission: 10, origCostCommissionType: 4, saleCommissionType: 2, origSaleCommission: 0.05 },
        ...{ workCommissionType: 1, origWorkCommission: 0.08 },
      },
    },
    { saleCommission: 4.5, workCommission: 8 },
  ],
  [
    'goods partly paid by a card, at the card’s own rate',
    {
      line: { type: 'goods', price: 25, qty: '2' },
      paid: { cash: 20, consume: 30 },
      rates: {
        ...{ origCostCommission: 5, origCostCommissionType: '3', saleCommissionType: 1, origSaleCommission: 9 },
        ...{ debitCardSaleCommissionType: '2', origDebitCardSaleCommission: '0.1' },
      },
    },
    { saleCommission: 4, saleCommissionType: '2' },
  ],
  [
    'goods partly paid by a card that has no rate for them',
    {
      line: { type: 'goods', price: 50 },
      paid: { cash: 20, consume: 30 },
      rates: { saleCommissionType: 2, origSaleCommission: 0.1 },
    },
    { saleCommission: 5, saleCommissionType: 2 },
  ],
  [
    'a card: what was paid of it, less the costs cut to cents',
    {
      line: { type: 'debitcard', price: 1000, arrear: 200 },
      rates: { origCostCommission: 5, origCostCommissionType: 4, saleCommissionType: 2, origSaleCommission: 0.03 },
    },
    { saleCommission: 22.8 },
  ],
  [
    'a card at a fixed rate',
    { line: { type: 'debitcard', price: 1000 }, rates: { saleCommissionType: 1, origSaleCommission: 0.5 } },
    { saleCommission: 50 },
  ],
  [
    'packages: costs once, whatever the quantity',
    {
      line: { type: 'times', price: 300, qty: 2, extracharge: -50, arrear: 100 },
      rates: { origCostCommission: 20, origCostCommissionType: 3, saleCommissionType: 4, origSaleCommission: 0.1 },
    },
    { saleCommission: 43 },
  ],
  [
    'packages at a fixed rate',
    { line: { type: 'times', price: 300, qty: 2 }, rates: { saleCommissionType: 1, origSaleCommission: 0.5 } },
    { saleCommission: 100 },
  ],
  [
    'a package bought with a card: its money part only',
    {
      line: { type: 'debitcard_consume_times', price: 300 },
      paid: { cash: 120, consume: 180 },
      rates: { saleCommissionType: 2, origSaleCommission: 5 },
    },
    { saleCommission: 6 },
  ],
  [
    'a package that the card now pays wholly',
    {
      line: { type: 'debitcard_consume_times', price: 300 },
      paid: { cash: 0, consume: 300 },
      rates: { saleCommissionType: 2, origSaleCommission: 5, saleCommission: 6 },
    },
    { saleCommission: 0 },
  ],
  [
    'gifts: so much for each',
    { line: { type: 'give_service', qty: 2 }, rates: { workCommissionType: 1, origWorkCommission: 15 } },
    { workCommission: 30, extWorkCommission: 0 },
  ],
  [
    'gifts with a percentage: as the backend worked it out',
    { line: { type: 'give_service' }, rates: { workCommissionType: 2, origWorkCommission: 40, workCommission: 12 } },
    { workCommission: 12 },
  ],
  [
    'a use of a package: a percentage of its worth after costs',
    {
      line: { type: 'times_service', qty: 2 },
      rates: { ...use, origCostCommission: 10, origCostCommissionType: 4, workCommissionType: 2 },
    },
    { workCommission: 18, assignWorkCommission: 27, geWorkCommission: 28.8 },
  ],
  [
    'uses of a package: their worth itself',
    { line: { type: 'times_service', qty: 2 }, rates: { ...use, workCommissionType: 1 } },
    { workCommission: 100, assignWorkCommission: 100 },
  ],
  [
    'a use that is worth nothing',
    {
      line: { type: 'times_service' },
      rates: { ...use, origLEWorkCommission: 0, workCommissionType: 2, workCommission: 40, assignWorkCommission: 60 },
    },
    { workCommission: 0, assignWorkCommission: 0 },
  ],
  [
    'uses of a package by station',
    {
      line: { type: 'times_service', qty: 2 },
      settings: byStation,
      rates: {
        ...{ ...use, origCostCommission: 10, origCostCommissionType: 4, workCommission: 7 },
        ...{ origWorkCommissionType1: 2, origWorkCommission1: 30, origWorkCommissionType2: 1, origWorkCommission2: 12 },
        ...{ origAssignWorkCommissionType2: 3, origAssignWorkCommission2: 7 },
      },
    },
    { workCommission: 7, workCommission1: 27, workCommission2: 24, assignWorkCommission2: 14 },
  ],
  [
    'uses by station: a fixed cost once for each use',
    {
      line: { type: 'times_service', qty: 3 },
      settings: byStation,
      rates: {
        ...{ ...use, origCostCommission: 20, origCostCommissionType: 3 },
        ...{ origWorkCommissionType1: 2, origWorkCommission1: 30 },
      },
    },
    { workCommission1: 27 },
  ],
  [
    'what costs more than it brings: below 0, and cut down',
    {
      line: { type: 'goods', price: 10 },
      rates: { origCostCommission: 22.34, origCostCommissionType: 3, saleCommissionType: 2, origSaleCommission: 0.1 },
    },
    { saleCommission: -1.24 },
  ],
  [
    'an exact cent, which double precision would lose',
    { line: { type: 'package_goods', price: 23 }, rates: { saleCommissionType: 2, origSaleCommission: 0.05 } },
    { saleCommission: 1.15 },
  ],
  [
    'nothing new without a type',
    { line: { type: 'package_service', price: 23 }, rates: { origSaleCommission: 0.05, saleCommission: 3 } },
    { saleCommission: 3 },
  ],
])('earns for %s', (_, sale, expected) => {
  // Only the fields that a row names are compared, and strictly: the card's type must come back as
  // the string '2' that the rates gave.
  expect(earn(sale).own).toMatchObject(expected)
})

it('goes back to the rate for money, with its type, when the card pays no more', () => {
  // The card pays all 50 at first, so its own type 4 and rate apply: 50 × 0.5 = 25. The applied
  // type overwrites `saleCommissionType`, and the employees get a copy of it.
  const { value, own, employees } = earn({
    line: { type: 'goods', price: 50 },
    paid: { cash: 0, consume: 50 },
    rates: {
      ...{ saleCommissionType: 1, origSaleCommission: 0.08 },
      ...{ debitCardSaleCommissionType: 4, origDebitCardSaleCommission: 0.5 },
    },
  })
  expect([own.saleCommission, employees.an!.saleCommissionType]).toEqual([25, 4])
  // Now money pays everything. The first run kept type 1 in `origSaleCommissionType`; without
  // that, the card's type would stay on the line. The fixed rate gives 0.08 × 100 × 1 = 8.
  value.data_pay.line = { cash: 50, consume: 0 }
  calcCommission(value)
  expect([own.saleCommission, employees.an!.saleCommissionType]).toEqual([8, 1])
})

it('shares the work of each station among those who stand there', () => {
  // Station 1 earns 100 × 0.2 = 20 and station 3 earns 100 × 0.05 = 5, while the sale earns 10 for
  // everybody together.
  const { employees } = earn({
    line: { type: 'service', price: 100 },
    settings: byStation,
    rates: {
      ...{ saleCommissionType: 2, origSaleCommission: 0.1 },
      ...{
        origWorkCommissionType1: 2,
        origWorkCommission1: 0.2,
        origWorkCommissionType3: 2,
        origWorkCommission3: 0.05,
      },
    },
    employees: { an_WorkStation1: {}, bo_WorkStation1: {}, an_WorkStation3: {} },
  })
  // The sale is split by entry and not by person: `an` stands at two stations and gets two of the
  // three shares. Each is 10 / 3 cut to 3.33, so a cent of the total is left over.
  expect(employees).toMatchObject({
    an_WorkStation1: { workCommission1: 10, saleCommission: 3.33 },
    bo_WorkStation1: { workCommission1: 10, saleCommission: 3.33 },
    an_WorkStation3: { workCommission3: 5, saleCommission: 3.33 },
  })
  // A station's total is written only to the entries of that station, so no zero or empty field
  // appears on the others.
  expect(employees.an_WorkStation3).not.toHaveProperty('workCommission1')
})

// A percentage scales the catalogue's amount by paid / catalogue price: 50 × 800 / 1000 = 40 with
// arrears, and 50 × 200 / 300 = 33.33 for the package. A catalogue price of 0 gives 0 instead of a
// division by zero. Fixed amounts ignore what is paid and count pieces, so two packages give 100,
// but a card counts as one piece.
it.each<[string, Case['line'], type: number, earned: number]>([
  ['an unchanged card', { type: 'debitcard', price: 1000, total: 1000 }, 2, 50],
  ['a card with arrears', { type: 'debitcard', price: 1000, total: 1000, arrear: 200 }, 2, 40],
  ['a lowered top-up', { type: 'debitcard', price: 100, total: 1000 }, 4, 5],
  ['a fixed amount on a lowered top-up', { type: 'debitcard', price: 100, total: 1000 }, 1, 50],
  ['a card that the catalogue gives away', { type: 'debitcard', price: 100, total: 0 }, 2, 0],
  [
    'a discounted package with arrears',
    { type: 'times', price: 300, total: 300, extracharge: -30, arrear: 70 },
    2,
    33.33,
  ],
  ['a fixed amount on two packages', { type: 'times', price: 300, total: 300, qty: 2 }, 3, 100],
])('by kind of employee, the catalogue’s 50 follow %s', (_, line, type, earned) => {
  const { value, own, employees } = earn({
    line,
    settings: { saleCommissionCardType: 2 },
    // The cost is already taken off the catalogue's amount.
    rates: { origSaleCommission1: 50, saleCommissionType1: type, origCostCommission: 10, origCostCommissionType: 4 },
    employees: { an: {} },
  })
  // A second run on the same record has to give the same amounts, which shows that a result is
  // never used as the rate for the next calculation.
  calcCommission(value)
  expect([own.saleCommission1, employees.an!.saleCommission1]).toEqual([earned, earned])
  // The only employee has no type and counts as kind 1, so just that kind's total is offered, with
  // its own commission type.
  expect(saleTotalsOf(value, line.type, own, employees)).toEqual([['saleCommission1', type]])
})

it('shares the sale of a card among the employees of one kind', () => {
  // Without commission types no formula applies, so the totals 25 and 10 stay as given and only
  // their split is tested. `cy` has no type and joins kind 1, where 25 / 2 = 12.5 each.
  const { employees } = earn({
    line: { type: 'debitcard', price: 500 },
    settings: { saleCommissionCardType: 2 },
    rates: { saleCommission1: 25, saleCommission3: 10 },
    employees: { an: { employeeType: '1' }, bo: { employeeType: 3 }, cy: {} },
  })
  expect(employees).toMatchObject({
    an: { saleCommission1: 12.5 },
    bo: { saleCommission3: 10 },
    cy: { saleCommission1: 12.5 },
  })
})

// Shares may add up to less than a positive total but not to more, and an empty one is refused
// whatever the sum. For −10 among three, an equal share is −3.333 cut down to −3.34, so the lowest
// sum allowed is −10.02; −10.03 is refused.
it.each([
  [100, [50, 50], true],
  [100, ['60', 50], false],
  [100, [50, ''], false],
  [10, [3.33, 3.33, 3.34], true],
  [0.3, [0.1, 0.2], true], // more than 0.3 in double precision
  [-10, [-5, -5], true],
  [-10, [-3, -3], true],
  [-10, [-6, -6], false],
  [-10, [-3.34, -3.34, -3.34], true], // the equal shares
  [-10, [-3.34, -3.34, -3.35], false],
])('of %d, the shares %j can be kept: %s', (total, shares, fits) => {
  // The keys carry no station and need none: `extWorkCommission` doesn't end in a digit, so
  // everybody on the line shares it.
  const employees = Object.fromEntries(
    shares.map((share, index) => [`e${index}`, { name: '', extWorkCommission: share }]),
  )
  expect(fitsTotal({ extWorkCommission: total }, employees, 'extWorkCommission')).toBe(fits)
})

it('offers the shares of what a line earns, within bounds that are never reversed', () => {
  // The total of 0 for `extWorkCommission` is there to be left out, since a share is offered only
  // for a total other than 0.
  const own: LineCommission = {
    ...{ saleCommission: -1.24, saleCommissionType: 2, workCommission: 40, workCommissionType: 1, workCommission2: 9 },
    ...{ workCommissionType2: 3, assignWorkCommission: 50, assignWorkCommissionType: 3, extWorkCommission: 0 },
  }
  const fields = (settings: object, key: string, isAssign: boolean) =>
    sharesOf(createOrderValue({ OrderDate: new Date(), ...settings }), 'service', own, [key, { name: '', isAssign }])
  // A negative total becomes the lower bound and 0 the upper one; a positive total does the
  // reverse. That keeps min at or below max in both cases.
  expect(fields({}, 'an', false)).toEqual([
    { field: 'saleCommission', type: 2, total: -1.24, min: -1.24, max: 0 },
    { field: 'workCommission', type: 1, total: 40, min: 0, max: 40 },
  ])
  // An assigned employee is offered the assigned work in place of the ordinary work, not in
  // addition to it.
  expect(fields({}, 'an', true).map(({ field }) => field)).toEqual(['saleCommission', 'assignWorkCommission'])
  // With stations, the key decides: only the work of station 2 is offered, and the sale is left
  // out.
  expect(fields(byStation, 'an_WorkStation2', false).map(({ field }) => field)).toEqual(['workCommission2'])
})
