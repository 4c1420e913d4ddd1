/*
 * Checks how order lines are added, counted, repriced and removed, and how missing employees and
 * unexplained discounts are found. Tests that need a whole order build a fresh one and change it
 * in place through the functions under test; the others work on a single bare line. Several tests
 * run a sequence of steps in which each step depends on the state the previous one left, so their
 * order matters.
 */
import { expect, it } from 'vitest'
import {
  addLine,
  applyVoucher,
  clampLine,
  countService,
  lineWithoutEmployee,
  removeLine,
  removeVoucher,
  switchPrice,
  uncountService,
  unexplainedDiscount,
} from './orderLines'
import { createOrderValue, type LineType, type OrderLine } from './orderValue'

const seller = { userID: 7, userName: 'An' }
const newOrder = (settings = {}) => createOrderValue({ OrderDate: new Date(), ...settings })

it('counts a service up and down, each with a line of its own, also after one was deleted in the list', () => {
  const value = newOrder()
  const add = () =>
    addLine(value, countService(value, 'service_5'), { type: 'service', desc: '' }, { item: {}, seller })
  for (let count = 0; count < 3; count++) add()
  expect(Object.keys(value.data)).toEqual(['service_5_1', 'service_5_2', 'service_5_3'])
  delete value.data.service_5_2
  uncountService(value, 'service_5')
  add()
  expect(Object.keys(value.data)).toEqual(['service_5_1', 'service_5_3'])
  uncountService(value, 'service_5')
  uncountService(value, 'service_5')
  expect([value.data, value.data_service_qty]).toEqual([{}, {}])
  // With nothing left to remove, this call must simply not throw.
  uncountService(value, 'service_5')
})

// Each row holds a line type, the picked record, the rates expected on the line and the seller's
// expected credit. In the `times_service` row the line starts from the LE rate of 50, while the
// plain rate of 40 survives only as `origWorkCommission`. A `debitcard_consume_times` line keeps
// its rate of 5 but starts with a commission of 0.
it.each<[LineType, object, object, object]>([
  [
    'goods',
    { SaleCommission: 5, OrigSaleCommission: 0.05, SaleCommissionType: 2, SaleCommission2: 3, CostCommission: 9 },
    { saleCommission: 5, origSaleCommission: 0.05, saleCommission2: 3, origSaleCommission2: 3, origCostCommission: 9 },
    { saleCommission: 5 },
  ],
  [
    'times_service',
    { LEWorkCommission: 50, LEWorkCommissionType: 3, WorkCommission: 40, GEWorkCommission: 80, ExtWorkCommission: 0.1 },
    { workCommission: 50, workCommissionType: 3, origWorkCommission: 40, origGEWorkCommission: 80 },
    { workCommission: 50, geWorkCommission: 80, extWorkCommission: 0 },
  ],
  [
    'debitcard_consume_times',
    { SaleCommission: 5, SaleCommissionType: 2 },
    { origSaleCommission: 5, saleCommission: 0 },
    { saleCommission: 0 },
  ],
  ['give_goods', { SaleCommission: 5 }, {}, {}],
])('takes the rates of %s over, and credits the seller', (type, item, rates, credit) => {
  const value = newOrder()
  addLine(value, 'k', { type, desc: '' }, { item, seller })
  expect(value.commission.k).toMatchObject(rates)
  // The sole employee gets the whole commission, so the credit equals the line's amounts. The
  // entry's key is the seller's `userID`.
  expect(value.employee.k).toMatchObject({ 7: { name: 'An', employeeType: '1', ...credit } })
})

it('leaves open who works where, but not who sells goods', () => {
  // This setting makes services shared by station, so `addLine` gives them no default employee.
  // Goods still get the seller.
  const value = newOrder({ workCommissionType: '2' })
  addLine(value, 'a', { type: 'goods', desc: 'Soap' }, { item: {}, seller })
  addLine(value, 'b', { type: 'service', desc: 'Haircut' }, { item: {}, seller })
  expect(lineWithoutEmployee(value)?.desc).toBe('Haircut')
  removeLine(value, 'b')
  expect(lineWithoutEmployee(value)).toBeUndefined()
})

const lineWith = (fields: Partial<OrderLine>): OrderLine => ({
  type: 'times',
  desc: '',
  qty: 1,
  price: 0,
  memo: '',
  ...fields,
})

