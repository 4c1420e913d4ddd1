/*
 * Checks that the lists of unpaid orders and of commission changes agree with the counts on the
 * badges, by calling the demo backend through a test client. `signIn` hands each test a client, a
 * store ID and two functions that fetch counts. The first two tests only read and compare lists,
 * sums and counts. The third changes data and switches between two users on one client, so the
 * order of its steps matters.
 */
import { expect, it } from 'vitest'
import { groupVisits, type UnpaidRecord } from '@/workspace/orders/unpaidVisits'
import { accounts } from '../accounts'
import { sum } from '../amounts'
import { TestClient } from '../testClient'

/**
 * `badges` and `work` are functions, not results, so a test can ask again after it has changed
 * something or signed in as somebody else on the same client.
 */
async function signIn(account: string) {
  const client = new TestClient()
  const { StoreID } = (await client.signIn(account)).data
  const badges = async () => (await client.object('App_V2Bagde')).data
  const work = async () => (await client.object('App_V2WorkRole1', { StoreID })).data
  return { client, StoreID, badges, work }
}

it.each(['owner', 'manager', 'employee'] as const)('the %s’s arrears list agrees with the badges', async (role) => {
  const { client, badges, work } = await signIn(accounts.beauty[role])
  const lines = await client.rows('App_V2ArrearOrder')
  // Only the owner must have arrears. For the other roles an empty list passes if both counts are
  // 0, and the loop below then has nothing to check.
  if (role === 'owner') expect(lines.length).toBeGreaterThan(0)
  expect([(await badges()).ArrearCount, (await work()).ArrearCount]).toEqual([lines.length, lines.length])
  for (const { PaperNO, ChargeDay, MemberID, NonMember } of lines) {
    const visit = await client.object('AppV2MemberOrderDtl', { ChargeDay, MemberID, NonMember })
    expect(JSON.stringify(visit), 'the line leads to its order').toContain(PaperNO)
  }
  // A page of one line must still carry the count and the sum of the whole list.
  expect((await client.query('App_V2ArrearOrder', { start: 0, length: 1 })).data.StdQuerySum).toEqual({
    RowsCount: lines.length,
    OrderArrears: sum(...lines.map(({ OrderArrears }) => OrderArrears)),
  })
})

it.each([accounts.beauty, accounts.restaurant])('pages unpaid orders by visit at $merchant', async ({ owner }) => {
  const { client, StoreID, work } = await signIn(owner)
  const ask = async (page = {}) => (await client.query('App_V2OrderStd20', { StoreID, ...page })).data
  const { StdQuery, StdQuerySum } = await ask()
  const visits = groupVisits(StdQuery as UnpaidRecord[])
  expect(visits.length).toBeGreaterThan(0)
  expect(StdQuerySum).toEqual({
    RowsCount: (await work()).PayOrderCount,
    QRCodePayAmount: sum(...visits.map(({ QRCodePayAmount }) => QRCodePayAmount)),
  })
  // The index of a visit serves as `start`, so the backend has to page by visit: a page of length
  // 1 must bring all records that `groupVisits` needs to rebuild that one visit.
  for (const [start, visit] of visits.entries()) {
    expect(groupVisits((await ask({ start, length: 1 })).StdQuery)).toEqual([visit])
    expect(Number(visit.CashAmount)).toBeGreaterThanOrEqual(Number(visit.QRCodePayAmount))
  }
})

it('takes one answer to a commission change, from the employees concerned only', async () => {
  const { client, badges } = await signIn(accounts.salon.owner)
  const { data: own } = await client.signIn(accounts.salon.employee)
  // The employee signed in only to make their IDs and name known; the change itself is posted as
  // the owner.
  await client.signIn(accounts.salon.owner)
  const [visit] = await client.rows('App_OrderStd_v3', { StoreID: own.StoreID, length: 1 })
  const [line] = JSON.parse(visit!.GoodsJSON)
  const credit = { EmployeeID: [own.UserID], WorkCommission: [12.5], WorkCommissionType: [1] }
  await client.post('App_V2OrderCommissionModify2', { RelPaperNO: line.PaperNO, OrderIdx: line.Idx, ...credit })
  // Takes the first row, so it relies on the list putting the change just posted on top.
  const latest = async () => (await client.rows('App_V2CommissionCheck'))[0]!
  const { PaperNO, ...row } = await latest()
  expect(row).toMatchObject({ WorkCommission: 12.5, WorkCommissionType: 1, SaleCommissionType: 0, Agree: 0 })
  const answer = async (Tag: number) => (await client.post('App_V2CommissionCheck', { PaperNO, Tag })).success
  // The owner is not the employee credited in this change, so their answer is refused.
  expect(await answer(2)).toBe(false)

  await client.signIn(accounts.salon.employee)
  const open = (await badges()).CommissionModifyCount
  // The calls run from left to right: 0 is no valid answer, 3 is taken, the same 3 sent again also
  // succeeds, and 2 fails because another answer already stands.
  expect([await answer(0), await answer(3), await answer(3), await answer(2)]).toEqual([false, true, true, false])
  expect(await latest()).toMatchObject({ Agree: 0, DisagreeUser: own.UserName, TagDesc: 'Disputed' })
  expect((await client.object('App_V2CommissionCheck', { PaperNO })).data.IsCheck).toBe(1)
  // The count falls by one, although the answer 3 was sent twice.
  expect((await badges()).CommissionModifyCount).toBe(open - 1)
})
