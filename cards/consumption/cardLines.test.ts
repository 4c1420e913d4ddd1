/*
 * Resumes orders of a single line against a single offered service and compares the fields that
 * each case names. The line starts at a price of 100 and the card now asks 88, so the result tells
 * whether a price was replaced or kept. A second table covers the pets that are served by default.
 */
import { expect, it } from 'vitest'
import { createOrderValue, type OrderLine } from '@/checkout/order/orderValue'
import type { CardItem } from './cardCatalogue'
import { defaultPets, takeCardPrices } from './cardLines'

const offered = { RowID: 'service_12', Price: 88, OrigPrice: 110, Discount: 80, DiscountType: 1 } as CardItem

it.each<[string, string, Partial<OrderLine>, Partial<OrderLine>]>([
  ['an unchanged price', 'service_12_1', {}, { price: 88, price_copy: 88, origPrice: 110, discount: 80 }],
  ['a discount above the new price', 'service_12_1', { extracharge: -100 }, { price: 88, extracharge: -88 }],
  ['a trial price', 'service_12_1', { price: 10, isFirst: true }, { price: 10, price_copy: 88 }],
  [
    'a trial price and a former list price, which must not be charged once the trial is turned off',
    'service_12_1',
    { price: 10, isFirst: true, origPrice: 150 },
    { price: 10, origPrice: 110, discount: 80, discountType: 1 },
  ],
  ['a member price', 'service_12_1', { price: 95, isGrade: true }, { price: 95, price_copy: 88 }],
  ['a typed price', 'service_12_2', { price: 70, origPrice: 70 }, { price: 70, origPrice: 70, price_copy: 88 }],
  ['a voucher at the usual price', 'service_12_1', { DMCode: '300400500600' }, { price: 100, price_copy: 88 }],
  ['a service that is no longer offered', 'service_13_1', {}, { price: 100, price_copy: 100 }],
  ['a product of the single sale', 'goods_12', { type: 'goods', origPrice: 130 }, { price: 100, origPrice: 100 }],
  ['a product at the card’s price', 'goods_12', { type: 'goods', origPrice: 125, discountType: 1 }, { origPrice: 125 }],
])('resumes a line with %s', (_, key, held, resumed) => {
  // `held` comes last to override the defaults. A typed 70 differs from the `price_copy` of 100
  // and therefore stays, while an untouched 100 becomes 88.
  const line: OrderLine = { type: 'service', desc: '', qty: 1, memo: '', price: 100, price_copy: 100, ...held }
  // `takeCardPrices` returns nothing and changes the line in place, so the order has to hold this
  // very object.
  takeCardPrices(createOrderValue({ OrderDate: new Date(), data: { [key]: line } }), [offered])
  expect(line).toMatchObject(resumed)
})

it.each([
  [[], []],
  [['P1'], ['P1']],
  [['P1', 'P2'], []],
])('of the pets %j serves %j by default', (owned, served) => {
  // With two pets nothing tells which one is served, so none is chosen.
  const MemberPet = owned.map((PetNO) => ({ PetNO, PetName: '' }))
  expect(defaultPets(createOrderValue({ OrderDate: new Date(), MemberPet }))).toEqual(served)
})