// The limits are the price for a discount, and the lower of price and line total for arrears. With
// a price of 300 and a discount of 30, at most 270 may stay owing; with a surcharge of 40 the
// total is 340, but the limit stays 300. Half-typed text survives because `clampLine` only assigns
// when a limit is exceeded.
it.each([
  ['keeps what is possible', { price: 300, extracharge: -30, arrear: 270 }, { extracharge: -30, arrear: 270 }],
  ['a discount as large as the price', { price: 50, extracharge: '-80' }, { extracharge: -50 }],
  [
    'no more owed than the line costs',
    { price: 300, extracharge: -30, arrear: 300 },
    { extracharge: -30, arrear: 270 },
  ],
  ['no more owed than the price', { price: 300, extracharge: 40, arrear: 320 }, { arrear: 300 }],
  ['half-typed fields', { price: '3.', extracharge: '-', arrear: '' }, { extracharge: '-', arrear: '' }],
])('pulls a line back to 0: %s', (_, fields, expected) => {
  const line = lineWith(fields)
  clampLine(line)
  expect(line).toMatchObject(expected)
})

it('charges by the price switches that are on', () => {
  const line = lineWith({ price: 100, price_copy: 100, firstPrice: 20, gradePrice: 90, extracharge: -50 })
  const prices = (['isGrade true', 'isFirst true', 'isFirst false', 'isGrade false'] as const).map((step) => {
    const [name, isOn] = step.split(' ') as ['isGrade' | 'isFirst', string]
    switchPrice(line, name, isOn === 'true')
    return line.price
  })
  // The switch used last wins, and turning it off falls back to the other one that is still on.
  // The trial price of 20 cuts the discount from 50 to 20, and the higher prices afterwards don't
  // bring it back.
  expect([prices, line.extracharge]).toEqual([[90, 20, 90, 100], -20])
})

it('forgets a typed price when a price switch is used, but not the price of a voucher', () => {
  const value = newOrder()
  const prices = { price: 76.5, origPrice: 90, firstPrice: 20 }
  addLine(value, 'k', { type: 'service', desc: '', ...prices }, { item: {}, seller })
  const line = value.data.k!
  const switchOnAndOff = () => {
    switchPrice(line, 'isFirst', true)
    switchPrice(line, 'isFirst', false)
    return [line.price, line.origPrice]
  }
  // Stands for typing a price: the copies that `addLine` made, 76.5 and 90, stay as they were, and
  // the switches restore from them.
  Object.assign(line, { price: 754.8, origPrice: 754.8 })
  expect(switchOnAndOff()).toEqual([76.5, 90])

  // `switchPrice` falls back to `voucherPrice` only while the line has a `DMCode`, so both are
  // set.
  Object.assign(line, { price: 60, voucherPrice: 60, DMCode: '300400500600' })
  expect(switchOnAndOff()).toEqual([60, 90])
  removeVoucher(line)
  expect(switchOnAndOff()).toEqual([76.5, 90])
})

it('moves a voucher that is scanned again to the new line, and gives the first one its price back', () => {
  const value = newOrder()
  for (const key of ['a', 'b', 'c']) {
    addLine(value, key, { type: 'service', desc: '', price: 588, firstPrice: 99 }, { item: {}, seller })
  }
  const { a, b, c } = value.data
  // With the trial price on, removing the voucher from this line has to lead back to 99, not to
  // 588.
  switchPrice(b!, 'isFirst', true)
  applyVoucher(value, 'a', '300', 168)
  applyVoucher(value, 'b', '300', 168)
  applyVoucher(value, 'c', '400', 50)
  expect([a, b, c].map((line) => [line!.price, line!.DMCode])).toEqual([
    [588, ''],
    [168, '300'],
    [50, '400'],
  ])
  // The price no longer equals the voucher's 50, so `removeVoucher` takes it for a typed one and
  // keeps it.
  c!.price = 70 // typed since
  for (const line of [b, c]) removeVoucher(line!)
  expect([b!.price, c!.price]).toEqual([99, 70])
})

// A note of exactly the least length is enough, a least length of 0 asks for no note, and a
// surcharge never needs one.
it.each([
  [-5, 'abc', 5, true],
  [-5, 'abcde', '5', false],
  [-5, '', 0, false],
  [5, '', 5, false],
])('wants a discount of %d with notes "%s" explained in %s characters: %s', (extracharge, memo, least, isOpen) => {
  const value = newOrder()
  value.data.k = lineWith({ extracharge, memo })
  expect(!!unexplainedDiscount(value, least)).toBe(isOpen)
})
