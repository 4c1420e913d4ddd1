/*
 * Checks that repeated posts on a day end in one summary, that employees read only their own while
 * a manager reads more, and that its figures equal those of the ranking.
 */
import { expect, it } from 'vitest'
import { accounts } from '../accounts'
import { TestClient } from '../testClient'

it('keeps one summary a day, with the figures of the ranking, for its author and the managers', async () => {
  const client = new TestClient()
  await client.signIn(accounts.salon.employee)
  await client.post('App_V2SummaryModify', { Content: 'A long day', Content1: 'Happy', Content2: 'Rest' })
  // Sends one text only: the others must survive from the first post. The next post is refused
  // because "Meh" is too short.
  await client.post('App_V2SummaryModify', { Content2: 'Calls' })
  expect((await client.post('App_V2SummaryModify', { Content: 'Meh' })).success).toBeFalsy()

  const own = await client.rows('App_V2Summary')
  const { ChargeDay, EmployeeName, Work3_4Month, MemberMonth } = own[0]!
  expect(own.filter((row) => row.ChargeDay === ChargeDay)).toMatchObject([{ Content: 'A long day', Content2: 'Calls' }])
  expect(own.filter((row) => row.EmployeeName !== EmployeeName)).toEqual([])

  await client.signIn(accounts.salon.manager)
  const all = await client.rows('App_V2Summary')
  expect(all).toContainEqual(own[0])
  expect(all.length).toBeGreaterThan(own.length)
  // The ranking is asked for the period that the summary covers, from the first of its month to
  // its own day; otherwise the figures could differ.
  const ranking = await client.rows('App_V2Top', { beginDate: `${ChargeDay.slice(0, 7)}-01`, endDate: ChargeDay })
  expect(ranking.find(({ UserName }) => UserName === EmployeeName)).toMatchObject({
    WorkCommission3_4: Work3_4Month,
    MemberCount: MemberMonth,
  })
})
