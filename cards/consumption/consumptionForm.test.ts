/*
 * Builds orders as the checkout does and compares the flat forms that `cardForm` and `tiersForm`
 * make of them. `orderOf` adds the lines, then `calcTotals` or `spreadOverCards` works out the
 * payment, and `calcCommission` the commission where a test needs it. A form holds parallel lists
 * for each kind of line, in which entries at the same position belong together.
 */
import { expect, it } from 'vitest'
import { calcCommission } from '@/checkout/commission/commission'
import { addLine } from '@/checkout/order/orderLines'
import { createOrderValue, type OrderConfirmValue, type OrderLine } from '@/checkout/order/orderValue'
import { calcTotals } from '@/checkout/order/totals'
import type { TierItem } from './cardCatalogue'
import { spreadOverCards } from './cardSpread'
import { cardForm, tiersForm } from './consumptionForm'

const card = { CardID: 'C1', CardIdx: 2, MemberID: 'M1', StoreID: 'S1' }
/**
 * Months count from 0, so this is 1 May. The order's own time is 14:30, and the expected 14:30:07
 * shows that only the seconds come from here.
 */
const now = new Date(2025, 4, 1, 16, 0, 7)
const work = { OrigWorkCommission: 0.1, WorkCommissionType: 2, AssignWorkCommissionType: 4 }

type Picked = [key: string, line: Partial<OrderLine> & Pick<OrderLine, 'type'>, rates?: object]

/**
 * Makes an order with the given lines, all sold by the same employee and paid by card. `settings`
 * can override the order's date, too.
 */
function orderOf(picked: Picked[], settings: Partial<OrderConfirmValue> = {}) {
  const order = createOrderValue({ OrderDate: new Date(2025, 4, 1, 14, 30), ...settings })
  const seller = { userID: 'an', userName: 'An' }
  for (const [key, line, item = {}] of picked) {
    addLine(order, key, { desc: '', ...line }, { item, seller, isPaidByCard: true })
  }
  return order
}

/**
 * The form posts this gift's `contentID` of 14 as `GiveServiceID`, but its group `G1` as
 * `ConsumeContentID`.
 */
const giftService: Picked = [
  'P7_G1',
  { type: 'give_service', contentID: 14, groupno: 'G1', paperno: 'P7', pet: ['Rex'] },
  { OrigWorkCommission: 6, WorkCommissionType: 1 },
]

it('posts every kind of line of one card, numbered through the whole order', () => {
  // The five lines get the numbers 1 to 5 across all kinds, and the `OrderIdx` lists refer to
  // them. Both pets of the service therefore carry a 1.
  const order = orderOf([
    ['service_12_1', { type: 'service', price: 80, pet: ['Rex', 'Tom'] }, work],
    ['P7_5', { type: 'give_goods', contentID: 5, groupno: '', paperno: 'P7' }],
    [
      'goods_3',
      { type: 'goods', price: 10, qty: '2', extracharge: '-5', memo: 'Dented' },
      { SaleCommissionType: 1, OrigDebitCardSaleCommission: 0.2, DebitCardSaleCommissionType: 4 },
    ],
    ['times_9', { type: 'debitcard_consume_times', price: 55 }, { SaleCommission: 10, SaleCommissionType: 2 }],
    giftService,
  ])
  order.employee.times_9!.bo = { name: 'Bo' }
  // The balance of 100 pays 80 for the service and 2 × 10 − 5 = 15 for the product. The last 5 go
  // towards the 55 of `times_9`, which leaves 50 in cash.
  calcTotals(order, { Amount: 100 })
  calcCommission(order)
  // The two payments make up the 50 that are due. The cash is a string here, and the form must
  // hold a number.
  Object.assign(order.pay, { xianjin: '30', Pay3: 20 })

  // Lists have to match in full, so the missing 2 in `ConsumeOrderIdx` proves that the
  // complimentary product, which has no group, is left out.
  expect(cardForm(order, card, now)).toMatchObject({
    ...card,
    ...{ Sex: '男', MakeOrder_PaperNO: '', OrderDate: '2025-05-01 14:30:07', SignaturePicUrl: '' },
    ...{ Amount: 50, XianJin: 30, QRCode: 0, Pay3: 20, Consume: 100 },
    ...{ ServiceID: ['12'], ServiceOrderIdx: [1], ServiceTotal: [80], ServiceConsume: [80], ServiceCash: [0] },
    ...{ ServicePetNO: ['Rex', 'Tom'], ServicePetOrderIdx: [1, 1] },
    ...{ ServiceEmployeeCardPaperNO: ['C1'], ServiceEmployeeWorkCommission: [8] },
    ...{ ServiceEmployeeAssignWorkCommissionType: [4], ServiceEmployeeWorkStationType: [0] },
    ...{ GiveGoodsID: [5], GiveGoodsPaperNO: ['P7'], GiveGoodsOrderIdx: [2], GiveGoodsEmployeeID: ['an'] },
    ...{ GoodsID: ['3'], GoodsQty: [2], GoodsExtracharge: [-5], GoodsTotal: [15], GoodsConsume: [15] },
    ...{ GoodsEmployeeSaleCommission: [3], GoodsEmployeeSaleCommissionType: [4] },
    ...{ TimesID: ['9'], TimesOrderIdx: [4], TimesTotal: [55], TimesConsume: [5], TimesCash: [50] },
    ...{ TimeSaleCommission: [5], TimesEmployeeID: ['an', 'bo'], TimeEmployeeSaleCommission: [5, 5] },
    ...{ GiveServiceID: [14], GiveServiceGroupNO: ['G1'], GiveServiceOrderIdx: [5], GiveServicePetNO: ['Rex'] },
    ...{ GiveServiceEmployeeWorkCommission: [6], GiveServiceAssignWorkCommission: [] },
    ...{ ConsumeContentID: ['12', '3', '9', 'G1'], ConsumeOrderIdx: [1, 3, 4, 5], ConsumeAmount: [80, 15, 5, 0] },
  })
})

