import { expect, it } from 'vitest'
import { accounts } from '../accounts'
import { sum } from '../amounts'
import { storeTime } from '../storeTime'
import { TestClient } from '../testClient'

const { beauty, salon } = accounts
const managers = [beauty.owner, beauty.manager, salon.owner, salon.manager]

const STAGES = [0, 1, 2]

async function funnelOf(client: TestClient, query: string) {
  const lists = await Promise.all(STAGES.map((StatusType) => client.rows(query, { StatusType })))
  return lists.map((rows, StatusType) => ({
    StatusType,
    Orders: rows.length,
    Amount: sum(...rows.map(({ EstimatedAmount }) => EstimatedAmount)),
  }))
}

it.each([...managers, beauty.employee, salon.employee])(
  'the badges of %s count the lists that they open',
  async (account) => {
    const client = new TestClient()
    await client.signIn(account)
    const count = async (query: string, parameters?: object) => (await client.rows(query, parameters)).length
    const checks = await client.rows('App_V2CommissionCheck')
    const opened = await Promise.all(checks.map(({ PaperNO }) => client.object('App_V2CommissionCheck', { PaperNO })))

    expect((await client.object('App_V2Bagde')).data).toMatchObject({
      CommissionModifyCount: opened.filter(({ data }) => data.IsCheck === 0).length,
      OpportunityOrderCount: await count('App_V2EmpOpp', { StatusType: 'x' }),
      ServiceLogCount: (await client.object('App_V2ServiceLogOrder')).data.$1.length,
      TrackLogCount: await count('App_V2TrackLogOrder'),
      ATVMultipleCount: (await client.object('App_V2TargetMember', { tonStoreType: 1 })).data.$1.length,
      RemindDayCount: await count('App_V2RemindDayMember', { tonStoreType: 1 }),
      Remind1: await count('App_V2RemindMember'),
      $1: await funnelOf(client, 'App_V2EmpOpp'),
    })
  },
)

it("an employee's figures count the appointments in the calendar, also once they are completed", async () => {
  const client = new TestClient()
  await client.signIn(salon.employee)
  const day = storeTime((await client.object('AppV2EmployeeStoreInfo')).data).slice(0, 10)
  const list = (EndDate: string) => client.rows('App_V2EmpReserveList', { BegDate: day, EndDate })
  const [{ PaperNO }, ...others] = await list(day)
  await client.post('PC_ReserveModifyStatus', { PaperNO, Tag: 5 })
  const { ReserveToDay, ReserveAllDay } = (await client.object('App_V2Bagde')).data
  expect([ReserveToDay, ReserveAllDay]).toEqual([others.length + 1, (await list('9999')).length])
})

it.each(managers)('the store figures of %s count their lists', async (account) => {
  const client = new TestClient()
  const { StoreID } = (await client.signIn(account)).data
  const overdue = await client.rows('App_V2OppLogReport', { StoreID })
  expect((await client.object('App_V2WorkRole1', { StoreID })).data).toMatchObject({
    OpportunityCount: sum(...overdue.map(({ Qtys }) => Qtys)),
    $1: await funnelOf(client, 'App_V2Role1AllOpp'),
  })
})
