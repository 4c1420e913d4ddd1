import { expect, it } from 'vitest'
import { createOrderValue, type LineCommission, type LinePay, type OrderLine } from '../order/orderValue'
import { calcOlderCommission } from './olderCommission'

const KEY = 'service_7_3'

it.each<[string, Partial<OrderLine> & Pick<OrderLine, 'type'>, LineCommission, Partial<LinePay>, object]>([
  [
    'a service paid by a card that lowers the work commission',
    { type: 'service' },
    { workCommissionType: 2, origWorkCommission: 0.3, assignWorkCommissionType: 1, origAssignWorkCommission: 6 },
    { consume: 100, consumeBalance: { cash: 0, consume: 100, consumeList: [draw('9', 0), draw('3', 0.5)] } },
    { workCommission: '5', assignWorkCommission: '2' },
  ],
  [
    'goods, shared without cutting',
    { type: 'goods', qty: 2 },
    { saleCommissionType: 1, origSaleCommission: 0.05 },
    { cash: 80 },
    { saleCommission: '3.33333333333333333333' },
  ],
  [
    'a package that a card pays for in part',
    { type: 'debitcard_consume_times' },
    { saleCommissionType: 4, origSaleCommission: 5 },
    { cash: 60, consume: 40 },
    { saleCommission: '1' },
  ],
])('%s', (_, line, rates, pay, share) => {
  const value = createOrderValue({ OrderDate: new Date() })
  value.data[KEY] = { desc: '', qty: 1, price: 0, memo: '', ...line }
  value.commission[KEY] = rates
  value.data_pay[KEY] = { cash: 0, consume: 0, ...pay }
  value.employee[KEY] = { 1: { name: 'An' }, 2: { name: 'Bo' }, 3: { name: 'Cy' } }
  calcOlderCommission(value)
  const { name: _name, ...shares } = value.employee[KEY][3]!
  expect(JSON.parse(JSON.stringify(shares))).toMatchObject(share)
})

function draw(contentID: string, workCommissionDiscount: number) {
  return { cardIdx: 1, contentID, consumePrice: 0, consumeDiscount: 0, discount: 1, workCommissionDiscount }
}