it('posts employees by station, with the assigned type only for those who were asked for', () => {
  const rates = {
    ...{ OrigWorkCommission1: 0.1, WorkCommissionType1: 2, AssignWorkCommissionType1: 4 },
    ...{ WorkCommissionType3: 1, OrigAssignWorkCommission3: 0.07, AssignWorkCommissionType3: 3 },
  }
  const order = orderOf([['service_12_1', { type: 'service', price: 80 }, rates]], { workCommissionType: 2 })
  // Replaces the line's whole record, so that these two are its only employees. Only Bo was asked
  // for, so An is posted without the 4 of `AssignWorkCommissionType1`.
  order.employee.service_12_1 = {
    an_WorkStation1: { name: 'An', employeeType: 1 },
    bo_WorkStation3: { name: 'Bo', employeeType: 3, isAssign: true },
  }
  calcTotals(order, { Amount: 100 })
  calcCommission(order)
  expect(cardForm(order, card, now)).toMatchObject({
    ServiceEmployeeID: ['an', 'bo'],
    ServiceEmployeeWorkStationType: [1, 3],
    ServiceEmployeeWorkCommission: [8, 0],
    ServiceEmployeeAssignWorkCommission: [0, 7],
    ServiceEmployeeAssignWorkCommissionType: [2, 3],
    GoodsID: [],
    TimesEmployeeID: [],
  })
})

it('posts what each of several cards pays, lowest tier first, without the fields of the single card', () => {
  const order = orderOf([['service_3_77', { type: 'service', price: 100 }, work], giftService])
  // The cards pay in the order 3, 1, 2. At 80 %, the 30 on card 3 cover 37.5 of the 100, card 1
  // pays 62.5 × 0.8 = 50 for the rest, and card 2 is never reached. The form then lists card 1
  // before card 3.
  const $1 = [3, 1, 2].map((CardIdx) => ({ CardIdx, Amount: CardIdx === 3 ? 30 : 100, WorkCommissionDiscount: 1 }))
  const $3 = $1.map(({ CardIdx }) => ({ RowID: `service_${CardIdx}_77`, CardIdx, Discount: 80, DiscountType: 1 }))
  spreadOverCards(order, { OrderExtrachargeMemo: 0, $1, $3: $3 as TierItem[], $4: [], $5: [], $6: [], $7: [] })
  // Gives the order a value for `Pay1`, so that its absence from the form means something.
  order.pay.Pay1 = 0

  const form = tiersForm(order, card)
  expect(form).toMatchObject({
    ...{ ...card, Amount: 0, XianJin: 0, QRCode: 0, Consume: 80 },
    ...{ DebitCardConsume_CardIdx: [1, 3], DebitCardConsume_Amount: [50, 30] },
    ...{ ServiceID: ['77'], ServiceEmployeeServiceID: ['77'], ConsumeContentID: ['77', 'G1'], GiveServiceID: [14] },
  })
  // `toMatchObject` ignores additional fields, so those that must be absent are checked by name.
  for (const name of ['Sex', 'OrderDate', 'Pay1', 'GoodsSaleCommission', 'GiveServicePetNO']) {
    expect(form).not.toHaveProperty(name)
  }
})
