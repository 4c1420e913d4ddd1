/*
 * Builds a package order the way a page would, with one line of goods and one service, and checks
 * the form made of it. Lines, staff, totals, commission and payment are set in that order, since
 * the later steps work on what the earlier ones put into the order.
 */
import { expect, it } from 'vitest'
import { calcCommission } from '@/checkout/commission/commission'
import { addLine } from '@/checkout/order/orderLines'
import { createOrderValue } from '@/checkout/order/orderValue'
import { payInOne } from '@/checkout/payment/paySplit'
import { calcTotals } from '@/checkout/order/totals'
import { quickPackageForm } from './quickPackage'

it('sends goods and services by themselves, numbered over both', () => {
  const order = createOrderValue({ OrderDate: new Date(2025, 4, 1, 14, 30) })
  const source = { item: { SaleCommissionType: 4, OrigSaleCommission: 0.1 }, seller: { userID: 9, userName: 'An' } }
  // Two at 40 less 5 make the 75 expected as `GoodsTotal`; with the service of 100 the order comes
  // to 175.
  addLine(order, 'goods_3', { type: 'package_goods', desc: 'Shampoo', price: 40, qty: 2, extracharge: -5 }, source)
  addLine(order, 'service_7', { type: 'package_service', desc: 'Cut', price: '100', memo: 'short' }, source)
  // The seller, 9, is already credited on both lines, so each line now has two employees.
  for (const employees of Object.values(order.employee)) employees[12] = { name: 'Bo' }
  calcTotals(order)
  calcCommission(order)
  payInOne(order.pay, 'xianjin')
  const form = quickPackageForm(order, { MemberID: 'M', StoreID: 1, now: new Date(2025, 4, 2, 9, 0, 7) })
  expect(form).toMatchObject({
    ...{ CreateDate: '2025-05-01 14:30:07', Amount: 175, XianJin: 175, QRCode: 0, MemberID: 'M' },
    ...{ GoodsID: ['3'], GoodsQty: [2], GoodsTotal: [75], GoodsOrderIdx: [1] },
    ...{ GoodsEmployeeID: ['9', '12'], GoodsEmployeeOrderIdx: [1, 1], GoodsEmployeeGoodsID: ['3', '3'] },
    ...{ ServiceID: ['7'], ServicePrice: [100], ServiceTotal: [100], ServiceMemo: ['short'], ServiceOrderIdx: [2] },
    ...{ ServiceEmployeeID: ['9', '12'], ServiceEmployeeOrderIdx: [2, 2] },
  })
  // The goods' commission is shared; on services, everybody's row tells the whole of it.
  const [goods, service] = [form.GoodsSaleCommission[0]!, form.ServiceSaleCommission[0]!]
  // Without this check, a commission of 0 would let the goods comparison below pass without
  // showing that anything is shared.
  expect(goods).toBeGreaterThan(0)
  expect(form.GoodsEmployeeSaleCommission).toEqual([goods / 2, goods / 2])
  expect(form.ServiceEmployeeSaleCommission).toEqual([service, service])
})
