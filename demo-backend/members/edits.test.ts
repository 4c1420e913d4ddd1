/*
 * Checks who may add or change members and their logs, and that a refused request leaves the books
 * as they were. Each test signs in, sets the rights or dates it needs directly in the books, posts
 * a form and looks at the books again.
 */
import { expect, it } from 'vitest'
import { accounts } from '../accounts'
import type { Employee } from '../model'
import { addDays, today } from '../storeTime'
import { TestClient } from '../testClient'
import { worldOf } from '../world'

const { beauty } = accounts

/**
 * The rights are written onto the employee in the books after signing in, and `self` is that same
 * object.
 */
async function signIn(role: 'owner' | 'employee', rights: Partial<Employee> = {}) {
  const client = new TestClient()
  const { data: session } = await client.signIn(beauty[role])
  const books = worldOf(`demo_world=${client['world']}`).merchants.get(beauty.MerchantNO)!
  const self = books.employees.find(({ EmployeeID }) => EmployeeID === session.UserID)!
  return { client, books, self: Object.assign(self, rights) }
}

// Each form breaks one rule: 99 paid for a top-up of 100, for instance, does not add up.
it.each([
  { why: 'is not paid in full', form: { DebitAmount: 100, xianjin: 99 }, refusal: 'must add up' },
  { why: 'is negative', form: { DebitAmount: -5 }, refusal: 'above zero' },
  { why: 'is missing from a payment', form: { DebitAmount: 0, xianjin: 100 }, refusal: 'no top-up' },
  { why: 'is sold without the right', form: { DebitAmount: 9, xianjin: 9 }, maySell: false, refusal: 'no right' },
])('adds no member whose top-up $why', async ({ form, maySell = true, refusal }) => {
  const { client, books, self } = await signIn('employee', { MemberConsume: maySell ? 1 : 0 })
  const counts = () => [books.members.length, books.orders.length, books.memberCards.length]
  const before = counts()
  const { message } = await client.post('App_V2MemberAdd', { ...form, UserName: '新客', StoreID: self.StoreID })
  expect(message).toContain(refusal)
  // The member comes in the same form as the top-up, so a refusal must leave neither a member nor
  // an order or card behind.
  expect(counts()).toEqual(before)
})

it.each(['APP_V2MemberModify', 'APP_V2MemberDetailGrade'])('keeps %s from those who may not edit', async (name) => {
  const { client, books } = await signIn('employee', { ModifyMemberInfo: 0, ModifyMemberGrade: 0 })
  expect((await client.object(name, { MemberID: books.members[0]!.MemberID })).message).toContain('no right')
})

// Day 7 is the last on which a writer may still change a log. The owner's case shows that a
// manager may change someone else's.
it.each([
  { role: 'employee', isOwn: true, age: 7, isChanged: true },
  { role: 'employee', isOwn: true, age: 8, isChanged: false },
  { role: 'employee', isOwn: false, age: 0, isChanged: false },
  { role: 'owner', isOwn: false, age: 0, isChanged: true },
] as const)('$role, own log $isOwn, $age days old: changed $isChanged', async ({ role, isOwn, age, isChanged }) => {
  const { client, books, self } = await signIn(role)
  const EmployeeID = isOwn ? self.EmployeeID : books.employees.find((other) => other !== self)!.EmployeeID
  const written = `${addDays(today(books.stores[0]!), -age)} 12:00:00`
  // Object.assign returns the record from the books itself, so the final check sees what the
  // request changed.
  const log = Object.assign(books.serviceLogs[0]!, { EmployeeID, CreateDate: written })
  const followUp = Object.assign(books.followUps[0]!, { EmployeeID, FinishDate: written })

  await client.post('APP_MemberServiceLogModify', { ...log, Memo: 'new' })
  const key = { RelPaperNO: followUp.PaperNO, Idx: followUp.OrderIdx, TrackDate: followUp.TrackDate }
  await client.post('APP_MemberTrackLogModify', { ...key, TrackMemo: 'new' })
  expect([log.Memo === 'new', followUp.TrackMemo === 'new']).toEqual([isChanged, isChanged])
})
