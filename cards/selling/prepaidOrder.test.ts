/*
 * Checks the order functions for cards and packages by running whole sales and comparing the forms
 * they produce. A test builds an order, toggles products into it, edits lines or employees, and
 * passes it through settle before asking for the form. That order matters: the forms read totals,
 * commissions and payments already stored in the order. The fixtures have round prices, so most
 * expected numbers can be worked out by hand.
 */
import { expect, it } from 'vitest'
import { calcCommission } from '@/checkout/commission/commission'
import { emptyCardContent, type CardContentEntry } from '@/checkout/content/cardContent'
import { createOrderValue, type OrderConfirmValue, type OrderLine } from '@/checkout/order/orderValue'
import { calcTotals } from '@/checkout/order/totals'
import { payInOne } from '@/checkout/payment/paySplit'
import { cardSaleForm, packageSaleForm, tierToTopUp, togglePackage, toggleTier } from './prepaidOrder'

const seller = { userID: 'an', userName: 'An' }
/**
 * The month is zero-based, so 4 is May. The 37 seconds matter: the order date below has none of
 * its own, and the expected form shows 10:05:37, the chosen minute with the seconds of `now`.
 */
const occasion = { StoreID: 'S1', MemberID: 'M1', now: new Date(2025, 4, 1, 11, 0, 37) }
const newOrder = (settings?: Partial<OrderConfirmValue>) =>
  createOrderValue({ OrderDate: new Date(2025, 4, 1, 10, 5), ...settings })

/**
 * Brings an order to the state in which it can be posted. Totals run first, because the single
 * payment takes the amount that they work out.
 */
function settle(order: OrderConfirmValue) {
  calcTotals(order)
  calcCommission(order)
  payInOne(order.pay, 'xianjin')
}

/** Earns 5 per cent; by kind of employee 3 per cent for the first kind and a fixed 8 for the third. */
const product = (RowID: string, SalePrice: number) => ({
  ...{ RowID, CardID: RowID.split('_')[0]!, CardDesc: RowID, CateDesc: '', SalePrice, GiveAmount: SalePrice / 10 },
  ...{ SaleCommission: SalePrice / 20, OrigSaleCommission: 0.05, SaleCommissionType: 2 },
  ...{ SaleCommission1: (SalePrice * 3) / 100, OrigSaleCommission1: 0.03, SaleCommissionType1: 4 },
  ...{ SaleCommission3: 8, SaleCommissionType3: 1 },
})
/**
 * The part after `_` is the tier number, so these are tiers 1 and 2 of card 71.
 */
const [small, large] = [product('71_1', 500), product('71_2', 1000)]

/**
 * An entry may name several ids, which then share one group and one number.
 */
const entry = (id: CardContentEntry['id'], groupno: string, value: number): CardContentEntry => ({
  ...{ desc: '', id, groupno, number: { value, NumberEnabled: 0 } },
  limit_day: { EndDays: 6, EndDaysType: 3, EndDaysEnabled: 0 },
})
/**
 * One service group with two ids, one single service and one kind of goods. In a form this becomes
 * three service rows, with numbers 3, 3 and 1, and one goods row with number 2.
 */
const content = {
  ...emptyCardContent(),
  service: { groupno_9: entry(['a', 'b'], '9', 3), id_c: entry('c', '', 1) },
  goods: { id_soap: entry('soap', '', 2) },
}

// The second pick replaces the first, so the amount goes from 500 to 1000 and not to 1500.
it('holds one tier at most, and none after a second tap', () => {
  const order = newOrder()
  const picks = [small, large, large].map((tier) => {
    toggleTier(order, tier, seller)
    calcTotals(order)
    return [Object.keys(order.data), order.pay.amount]
  })
  expect(picks).toEqual([
    [['71_1'], 500],
    [['71_2'], 1000],
    [[], 0],
  ])
})

// Number 2 finds `71_2`. Number 3 has no row, and the result is undefined rather than the first
// tier.
it.each([
  [undefined, small],
  ['2', large],
  [3, undefined],
])('a top-up of tier %s starts with the right row', (held, tier) => {
  expect(tierToTopUp([small, large], held)).toBe(tier)
})

/**
 * What a case changes in a sale of the large tier. Settings go in when the order is created, line
 * and employees before it is settled, and pay afterwards.
 */
interface CardCase {
  line?: Partial<OrderLine>
  settings?: Partial<OrderConfirmValue>
  employees?: OrderConfirmValue['employee'][string]
  pay?: Partial<OrderConfirmValue['pay']>
}

