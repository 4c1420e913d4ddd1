import { beforeEach, expect, it } from 'vitest'
import { accounts } from '../accounts'
import { TestClient } from '../testClient'

const { beauty, restaurant } = accounts

let client: TestClient
beforeEach(async () => {
  client = new TestClient()
  await client.signIn(beauty.owner)
})

it('never shows a member of another merchant', async () => {
  const [member] = await client.rows('App_V2AllMember', { length: 1 })
  const added = { UserName: '只属于花间小筑', StoreID: member!.StoreID }
  const { MemberID } = (await client.post('App_V2MemberAdd', added)).data
  const change = { MemberID, Points: 5 }
  expect((await client.post('APP_MemberModify', change)).success).toBe(true)
  expect(await client.rows('App_V2AllMember', { Keyword: added.UserName })).toMatchObject([change])

  await client.signIn(restaurant.owner)
  expect(await client.rows('App_V2AllMember', { Keyword: added.UserName })).toEqual([])
  expect((await client.post('APP_MemberModify', change)).success).toBe(false)
})

it('cuts pages that add up to all members', async () => {
  const { StdQuerySum } = (await client.query('App_V2AllMember', { start: 0, length: 10 })).data
  const all = await client.rows('App_V2AllMember')
  const second = await client.rows('App_V2AllMember', { start: 10, length: 10 })
  expect(StdQuerySum.RowsCount).toBe(all.length)
  expect(second).toEqual(all.slice(10, 20))
})

it.each([
  { search: 'the number', find: ({ Mobile }: Record<string, string>) => Mobile!.slice(3) },
  { search: 'the card number', find: ({ MemberNO }: Record<string, string>) => MemberNO! },
  { search: 'an id from a page that has all filters off', find: () => '%%', all: true },
])('finds members by $search', async ({ find, all }) => {
  const off = { birthday: -1, cardType: -1, toStoreType: -1, tonStoreType: -1, rfm: '-1', StoreID: '-1' }
  const members = await client.rows('App_V2AllMember', off)
  const member = members.find(({ Mobile, MemberNO }) => Mobile && MemberNO)!
  const found = await client.rows('App_V2AllMember', { ...off, Keyword: find(member) })
  expect(found.map(({ MemberID }) => MemberID)).toContain(member.MemberID)
  expect(found.length === members.length).toBe(Boolean(all))
})

it('masks every number for employees without the right to see them', async () => {
  const isMasked = ({ Mobile }: Record<string, string>) => !Mobile || Mobile.includes('*')
  expect((await client.rows('App_V2AllMember')).every(isMasked)).toBe(false)
  await client.signIn(beauty.employee)
  expect((await client.rows('App_V2AllMember')).every(isMasked)).toBe(true)
})
