import { expect, it } from 'vitest'
import { accounts } from '../accounts'
import { TestClient } from '../testClient'
import { stateOn } from './deposits'

/** A shop with a new item, of which nothing is deposited yet. */
async function shopWithItem() {
  const client = new TestClient()
  await client.signIn(accounts.shop.owner)
  await client.post('APP_DepositGoodsModify', {
    UpdateFlag: 'I',
    GoodsDesc: 'Port',
    SpecType: 'bottle',
    Day: 9,
    Type: 0,
  })
  const [{ GoodsID }] = (await client.rows('APP_DepositGoodsStd', { GoodsDesc: '%Port%' })) as [{ GoodsID: string }]
  const { MemberID } = (await client.rows('App_V2AllMember', { length: 1 }))[0]!
  const { StoreID } = (await client.signIn(accounts.shop.owner)).data
  return {
    client,
    GoodsID,
    deposit: (items: string[], Qtys: unknown[]) =>
      client.post('APP_DepositOrderBatchAdd', { StoreID, MemberID, GoodsID: items, Qtys }),
    orders: async () =>
      (await client.rows('APP_DepositMemberOrderStd', { MemberID })).filter((row) => row.GoodsID === GoodsID),
  }
}

it.each([
  { Qtys: 1, ExpireDate: '2025-05-10', Tag: 0 },
  { Qtys: 1, ExpireDate: '2025-05-09', Tag: 2 },
  { Qtys: 0, ExpireDate: '2025-05-09', Tag: 1 },
])('on 10 May, $Qtys left until $ExpireDate is state $Tag', ({ Tag, ...deposit }) => {
  expect(stateOn('2025-05-10', deposit)).toBe(Tag)
})

it('books a batch whole or not at all', async () => {
  const { GoodsID, deposit, orders } = await shopWithItem()
  expect((await deposit([GoodsID, 'unknown'], [1, 1])).success).toBe(false)
  for (const bad of [0, -1, 1.5, '']) expect((await deposit([GoodsID, GoodsID], [1, bad])).success).toBe(false)
  expect(await orders()).toEqual([])
})

it('hands out no more than is left, also after the item was deleted', async () => {
  const { client, GoodsID, deposit, orders } = await shopWithItem()
  await deposit([GoodsID], [3])
  await client.post('APP_DepositGoodsModify', { UpdateFlag: 'D', GoodsID })
  expect((await deposit([GoodsID], [1])).success).toBe(false)

  const [order] = await orders()
  const outcomes = []
  for (const Qtys of [4, -1, 0.5, 2, 2, 1, 1]) {
    outcomes.push((await client.post('APP_DepositOrderModify', { ...order, Qtys })).success)
  }
  expect(outcomes).toEqual([false, false, false, true, false, true, false])
  expect(await orders()).toMatchObject([{ GoodsDesc: 'Port', TotalQtys: 3, Qtys: 0, Tag: 1 }])
  expect((await client.request('GET', '/demo/audit')).data).toEqual([])
})

it('refuses to hand out an expired deposit', async () => {
  const { client } = await shopWithItem()
  const { MemberID } = (await client.rows('APP_DepositMemberSummaryStd', { Tag: 2 }))[0]!
  const [order] = await client.rows('APP_DepositMemberOrderStd', { MemberID, Tag: 2 })
  expect((await client.post('APP_DepositOrderModify', { ...order, Qtys: 1 })).message).toMatch(/expired/)
})

it('imports goods once, and keeps their name and picture at an edit', async () => {
  const { client } = await shopWithItem()
  const goods = (await client.rows('APP_DepositImportGoodsStd')).find(({ GoodsPic }) => GoodsPic)!
  const modify = (form: object) => client.post('APP_DepositGoodsModify', { ...goods, Type: 2, Day: 30, ...form })
  const listed = async (query: string) => (await client.rows(query)).filter((row) => row.GoodsID === goods.GoodsID)
  await modify({ UpdateFlag: 'I' })
  await modify({ UpdateFlag: 'U', GoodsDesc: 'Other', GoodsPic: '', Day: 5 })
  await modify({ UpdateFlag: 'I' })
  const { GoodsDesc, GoodsPic } = goods
  expect(await listed('APP_DepositGoodsStd')).toMatchObject([{ GoodsDesc, GoodsPic, Day: 5 }])
  expect(await listed('APP_DepositImportGoodsStd')).toEqual([])
})
