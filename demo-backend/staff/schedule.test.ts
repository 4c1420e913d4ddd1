/*
 * Tests the schedule and shift requests through a client signed in as the salon's owner. Before
 * each test, a new client is made and a store and one of its employees are stored in shared
 * variables. The helpers read these, so they work only once beforeEach has run.
 */
import { beforeEach, expect, it } from 'vitest'
import { accounts } from '../accounts'
import { TestClient } from '../testClient'

let client: TestClient
let StoreID: string
let EmployeeID: string

const read = async (Month: string) => (await client.object('APP_EmployeeSchedule', { StoreID, Month })).data
const save = (Month: string, rows: unknown) =>
  client.post('APP_EmployeeScheduleModify', { StoreID, Month, json_data: JSON.stringify(rows) })
const day = (ChargeDay: string, ScheduleNO = '-1') => ({ EmployeeID, ChargeDay, ScheduleNO })
const shift = { UpdateFlag: 'I', ScheduleDesc: 'Noon', BegTime: ['11:00'], EndTime: ['15:00'] }

beforeEach(async () => {
  client = new TestClient()
  StoreID = (await client.signIn(accounts.salon.owner)).data.StoreID
  EmployeeID = (await read('2020-02')).$1[0].EmployeeID
})

it('replaces one month, and sends the days around it that can be copied', async () => {
  await save('2019-12', [day('2019-12-31')])
  await save('2020-01', [day('2020-01-01')])
  await save('2020-03', [day('2020-03-13'), day('2020-03-14')])
  await save('2020-02', [day('2020-02-01')])
  await save('2020-02', [day('2020-02-29')])
  // The second save of February removed the 1st. The answer reaches from 1 January to 13 March, 13
  // days after 29 February, so 31 December and 14 March are missing. February comes last because a
  // saved month is appended.
  expect((await read('2020-02')).$3).toEqual(['2020-01-01', '2020-03-13', '2020-02-29'].map((date) => day(date)))
})

it('refuses a faulty month as a whole, and anything from an employee', async () => {
  const kept = [day('2020-02-03')]
  await save('2020-02', kept)
  const first = day('2020-02-01')
  const stranger = { ...first, EmployeeID: 'nobody' }
  // In turn: a day that February lacks, a day of the next month, an unknown shift, an unknown
  // employee, the same day twice, and a row that is no object. The valid first row would show up
  // below if a save stopped halfway.
  for (const faulty of [day('2020-02-30'), day('2020-03-01'), day('2020-02-02', 'D0'), stranger, first, null]) {
    expect((await save('2020-02', [first, faulty])).success, JSON.stringify(faulty)).toBe(false)
  }
  await client.signIn(accounts.salon.employee)
  for (const reply of [await save('2020-02', []), await client.post('APP_EmpSchRuleModify', shift)]) {
    expect(reply.message).toBe('Only the owner and managers may do this.')
  }
  expect((await read('2020-02')).$3).toEqual(kept)
})

it.each([
  { ScheduleDesc: ' ' },
  { ScheduleDesc: 'Early' },
  { EndTime: ['10:00'] },
  { UpdateFlag: 'D', ScheduleNO: '-1' },
])('refuses the shift %j', async (fault) => {
  expect((await client.post('APP_EmpSchRuleModify', { ...shift, ...fault })).success).toBe(false)
})

it('keeps the days of a deleted shift, so that their month can still be saved', async () => {
  await client.post('APP_EmpSchRuleModify', shift)
  // The day off ends the list, so the newest shift is the last but one.
  const { ScheduleNO } = (await client.rows('APP_EmpSchRuleStd')).at(-2)!
  await save('2020-02', [day('2020-02-03', ScheduleNO)])
  await client.post('APP_EmpSchRuleModify', { UpdateFlag: 'D', ScheduleNO })
  const { $2, $3 } = await read('2020-02')
  expect($2).not.toContainEqual(expect.objectContaining({ ScheduleNO }))
  expect($3).toEqual([{ ...day('2020-02-03', ScheduleNO), ScheduleDesc: 'Noon' }])
  expect((await save('2020-02', $3)).success).toBe(true)
})