// With 200 in arrears, 800 of the 1000 is paid, and 5 per cent of that gives a commission of 40.
// By kind of employee, the first rate gives 3 per cent of 800, which is 24, beside the fixed 8. A
// price of 333.33 gives 16.6665, expected as 16.66 and not rounded up.
it.each<[string, CardCase, object]>([
  [
    'as the catalogue has it',
    {},
    {
      ...{ OrderDate: '2025-05-01 10:05:37', StoreID: 'S1', MemberID: 'M1', DebitCardID: '71', DebitCardIdx: 2 },
      ...{ SalePrice: 1000, GiveAmount: 100, Amount: 1000, XianJin: 1000, QRCode: 0, Arrear: 0, Memo: '' },
      ...{ SaleCommission: 50, SaleCommissionType: 2, EmployeeID: ['an'], EmployeeSaleCommission: [50] },
      ...{ IsCustom: 0, ProjectID: [], Project_CardIdx: [], GoodsID: [], Goods_CardIdx: [], Goods_TimesID: [] },
    },
  ],
  [
    'with arrears, paid in three ways',
    { line: { arrear: '200' }, pay: { xianjin: '500', qrcode: 200, Pay1: '100', Pay2: '' } },
    { SalePrice: 1000, Arrear: 200, Amount: 800, XianJin: 500, QRCode: 200, Pay1: 100, Pay2: 0, SaleCommission: 40 },
  ],
  [
    'with changed amounts and gifts',
    { line: { price: '333.33', giveAmount: '', IsCustom: 1, modifyDebitCard: content } },
    {
      ...{ SalePrice: 333.33, GiveAmount: 0, Amount: 333.33, SaleCommission: 16.66, IsCustom: 1 },
      ...{ ProjectID: ['a', 'b', 'c'], Project_GroupNO: ['9', '9', ''], Project_Number: [3, 3, 1] },
      ...{ Project_CardID: ['71', '71', '71'], Project_CardIdx: [2, 2, 2], Project_IsCustom: [1, 1, 1] },
      ...{ GoodsID: ['soap'], Goods_CardID: ['71'], Goods_CardIdx: [2], Goods_Number: [2] },
    },
  ],
  [
    'by kind of employee, with arrears',
    {
      line: { arrear: 200 },
      settings: { saleCommissionCardType: 2 },
      employees: { bo: { name: 'Bo', employeeType: '3' } },
    },
    { EmployeeID: ['an', 'bo'], EmployeeSaleCommission: [24, 8], EmployeeSaleCommissionType: [4, 1] },
  ],
])('posts a card %s', (_, { line, settings, employees, pay }, expected) => {
  const order = newOrder(settings)
  toggleTier(order, large, seller)
  Object.assign(order.data['71_2']!, line)
  Object.assign(order.employee['71_2']!, employees)
  settle(order)
  // Comes after settle, which would otherwise put the whole amount in one field again.
  Object.assign(order.pay, pay)
  expect(cardSaleForm(order, occasion)).toMatchObject(expected)
})

it('posts packages in the order of picking, even if their ids are numbers', () => {
  const order = newOrder()
  const [a, b, c] = [product('30', 300), product('10', 100), product('20', 200)]
  // The second package is picked, dropped and picked again, so it moves to the end: 30, 20, 10.
  for (const item of [a, b, c, b, b]) togglePackage(order, item, seller)
  // 300 less 30 less 70 in arrears leaves 200, with a commission of 10.
  Object.assign(order.data.times_30!, { extracharge: '-30', arrear: 70, memo: 'Regular' })
  Object.assign(order.data.times_20!, { IsCustom: 1, modifyTimes: content })
  // Two employees now share this line, so its commission of 10 is posted as 5 and 5, in two rows
  // with the same order index.
  order.employee.times_20!.bo = { name: 'Bo' }
  settle(order)

  const form = packageSaleForm(order, occasion)
  expect(form).toMatchObject({
    ...{ Amount: 500, TimesID: ['30', '20', '10'], TimesOrderIdx: [1, 2, 3], TimesQty: [1, 1, 1] },
    ...{ TimesTotal: [200, 200, 100], TimesArrear: [70, 0, 0], TimesExtracharge: [-30, 0, 0] },
    ...{ TimesMemo: ['Regular', '', ''], TimesSaleCommission: [10, 10, 5], IsCustom: [0, 1, 0] },
    ...{ TimesEmployeeID: ['an', 'an', 'bo', 'an'], TimesEmployeeTimesID: ['30', '20', '20', '10'] },
    ...{ TimesEmployeeOrderIdx: [1, 2, 2, 3], TimesEmployeeSaleCommission: [10, 5, 5, 5] },
    ...{ ProjectID: ['a', 'b', 'c'], Project_CardID: ['20', '20', '20'], Goods_CardID: ['20'] },
  })
  // A package has no tier number, so the column must be absent, not just empty.
  expect(form).not.toHaveProperty('Project_CardIdx')
})
