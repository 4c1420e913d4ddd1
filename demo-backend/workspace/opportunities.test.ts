/*
 * Tests opportunities through the requests of the pages: moves between stages, task ticks, notes,
 * types, and the agreement of badges, lists and reports. withNewOpportunity gives each test a
 * client signed in as an employee, with one opportunity under a type made for it, so that the
 * tests do not depend on which opportunities exist already.
 */
import { expect, it } from 'vitest'
import { accounts } from '../accounts'
import { TestClient } from '../testClient'

async function withNewOpportunity(StatusType = 0) {
  const client = new TestClient()
  await client.signIn(accounts.salon.employee)
  await client.post('App_V2OpportunityTypeM', { UpdateFlag: 'I', OPPTypeDesc: 'Spa day' })
  // Relies on a new type being added at the end of the list.
  const type = (await client.rows('App_V2OpportunityType')).at(-1)!
  const [member] = await client.rows('App_V2OpportunityMemberSelect', { Mobile: '', start: 0, length: 1 })
  const form = { MemberID: member!.MemberID, OPPType: [2], OPPTypeNO: [type.RowID], EstimatedAmount: 80 }
  await client.post('App_V2OpportunityMemberAdd', { ...form, StatusType })
  // The filter a takes in closed stages too, so an opportunity created as won is found as well.
  const [added] = await client.rows('App_V2EmpOpp', { StatusType: 'a', OPPType: type.RowID })
  return { client, type, PaperNO: added!.PaperNO }
}

// Stages go forward one step at a time, and mature may end as won or lost. Cancelling with 10
// works even from a closed stage. An estimate may drop to 0 later, but must be a number and cannot
// change after closing.
it.each([
  [0, { StatusType: 1 }, true],
  [0, { StatusType: 3 }, false],
  [2, { StatusType: 1 }, false],
  [2, { StatusType: 4 }, true],
  [3, { StatusType: 4 }, false],
  [3, { StatusType: 10 }, true],
  [1, { EstimatedAmount: 0 }, true],
  [1, { EstimatedAmount: 'much' }, false],
  [3, { EstimatedAmount: 5 }, false],
])('at stage %i, %o is taken: %s', async (stage, change, isTaken) => {
  const { client, PaperNO } = await withNewOpportunity(stage)
  expect(!!(await client.post('App_V2OppModify', { PaperNO, ...change })).success).toBe(isTaken)
  const { data } = await client.object('App_V2OpportunityOrder', { PaperNO })
  // Spreading false adds nothing, so a refused change must leave the original stage and amount.
  expect(data).toMatchObject({ StatusType: stage, EstimatedAmount: 80, ...(isTaken && change) })
})

it('ticks tasks once, however often it is asked, changes one note at a time, and keeps a type that is in use', async () => {
  const { client, type, PaperNO } = await withNewOpportunity()
  // Task 0 is ticked and unticked, task 2 is ticked twice, and 3 must be refused, which leaves a
  // single tick on 2.
  for (const [CheckIndex, IsCheck] of [
    [0, 1],
    [2, 1],
    [2, 1],
    [0, 0],
    [3, 1],
  ])
    await client.post('App_V2OppChangeCheck', { PaperNO, StatusType: 0, CheckIndex, IsCheck })
  await client.post('App_V2OppModify', { PaperNO, Memo0: 'First' })
  await client.post('App_V2OppModify', { PaperNO, Memo1: 'Second' })
  await client.post('App_V2OpportunityTypeM', { UpdateFlag: 'D', OPPTypeNO: type.RowID })
  const { data } = await client.object('App_V2OpportunityOrder', { PaperNO })
  expect(data).toMatchObject({ $1: [{ CheckIndex: 2 }], Memo0: 'First', Memo1: 'Second', OPPTypeDesc: 'Spa day' })
})

it('counts in the badges what the lists hold, and less once the work is done', async () => {
  const { client, PaperNO } = await withNewOpportunity()
  const open = await client.rows('App_V2EmpOpp', { StatusType: 'x' })
  await client.post('App_V2OppModify', { PaperNO, StatusType: 10 })
  expect((await client.object('App_V2Bagde')).data.OpportunityOrderCount).toBe(open.length - 1)
  expect((await client.query('App_V2Role1AllOpp')).success).toBeFalsy()
  // The list was read before the cancelling, so what is overdue now must be part of it.
  expect(open).toEqual(expect.arrayContaining(await client.rows('App_V2OppLogReportDtl')))

  const { StoreID } = (await client.signIn(accounts.salon.manager)).data
  const badge = async () => (await client.object('App_V2WorkRole1', { StoreID })).data.OpportunityCount
  const report = await client.rows('App_V2OppLogReport', { StoreID })
  const total = report.reduce((total, { Qtys }) => total + Qtys, 0)
  expect(await badge()).toBe(total)

  const overdue = await client.rows('App_V2OppLogReportDtl', { StoreID, EmployeeID: report[0]!.EmployeeID })
  expect(overdue).toHaveLength(report[0]!.Qtys)
  // Writing a note is enough to take an opportunity off the overdue list.
  await client.post('App_V2OppModify', { PaperNO: overdue[0]!.PaperNO, Memo0: 'Called her' })
  expect(await badge()).toBe(total - 1)
})
