import { expect, it } from 'vitest'
import { createOrderValue, type OrderLine } from '../order/orderValue'
import { takeMemberPrices, type SaleItem } from './saleItems'

const line = (given: Partial<OrderLine>): OrderLine => ({
  ...{ type: 'service', desc: '', qty: 1, memo: '', price: 100, price_copy: 100 },
  ...given,
})

it.each([
  { case: 'a better price', isGrade: true, GradePrice: 70, price: 70 },
  { case: 'no price of the kind', isGrade: true, GradePrice: 0, price: 100 },
  { case: 'a price that nobody asked for', isGrade: false, GradePrice: 70, price: 100 },
])('gives the next member $case', ({ isGrade, GradePrice, price }) => {
  const order = createOrderValue({ OrderDate: new Date() })
  order.data = {
    service_12_1: line({ gradePrice: 80, isGrade, price: isGrade ? 80 : 100 }),
    goods_3: line({ type: 'goods', gradePrice: 80, isGrade: true, price: 80 }),
  }
  takeMemberPrices(order, [{ RowID: 'service_12', GradePrice } as SaleItem])
  expect(order.data.service_12_1).toMatchObject({ gradePrice: GradePrice, price })
  // No longer in the catalogue.
  expect(order.data.goods_3).toMatchObject({ gradePrice: undefined, price: 100 })
})

it.each([
  { case: 'trial price', agreed: { isFirst: true, firstPrice: 50, price: 50 } },
  { case: 'typed price', agreed: { price: 75 } },
  { case: 'voucher price', agreed: { DMCode: '300400500600', price: 80 } },
])('keeps a $case while the member switch is on', ({ agreed }) => {
  const order = createOrderValue({ OrderDate: new Date() })
  order.data = { service_12_1: line({ gradePrice: 80, isGrade: true, ...agreed }) }
  for (const GradePrice of [80, 70, 0]) {
    takeMemberPrices(order, [{ RowID: 'service_12', GradePrice } as SaleItem])
    expect(order.data.service_12_1).toMatchObject(agreed)
  }
})
