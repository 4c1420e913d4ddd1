/*
 * Checks the post for using up a member's packages, from adding the lines to the finished form.
 * pickAll builds an order with three lines, each test changes it, and formOf calculates it and
 * returns the form as JSON would carry it. One test covers numbering and sales, the table covers
 * who is credited and with how much.
 */
import { expect, it } from 'vitest'
import { calcCommission } from '@/checkout/commission/commission'
import { giftEntries } from '@/checkout/gifts/giftEntries'
import { createOrderValue, type LineEmployees, type OrderConfirmValue } from '@/checkout/order/orderValue'
import { calcTotals } from '@/checkout/order/totals'
import { addUse, packageUseForm } from './packageUse'

const seller = { userID: 'an', userName: 'An' }
const terms = { PaperNO: 'P1', GroupNO: '', Number: 3, NumberEnabled: 0, EndDays: 1, EndDaysType: 4, EndDaysEnabled: 0 }

/** A use is worth 50, and 80 later on. Of that, an employee earns 40 per cent, or 60 if the customer asked for them. */
const rates = {
  ...{ LEWorkCommission: 50, LEWorkCommissionType: 2, GEWorkCommission: 80, GEWorkCommissionType: 4 },
  ...{ WorkCommission: 40, AssignWorkCommission: 60 },
  ...{ WorkCommission1: 30, WorkCommissionType1: 2, WorkCommission2: 7, WorkCommissionType2: 1 },
  ...{ AssignWorkCommission2: 9, AssignWorkCommissionType2: 3 },
}
/**
 * Cut and wash share PaperNO and GroupNO, so they become one entry with two alternatives, added
 * under the key P1_G. Its limit is the 3 of cut, so wash's own 99 must not show up on the line.
 * The soaps have no group and stay two entries.
 */
const { service, goods } = giftEntries(
  [
    { ...terms, ...rates, GroupNO: 'G', ContentID: 'cut', ProjectDesc: 'Cut' },
    { ...terms, GroupNO: 'G', ContentID: 'wash', ProjectDesc: 'Wash', Number: 99 },
  ],
  [
    { ...terms, ContentID: 'soap', GoodsDesc: 'Soap' },
    { ...terms, PaperNO: 'P2', ContentID: 'soap', GoodsDesc: 'Soap' },
  ],
)

/** Soap of one sale, the second alternative of the group, and soap of another sale. */
function pickAll(settings?: Partial<OrderConfirmValue>) {
  const order = createOrderValue({ OrderDate: new Date(2025, 4, 1, 10, 5), ...settings })
  addUse(order, { kind: 'goods', entry: goods[0]!, item: goods[0]!, seller })
  addUse(order, { kind: 'service', entry: service[0]!, item: service[0]!.children[1]!, seller })
  addUse(order, { kind: 'goods', entry: goods[1]!, item: goods[1]!, seller })
  return order
}

function formOf(order: OrderConfirmValue, PaperNO?: string) {
  // packageUseForm does neither calculation itself, so both must run first.
  calcTotals(order)
  calcCommission(order)
  const now = new Date(2025, 4, 1, 11, 0, 37)
  // The round trip through JSON drops undefined fields, so a call without PaperNO leaves no
  // CardPaperNO in the result.
  return JSON.parse(
    JSON.stringify(packageUseForm(order, { MemberID: 'M1', CardID: 'C1', PaperNO, StoreID: 'S1', now })),
  )
}

it('numbers goods and services together, and names the sale of each line', () => {
  const order = pickAll()
  expect(order.data.P1_G).toMatchObject({ desc: 'Wash', Number: 3, NumberEnabled: 0, pet: [] })
  Object.assign(order.data.P1_G!, { qty: '2', pet: ['rex', 'tom'] })
  // The seller is credited on this line too, so Bo is its second employee and index 3 appears
  // twice in the employee rows.
  order.employee.P2_soap!.bo = { name: 'Bo' }
  order.pay.Pay1 = 0

  const form = formOf(order)
  expect(form).toMatchObject({
    ...{ OrderDate: '2025-05-01 10:05:37', Amount: 0, XianJin: 0, QRCode: 0, Consume: 0, SignaturePicUrl: '' },
    ...{ TimesGoodsID: ['soap', 'soap'], TimesGoodsPaperNO: ['P1', 'P2'], TimesGoodsOrderIdx: [1, 3] },
    ...{ TimesGoodsEmployeeID: ['an', 'an', 'bo'], TimesGoodsEmployeeOrderIdx: [1, 3, 3] },
    ...{ TimesGoodsEmployeeCardPaperNO: ['P1', 'P2', 'P2'], TimesGoodsGroupNO: ['', ''] },
    ...{ TimesServiceID: ['wash'], TimesServiceGroupNO: ['G'], TimesServiceQty: [2], TimesServiceOrderIdx: [2] },
    ...{ TimesServicePetNO: ['rex', 'tom'], TimesServicePetOrderIdx: [2, 2] },
    ...{ ConsumeContentID: [], ConsumeOrderIdx: [], ConsumeAmount: [] },
  })
  // Pay1 was set to 0 above, so its absence shows that the form leaves the field out even when it
  // has a value.
  expect(['CardPaperNO', 'Pay1'].filter((field) => field in form)).toEqual([])
  expect(formOf(order, 'P1').CardPaperNO).toBe('P1')
})

const name = ''

// Alone, the seller gets 50 × 40% = 20, and 80 × 40% = 32 in the GE field. With two employees, the
// seller gets half of 20 and bo, who was asked for, half of 50 × 60% = 30; the GE amount stays at
// 40 per cent for both, 16 each. In the last case station 1 pays 50 × 30% = 15, and at station 2
// bo takes type 1 and cy, who was asked for, type 3.
it.each<[string, mode: number, LineEmployees, Record<string, unknown[]>]>([
  [
    'the seller by default',
    1,
    {},
    { ID: ['an'], WorkCommission: [20], WorkCommissionType: [2], WorkStationType: [0], GEWorkCommission: [32] },
  ],
  [
    'an employee who was asked for at the higher rate',
    1,
    { bo: { name, isAssign: true } },
    { ID: ['an', 'bo'], WorkCommission: [10, 15], WorkCommissionType: [2, 2], GEWorkCommission: [16, 16] },
  ],
  ['nobody by default where work is shared by station', 2, {}, { ID: [], WorkCommission: [] }],
  [
    'each station at its own rate and type',
    2,
    {
      an_WorkStation1: { name, employeeType: 1 },
      bo_WorkStation2: { name, employeeType: 2 },
      cy_WorkStation2: { name, employeeType: 2, isAssign: true },
    },
    {
      ID: ['an', 'bo', 'cy'],
      WorkCommission: [15, 3.5, 4.5],
      WorkCommissionType: [2, 1, 3],
      WorkStationType: [1, 2, 2],
    },
  ],
])('credits %s', (_, workCommissionType, employees, expected) => {
  const order = pickAll({ workCommissionType })
  // Object.assign adds to the employees and does not replace them, which is why the second case
  // expects an as well as bo.
  Object.assign(order.employee.P1_G!, employees)
  const form = formOf(order)
  for (const [field, values] of Object.entries(expected)) {
    expect(form[`TimesServiceEmployee${field}`], field).toEqual(values)
  }
})
