import { expect, it } from 'vitest'
import { readEscapedJson } from '@/core/values/percentEscape'
import { heldOrderRecord, restoreCredits, restoreLines, type HeldOrderSnapshot } from './heldOrder'
import { createOrderValue } from '../order/orderValue'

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
