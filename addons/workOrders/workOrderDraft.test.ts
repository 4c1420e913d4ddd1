import { expect, it } from 'vitest'
import { removeEntries } from '@/checkout/content/contentMap'
import {
  addLine,
  assignUnhandled,
  blankWorkOrder,
  firstUnhandledLine,
  mergeWorkOrders,
  savedFields,
  totalOf,
  workOrderOf,
} from './workOrderDraft'

const loaded = () =>
  workOrderOf({
    ...blankWorkOrder(),
    CarEnergy: '3',
    CarPics: 'not a list',
    $1: [
      { Type: '2', RelContentID: 7, RelContentDesc: 'Wash', Price: 30, Qty: 2, Total: 999 },
      { Type: 1, RelContentID: 7, RelContentDesc: 'Wiper', Price: 12.5, Qty: 1, Total: 12.5 },
      { Type: 3, RelContentID: 8, RelContentDesc: 'Unknown', Price: 5, Qty: 1, Total: 5 },
    ],
    $2: [
      { Type: 2, RelContentID: '7', EmployeeID: 'E1_WorkStation2', UserName: 'Ann' },
      { Type: 1, RelContentID: 7, EmployeeID: 'E2', UserName: 'Bo' },
    ],
  })

it('saves what was loaded, and keeps a service and a part with the same id apart', () => {
  expect(totalOf(loaded())).toBe(72.5)
  expect(savedFields(loaded())).toMatchObject({
    CarEnergy: 3,
    CarPics: '%5B%5D',
    ProjectID: [7],
    Project_Price: [30],
    Project_Qty: [2],
    Project_Desc: ['Wash'],
    Project_EmployeeID: ['E1_WorkStation2'],
    Project_EmployeeProjectID: [7],
    Project_EmployeeCommission: ['60'],
    GoodsID: [7],
    Goods_EmployeeID: ['E2'],
    Goods_EmployeeGoodsID: [7],
  })
})

it.each([
  { price: 50, qty: 2, handlers: ['a', 'b', 'c'], total: 100, share: '33.33333333333333333333' },
  { price: 200, qty: 1, handlers: ['a', 'b', 'c'], total: 200, share: '66.66666666666666666667' },
  { price: 9.99, qty: 0.33, handlers: ['a'], total: 3.29, share: '3.29' },
  { price: 1.15, qty: 3, handlers: ['a', 'b'], total: 3.45, share: '1.725' },
  { price: '', qty: 1, handlers: ['a'], total: 0, share: '0' },
])('$price × $qty comes to $total, with shares of $share', ({ price, qty, handlers, total, share }) => {
  const order = blankWorkOrder()
  addLine(order, 'goods', { id: 'G1', desc: 'Oil', price, qty })
  order.employee.goods_G1 = Object.fromEntries(handlers.map((name) => [name, { name, employeeType: '1' }]))
  expect(totalOf(order)).toBe(total)
  expect(savedFields(order)).toMatchObject({ Goods_EmployeeCommission: handlers.map(() => share) })
})

it('lists an item once, brings its handlers back with it, and gives the user only the lines without any', () => {
  const order = loaded()
  removeEntries(order, 'service', ['id_7'])
  for (const id of [9, 7, 9]) addLine(order, 'service', { id, desc: `Item ${id}`, price: 1 })
  expect(order.service_id).toEqual(['service_9', 'service_7'])
  expect(firstUnhandledLine(order)?.desc).toBe('Item 9')

  assignUnhandled(order, 'service', { id: 'E9', name: 'Me' })
  expect(firstUnhandledLine(order)).toBeUndefined()
  expect(savedFields(order)).toMatchObject({ ProjectID: [9, 7], Project_EmployeeID: ['E9', 'E1_WorkStation2'] })
})

it('opens an order that has no handlers and no energy type', () => {
  const $1 = [{ Type: 2, RelContentID: 7, RelContentDesc: 'Wash', Price: '30', Qty: '2', Total: 60 }]
  const order = workOrderOf({ ...blankWorkOrder(), CarEnergy: '', CarPics: '', $1, $2: null })
  expect([totalOf(order), order.CarEnergy, firstUnhandledLine(order)?.desc]).toEqual([60, 1, 'Wash'])
})

it('adds what a colleague has stored meanwhile, and keeps what was changed here', () => {
  const [edited, stored] = [loaded(), loaded()]
  edited.service.id_7!.qty = 3
  edited.Memo = 'Mine'
  removeEntries(edited, 'goods', ['id_7'])
  stored.service.id_7!.price = 35
  stored.goods.id_7!.desc = 'Wipers'
  stored.KM = 5200
  stored.Memo = 'Theirs'
  addLine(stored, 'service', { id: 9, desc: 'Polish', price: 80 })
  stored.employee.service_9 = { E3: { name: 'Cy', employeeType: '1' } }

  const order = mergeWorkOrders({ opened: loaded(), edited, stored })
  expect(savedFields(order)).toMatchObject({
    KM: 5200,
    Memo: 'Mine',
    ProjectID: [7, 9],
    Project_Price: [35, 80],
    Project_Qty: [3, 1],
    Project_EmployeeID: ['E1_WorkStation2', 'E3'],
    GoodsID: [],
  })
  expect(order.service_id).toEqual(['service_7', 'service_9'])
})
