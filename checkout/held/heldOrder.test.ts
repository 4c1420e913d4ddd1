import { expect, it } from 'vitest'
import { readEscapedJson } from '@/core/values/percentEscape'
import { calcCommission } from '../commission/commission'
import { createOrderValue, type OrderConfirmValue } from '../order/orderValue'
import { calcTotals } from '../order/totals'
import { heldOrderRecord, restoreCredits, restoreLines, snapshotOf, type HeldOrderSnapshot } from './heldOrder'

it('puts an order aside and brings it back: the lines first, the credits after the page’s own', () => {
  const value = createOrderValue({ OrderDate: new Date(2025, 2, 3, 9, 5, 41), Sex: '女' })
  value.data.a = { type: 'service', desc: '洗剪吹,A', qty: 1, price: 100, memo: '' }
  value.employee.a = { an: { name: 'An', workCommission: 12 } }
  value.userinfo = { username: '李雷', mobile: '13911112222' }
  const owner = { StoreID: 'S1', ServicePaperNO: '100', Type: 1 } as const
  const { JSON: text, ...record } = heldOrderRecord(value, owner)
  expect(text).toContain('%u6D17%u526A%u5439%2CA')
  expect(record).toEqual({ ...owner, MemberID: null, UpdateFlag: 'I' })

  const snapshot = readEscapedJson<HeldOrderSnapshot>(text)!
  expect(snapshot.OrderDate).toBe('2025-03-03 09:05')
  const resumed = createOrderValue({ OrderDate: new Date() })
  restoreLines(resumed, snapshot)
  const { data, userinfo } = value
  expect(resumed).toMatchObject({ data, userinfo, Sex: '女', OrderDate: new Date(2025, 2, 3, 9, 5), employee: {} })
  restoreCredits(resumed, snapshot)
  expect(resumed.employee).toEqual(value.employee)
})

it('keeps typed shares when an order is resumed, until its line changes', () => {
  const value = createOrderValue()
  for (const key of ['a', 'b']) {
    value.data[key] = { type: 'service', desc: 'Cut', qty: 1, price: 100, memo: '' }
    value.commission[key] = { workCommissionType: 2, origWorkCommission: 0.5 }
    value.employee[key] = { an: { name: 'An' }, bo: { name: 'Bo' } }
  }
  const calculate = (order: OrderConfirmValue) => {
    calcTotals(order)
    calcCommission(order)
    return Object.values(order.employee).map(({ an, bo }) => [an!.workCommission, bo!.workCommission])
  }
  expect(calculate(value)).toEqual([Array(2).fill(25), Array(2).fill(25)])
  for (const { an, bo } of Object.values(value.employee)) {
    an!.workCommission = 40
    bo!.workCommission = 10
  }

  const snapshot: HeldOrderSnapshot = JSON.parse(JSON.stringify(snapshotOf(value)))
  const resumed = createOrderValue()
  restoreLines(resumed, snapshot)
  restoreCredits(resumed, snapshot)
  expect(calculate(resumed)).toEqual([
    [40, 10],
    [40, 10],
  ])
  resumed.data.b!.price = 200
  expect(calculate(resumed)).toEqual([
    [40, 10],
    [50, 50],
  ])
})

it.each([
  [undefined, 'I'],
  ['', 'I'], // a cart handed over that was never put aside
  ['H7', 'U'],
])('with the number %s, the order is sent as %s', (PaperNO, flag) => {
  const value = createOrderValue({ OrderDate: new Date() })
  const card = { CardID: 'gold', CardIdx: 1, MemberID: 'M1', Type: 2 } as const
  expect(heldOrderRecord(value, { StoreID: 1, ServicePaperNO: '1', PaperNO, ...card })).toMatchObject({
    UpdateFlag: flag,
    ...card,
  })
})
