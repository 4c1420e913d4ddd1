import { beforeEach, expect, it } from 'vitest'
import { accounts } from '../accounts'
import { TestClient } from '../testClient'

const { beauty } = accounts

let client: TestClient
beforeEach(async () => {
  client = new TestClient()
  await client.signIn(beauty.owner)
})

async function newEmployee(client: TestClient) {
  const Mobile = '13811112222'
  const [store] = await client.rows('APP_V2MStore')
  const SmsLogNO = (await client.request('GET', '/sms/sendValidateCode', { query: { mobile: Mobile } })).data
  const ValidateCode = await client.lastCode(Mobile)
  const { StoreID } = store!
  const someone = { UserName: '新人', RoleID: 3, Tag: 0, StoreID, StoreIDS: [StoreID], MemberConsume: 1 }
  return { ...someone, UpdateFlag: 'I', Mobile, Mail: '', SmsLogNO, ValidateCode, Password: 'secret1' }
}

it('hires an employee who can sign in, and signs out one who leaves', async () => {
  const form = await newEmployee(client)
  const { EmployeeID } = (await client.post('EmployeeModify', form)).data
  const record = (await client.object('APP_V2MEmployee', { EmployeeID, UpdateFlag: 'U' })).data
  expect(record).toMatchObject({ UserName: '新人', MemberConsume: 1, $2: [{ StoreID: form.StoreID }] })
  expect(record).not.toHaveProperty('PasswordHash')

  const owner = client.token
  expect((await client.signIn(form.Mobile, form.Password)).success).toBe(true)
  const employee = client.token
  client.token = owner
  await client.post('EmployeeModify', { ...form, UpdateFlag: 'U', EmployeeID, Tag: 2 })
  client.token = employee
  expect((await client.object('App_EmpPower')).tokenTimeout).toBe(true)
})

it('lets employees without that job change nobody’s rights', async () => {
  const form = await newEmployee(client)
  const { data } = await client.signIn(beauty.employee)
  const promoted = { ...form, UpdateFlag: 'U', EmployeeID: data.UserID, RoleID: 1 }
  expect((await client.post('EmployeeModify', promoted)).success).toBe(false)
  expect((await client.post('EmployeeModify', form)).success).toBe(false)
})
