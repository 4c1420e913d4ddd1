/*
 * Follows a quick sale from its price to the form that is sent: what the card pays and what stays
 * due, what each employee is credited, and how a tip joins in. The order objects are changed in
 * place by the calculations, so a test builds its own, calculates, and then reads `pay` or the
 * employees back.
 */
import { expect, it } from 'vitest'
import { applyTip } from '@/checkout/tips/tipRules'
import type { Amount } from '@/core/values/money'
import { calcCommission, calcTotal, quickOrderForm, tipServiceRows, type QuickOrder } from './quickOrder'

const card = (Amount: number, ProjectDiscount: number) => ({
  ...{ CardID: 'C', CardIdx: 2, CardDesc: 'Gold' },
  ...{ Amount, ProjectDiscount },
})

/**
 * The employees get empty names, which lets the tip rows show their fallback to the id.
 */
const orderOf = (changes: Partial<QuickOrder>, employees = ['7']): QuickOrder => ({
  Price: 0,
  UseDebitCardDiscount: true,
  pay: { amount: 0, xianjin: 0, qrcode: 0 },
  OrderDate: new Date(2025, 4, 1, 14, 30, 59),
  employee: { service: Object.fromEntries(employees.map((id) => [id, { name: '' }])) },
  ...changes,
})

it.each<{ case: string; order: Partial<QuickOrder>; consume: number; balance: number; due: number }>([
  { case: 'in cash', order: { Price: '200' }, consume: 0, balance: 0, due: 200 },
  {
    case: 'from a card, with its discount',
    order: { Price: 200, debitCard: card(300, 80) },
    ...{ consume: 160, balance: 140, due: 0 },
  },
  {
    case: 'from a card, without its discount',
    order: { Price: 200, debitCard: card(300, 80), UseDebitCardDiscount: false },
    ...{ consume: 200, balance: 100, due: 0 },
  },
  {
    case: 'from a card that holds too little',
    order: { Price: 200, debitCard: card(50, 0) },
    ...{ consume: 50, balance: 0, due: 150 },
  },
  {
    // The balance before is what was used and what is left, to the cent.
    case: 'in fractions of a cent',
    order: { Price: 10.05, debitCard: card(300, 85) },
    ...{ consume: 8.54, balance: 291.46, due: 0 },
  },
  { case: 'nothing yet', order: { Price: '' }, consume: 0, balance: 0, due: 0 },
])('is paid $case', ({ order: given, consume, balance, due }) => {
  const order = orderOf(given)
  calcTotal(order)
  // No case has a tip, so the amount equals the cash due. In the fractional case 10.05 at 85 per
  // cent is 8.5425, charged as 8.54, and 300 less 8.54 leaves 291.46.
  expect(order.pay).toMatchObject({ consume, balance, xianjin: due, amount: due })
})

// The shares need not add up to the price: 100 among three gives 33.33 each, 99.99 in all, and
// 0.01 between two gives nothing.
it.each<[Price: Amount, employees: string[], each: number]>([
  [100, ['1', '2', '3'], 33.33],
  ['0.01', ['1', '2'], 0],
  ['', ['1'], 0],
])('credits a service of %s to %s', (Price, ids, each) => {
  const order = orderOf({ Price }, ids)
  calcCommission(order)
  expect(Object.values(order.employee.service).map(({ workCommission }) => workCommission)).toEqual(ids.map(() => each))
})

it('sends a tip once, whether it was given before the price or after it', () => {
  const [before, after] = [orderOf({}, ['9', '10']), orderOf({}, ['9', '10'])]
  applyTip(before, 10)
  for (const order of [before, after]) {
    // Half of 80 is charged, 40. The card covers 30 of it and 10 stays due in cash, so with the
    // tip of 10 the amount is 20.
    Object.assign(order, { Price: '80', debitCard: card(30, 50) })
    calcTotal(order)
    calcCommission(order)
  }
  applyTip(after, 10)
  const form = quickOrderForm(
    { ...before, EmployeeTipDetails: [{ orderIdx: 1, employeeId: '10', tipAmount: 10 }] },
    { MemberID: 'M', StoreID: 1, now: new Date(2025, 4, 2, 9, 0, 7) },
  )
  // The chosen time lends its day, hour and minute, and the seconds come from `now`. The
  // commission of 40 each is half of the full 80, not of the discounted charge.
  expect(form).toEqual({
    ...{
      OrderDate: '2025-05-01 14:30:07',
      Amount: 20,
      TipAmount: 10,
      XianJin: 10,
      QRCode: 0,
      ConsumeAmount: 30,
    },
    ...{ StoreID: 1, ServiceTotal: '80', ServiceWorkCommission: '80', CardID: 'C', CardIdx: 2, MemberID: 'M' },
    ...{ ServiceEmployeeID: ['9', '10'], ServiceEmployeeWorkCommission: [40, 40], ServiceEmployeeTipAmount: [0, 10] },
  })
  expect(after.pay).toEqual(before.pay)
  expect(tipServiceRows(after)).toMatchObject([{ employeeName: '9', amount: 40 }, { employeeId: '10' }])
  // The member is sent only along with a card, so without one the given `MemberID` is dropped.
  expect(quickOrderForm(orderOf({}), { MemberID: 'M', StoreID: 1, now: new Date() })).not.toHaveProperty('MemberID')
})
