import { expect, it } from 'vitest'
import { accounts } from '../accounts'
import { exampleShop, goldCard, haircut, soap, threeCuts } from '../exampleShop'
import { countedLines } from '../ledger/figures'
import { LINE } from '../model'
import { TestClient } from '../testClient'
import { lastVisitOf } from './spending'

async function signIn(account: string) {
  const client = new TestClient()
  await client.signIn(account)
  return client
}

it('lists the members that the badges count, each for its reason, and masks their numbers', async () => {
  const client = await signIn(accounts.salon.employee)
  const badges = (await client.object('App_V2Bagde')).data
  const reminded = await client.rows('App_V2RemindMember')
  const lapsed = await client.rows('App_V2RemindDayMember')
  const invited = await client.rows('App_V2RemindWorkMember')
  const { $1: targets, ATVMultiple } = (await client.object('App_V2TargetMember')).data

  expect(reminded).toHaveLength(badges.Remind1)
  expect(lapsed).toHaveLength(badges.RemindDayCount)
  expect(targets).toHaveLength(badges.ATVMultipleCount)
  expect(lapsed.length * invited.length).toBeGreaterThan(0)
  for (const member of lapsed) expect(member.LastDay_NowDay).toBeGreaterThan(member.Day_Number_Avg)
  for (const member of invited) expect(member.CateToDay).not.toBe('')
  for (const member of targets) expect(member.DebitCard_Balance).toBeLessThan(member.ATV * ATVMultiple + 0.01)
  for (const member of [...reminded, ...lapsed, ...invited, ...targets]) expect(member.Mobile).not.toMatch(/\d{8}/)
})

it('compares the whole last visit with the average, not only what the card has paid', () => {
  const { data, sell } = exampleShop()
  const member = { MemberID: 'M1' }
  sell([goldCard, threeCuts], { XianJin: 740 }, member)
  const fromCard = soap(2, { Type: LINE.cardGoods, CardAmount: 15 })
  sell([haircut({ Arrears: 30 }), fromCard], { XianJin: 75, DebitCard: 15 }, member)
  const lines = countedLines(data, { BegDate: '', EndDate: '9999' })
  expect(lastVisitOf(lines)).toEqual({ LastDay_Consume_Text: 'Haircut, Soap', LastDay_Consume_Amount: 120 })
})

it('follows the multiple, and pages without gaps', async () => {
  const client = await signIn(accounts.salon.owner)
  const ids = async (page = {}): Promise<string[]> =>
    (await client.object('App_V2TargetMember', page)).data.$1.map(({ MemberID }: { MemberID: string }) => MemberID)
  const before = await ids()
  await client.post('PC_MerchantConfigModify', { Code: ['ATVMultiple'], Value: ['99'] })
  const after = await ids()
  expect(after.length).toBeGreaterThan(before.length)
  expect([...(await ids({ start: 0, length: 2 })), ...(await ids({ start: 2, length: 99 }))]).toEqual(after)

  const { StdQuerySum } = (await client.query('App_V2RemindWorkMember', { start: 0, length: 1 })).data
  expect(StdQuerySum.RowsCount).toBe((await client.rows('App_V2RemindWorkMember')).length)
})

it('hands the members and reminders of somebody who has left to those who stay', async () => {
  const client = await signIn(accounts.salon.employee)
  const former = (await client.rows('App_V2EmployeeAll')).find(({ Mail }) => Mail === accounts.salon.employee)!
  const reminded = await client.rows('App_V2RemindMember')
  const mine = (await client.rows('App_V2MineMember')).map(({ MemberID }) => MemberID)
  const { MemberID, RemindMemo } = reminded.find((member) => mine.includes(member.MemberID))!

  const { UserID } = (await client.signIn(accounts.salon.manager)).data
  const listed = async (list: string) => (await client.rows(list)).find((member) => member.MemberID === MemberID)
  const lists = () => Promise.all(['App_V2SeasMember', 'App_V2RemindMember', 'App_V2MineMember'].map(listed))
  expect(await lists()).toEqual([undefined, undefined, undefined])
  const record = (await client.object('APP_V2MEmployee', { EmployeeID: former.EmployeeID })).data
  expect(await client.post('EmployeeModify', { ...record, UpdateFlag: 'U', Tag: 2 })).toMatchObject({ success: true })
  expect(await lists()).toMatchObject([{ MemberID }, { MemberID, RemindMemo }, undefined])

  // Somebody takes the member over, and settles the reminder.
  await client.post('APP_MemberModify', { MemberID, EmpUserName: UserID })
  await client.post('App_V2MemberNextReserve', { MemberID, RemindDate: '2099-01-02', RemindMemo: 'On holiday' })
  expect(await lists()).toMatchObject([undefined, undefined, { MemberID }])
})

it.each([
  ['App_V2MemberReserve', { BegDate: '2099-01-02 10:00', EndDate: '2099-01-02 11:00' }],
  ['App_V2MemberNextReserve', { RemindDate: '2099-01-02', RemindMemo: 'On holiday' }],
  ['App_V2MemberNoReserve', { RemindMemo: 'Moved away' }],
])('no longer lists a member after %s', async (outcome, form) => {
  const client = await signIn(accounts.salon.employee)
  for (const list of ['App_V2RemindMember', 'App_V2RemindWorkMember', 'App_V2RemindDayMember']) {
    const [first, ...others] = await client.rows(list)
    expect(await client.post(outcome, { MemberID: first!.MemberID, ...form })).toMatchObject({ success: true })
    const left = (await client.rows(list)).map(({ MemberID }) => MemberID)
    expect(left).toEqual(others.map(({ MemberID }) => MemberID))
  }
})
