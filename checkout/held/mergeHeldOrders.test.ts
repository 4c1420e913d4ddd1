import { expect, it } from 'vitest'
import { addLine, applyVoucher, countService, removeLine, switchPrice } from '../order/orderLines'
import { createOrderValue, type OrderConfirmValue } from '../order/orderValue'
import { restoreCredits, restoreLines, snapshotOf } from './heldOrder'
import { mergeHeldOrders } from './mergeHeldOrders'

const an = { userID: 'an', userName: 'An' }
const bo = { userID: 'bo', userName: 'Bo' }

const addCut = (order: OrderConfirmValue, memo = '', seller = an) =>
  addLine(order, countService(order, 'service_1'), { type: 'service', desc: 'Cut', memo }, { item: {}, seller })
const addMug = (order: OrderConfirmValue) =>
  addLine(order, 'goods_7', { type: 'goods', desc: 'Mug', price: 50, gradePrice: 45 }, { item: {}, seller: an })
const addSoap = (order: OrderConfirmValue) =>
  addLine(order, 'goods_8', { type: 'goods', desc: 'Soap', price: 9 }, { item: {}, seller: an })
const storedOf = (order: OrderConfirmValue) => JSON.parse(JSON.stringify(snapshotOf(order)))

/** A parked order of one cut and one mug, which two phones have changed. */
function merge(here: (order: OrderConfirmValue) => void, there: (order: OrderConfirmValue) => void) {
  const order = createOrderValue()
  addCut(order, 'first')
  addMug(order)
  const opened = storedOf(order)
  const [edited, stored] = [here, there].map((change) => {
    const resumed = createOrderValue()
    restoreLines(resumed, storedOf(order))
    restoreCredits(resumed, storedOf(order))
    change(resumed)
    return storedOf(resumed)
  })
  const parked = JSON.stringify(stored)
  const { data, employee, data_service_qty } = mergeHeldOrders({ opened, edited, stored })
  expect(JSON.stringify(stored), 'what the next merge starts from').toBe(parked)
  return {
    mug: data.goods_7,
    lines: Object.entries(data).map(([key, { memo, qty }]) => [key, qty, memo, Object.keys(employee[key]!).join()]),
    counted: data_service_qty.service_1,
  }
}

const cut = ['service_1_1', 1, 'first', 'an']
const mug = ['goods_7', 1, '', 'an']
const nothing = () => {}

it.each([
  {
    name: 'both have added a cut',
    here: (order: OrderConfirmValue) => addCut(order, 'mine'),
    there: (order: OrderConfirmValue) => addCut(order, 'theirs', bo),
    lines: [cut, mug, ['service_1_3', 1, 'mine', 'an'], ['service_1_2', 1, 'theirs', 'bo']],
    counted: 3,
  },
  {
    name: 'both have added mugs',
    here: (order: OrderConfirmValue) => (order.data.goods_7!.qty = '3'),
    there: (order: OrderConfirmValue) => (order.data.goods_7!.qty = 2),
    lines: [cut, ['goods_7', 4, '', 'an']],
  },
  {
    name: 'both have put in a soap',
    here: addSoap,
    there: addSoap,
    lines: [cut, mug, ['goods_8', 2, '', 'an']],
  },
  {
    name: 'both have typed a note',
    here: (order: OrderConfirmValue) => (order.data.goods_7!.memo = 'mine'),
    there: (order: OrderConfirmValue) => (order.data.goods_7!.memo = 'theirs'),
    lines: [cut, ['goods_7', 1, 'theirs', 'an']],
  },
  {
    name: 'the colleague has taken the mug out',
    here: nothing,
    there: (order: OrderConfirmValue) => removeLine(order, 'goods_7'),
    lines: [cut],
  },
  {
    name: 'the user has taken the mug out, and the colleague has credited the cut to somebody else',
    here: (order: OrderConfirmValue) => removeLine(order, 'goods_7'),
    there: (order: OrderConfirmValue) => (order.employee.service_1_1 = { bo: { name: 'Bo' } }),
    lines: [['service_1_1', 1, 'first', 'bo']],
  },
  {
    name: 'each has credited the cut to somebody else, who would earn all of it twice',
    here: (order: OrderConfirmValue) => (order.employee.service_1_1 = { cy: { name: 'Cy' } }),
    there: (order: OrderConfirmValue) => (order.employee.service_1_1 = { bo: { name: 'Bo' } }),
    lines: [['service_1_1', 1, 'first', 'cy'], mug],
  },
])('keeps what two phones have changed of a parked order: $name', ({ here, there, lines, counted = 1 }) => {
  expect(merge(here, there)).toMatchObject({ lines, counted })
})

it.each([
  {
    name: 'a voucher here, the member price there',
    here: (order: OrderConfirmValue) => applyVoucher(order, 'goods_7', 'V1', 30),
    result: { price: 45, isGrade: true, DMCode: undefined },
  },
  {
    name: 'all of it owed here, the member price there',
    here: (order: OrderConfirmValue) => (order.data.goods_7!.arrear = 50),
    result: { price: 45, isGrade: true, arrear: 45 },
  },
])('keeps a price that one phone could have made: $name', ({ here, result }) => {
  const { mug } = merge(here, (order) => switchPrice(order.data.goods_7!, 'isGrade', true))
  expect(mug).toMatchObject(result)
})
