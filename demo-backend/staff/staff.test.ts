/*
 * Tests hiring, editing, rights, accounts and work stations against the beauty merchant. Each test
 * starts with a new client signed in as the owner, and signs in as others on the same client when
 * it needs their view. The helpers send their requests as whoever is signed in at that moment, so
 * the order of sign-ins and edits matters. Most tests expect a refusal, and several of them also
 * show that nothing else had changed or that a permitted edit still works.
 */
import { beforeEach, expect, it } from 'vitest'
import { accounts } from '../accounts'
import { TestClient } from '../testClient'
import { worldOf } from '../world'

const { beauty } = accounts

let client: TestClient
beforeEach(async () => {
  client = new TestClient()
  await client.signIn(beauty.owner)
})

/**
 * Only builds the form; the test posts it. Each call asks for another code but uses the same
 * number, so two forms from here compete for one account. It has to run while somebody who may
 * list the stores is signed in.
 */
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

  // The client holds one token at a time. Keeping both aside lets the test switch between two open
  // sessions without a new sign-in.
  const owner = client.token
  expect((await client.signIn(form.Mobile, form.Password)).success).toBe(true)
  const employee = client.token
  client.token = owner
  await client.post('EmployeeModify', { ...form, UpdateFlag: 'U', EmployeeID, Tag: 2 })
  client.token = employee
  expect((await client.object('App_EmpPower')).tokenTimeout).toBe(true)
})

it.each([
  { change: 'another role', fields: { RoleID: 3 }, signsOut: true },
  { change: 'another home store', fields: { StoreID: 'branch' }, signsOut: true },
  { change: 'one right less', fields: { OutsiderConsume: 0 }, signsOut: false },
])('signs an employee out who gets $change: $signsOut', async ({ fields, signsOut }) => {
  const [, branch] = await client.rows('APP_V2MStore')
  const owner = client.token
  const { UserID } = (await client.signIn(beauty.manager)).data
  const manager = client.token
  client.token = owner
  // Read as the owner, who gets the full record, so that posting it back changes only the fields
  // of the case.
  const { $2, ...record } = (await client.object('APP_V2MEmployee', { EmployeeID: UserID })).data
  const StoreIDS = $2.map(({ StoreID }: { StoreID: string }) => StoreID)
  // 'branch' merely marks the case, since the table is written before any store has been read. The
  // real id of the second store goes in here.
  const change = { ...fields, ...('StoreID' in fields && { StoreID: branch!.StoreID }) }
  expect(await client.post('EmployeeModify', { ...record, StoreIDS, UpdateFlag: 'U', ...change })).toMatchObject({
    success: true,
  })
  client.token = manager
  expect((await client.object('App_EmpPower')).tokenTimeout).toBe(signsOut)
})

it('lets employees without that job change nobody’s rights', async () => {
  const form = await newEmployee(client)
  const { data } = await client.signIn(beauty.employee)
  // UserID from the sign-in is the EmployeeID, so here the employee tries to promote himself. The
  // second attempt, with the plain form, is to hire somebody.
  const promoted = { ...form, UpdateFlag: 'U', EmployeeID: data.UserID, RoleID: 1 }
  expect((await client.post('EmployeeModify', promoted)).success).toBe(false)
  expect((await client.post('EmployeeModify', form)).success).toBe(false)
})

const recordOf = async (EmployeeID: string) => (await client.object('APP_V2MEmployee', { EmployeeID })).data

/**
 * Posts the whole record with one change laid over it, because the server checks store and role on
 * every edit and would refuse a form without them.
 */
async function edit(EmployeeID: string, change: object) {
  return client.post('EmployeeModify', { ...(await recordOf(EmployeeID)), UpdateFlag: 'U', ...change })
}

// Once he would lose the role, once he would leave; either way no active owner remains.
it.each([{ RoleID: 2 }, { Tag: 2 }])('keeps the last owner from %o', async (change) => {
  const { UserID } = (await client.signIn(beauty.owner)).data
  expect((await edit(UserID, change)).message).toBe('The business needs an owner.')
})

it('keeps an administrator from promoting himself to manager', async () => {
  const form = { ...(await newEmployee(client)), IsSysMan: 1 }
  const { EmployeeID } = (await client.post('EmployeeModify', form)).data
  await client.signIn(form.Mobile, form.Password)
  // This edit succeeds, which shows that he may change his own record and that the refusal below
  // concerns the role alone.
  expect((await edit(EmployeeID, { NickName: '阿新' })).success).toBe(true)
  expect((await edit(EmployeeID, { RoleID: 2 })).message).toMatch(/cannot grant/)
})

it('takes nobody back whose account went to someone else', async () => {
  // Hired with Tag 2, he counts as a former employee at once, so the next hire can take the same
  // number. Coming back with Tag 0 would need it again.
  const { EmployeeID } = (await client.post('EmployeeModify', { ...(await newEmployee(client)), Tag: 2 })).data
  await client.post('EmployeeModify', await newEmployee(client))
  expect((await edit(EmployeeID, { Tag: 0 })).message).toBe('This account exists already.')
})

it('moves a login only for someone who has all of that employee’s rights', async () => {
  const { UserID: EmployeeID } = (await client.signIn(beauty.employee)).data
  await client.signIn(beauty.owner)
  // Gives the employee a right that the manager lacks, which is why the manager is refused below.
  await edit(EmployeeID, { IsSysMan: 1 })
  const { Mobile, SmsLogNO, ValidateCode } = await newEmployee(client)
  const move = () => client.post('EmployeeModifyMobile', { EmployeeID, Mobile, SmsLogNO, ValidateCode })

  await client.signIn(beauty.manager)
  expect((await move()).message).toMatch(/cannot grant/)
  await client.signIn(beauty.owner)
  // The same code still works, because the manager was refused before it was spent.
  expect((await move()).success).toBe(true)
  expect((await client.signIn(Mobile)).data.UserID).toBe(EmployeeID)
})

it('grants no right by way of a flag that is no number', async () => {
  const { UserID } = (await client.signIn(beauty.manager)).data
  // What counts is the state after this edit: had the text been stored as a right, the next edit
  // could pass as one that grants nothing new.
  await edit(UserID, { IsSysMan: 'x' })
  expect((await edit(UserID, { IsSysMan: 1 })).message).toMatch(/cannot grant/)
})

it('keeps an administrator from letting a manager go', async () => {
  const form = { ...(await newEmployee(client)), IsSysMan: 1 }
  await client.post('EmployeeModify', form)
  const { UserID } = (await client.signIn(beauty.manager)).data
  // The new administrator may edit staff, but the manager ranks above him, and that is what the
  // expected message is about.
  await client.signIn(form.Mobile, form.Password)
  expect((await edit(UserID, { Tag: 2 })).message).toMatch(/above you/)
})

it('gives a new employee only the account that the code was sent to', async () => {
  // The mail is a login of another merchant, and no code was sent to it. The hire still succeeds,
  // but with the phone number alone.
  const form = { ...(await newEmployee(client)), Mail: accounts.salon.owner }
  const { EmployeeID } = (await client.post('EmployeeModify', form)).data
  expect(await recordOf(EmployeeID)).toMatchObject({ Mobile: form.Mobile, Mail: '' })
})

it('changes no work station if one of the employees works elsewhere', async () => {
  const [, { StoreID } = {}] = await client.rows('APP_V2MStore')
  const form = { ...(await newEmployee(client)), StoreID, StoreIDS: [StoreID] }
  const { EmployeeID } = (await client.post('EmployeeModify', form)).data
  const { UserID, StoreID: home } = (await client.signIn(beauty.employee)).data
  await client.signIn(beauty.owner)
  await edit(UserID, { StoreIDS: [home], WorkStation1: 1 })

  await client.signIn(beauty.employee)
  // The employee to clear is a colleague of the caller, the one to set is not. If flags changed
  // while the ids were being looked up, the first would already have lost his station.
  const stations = { WorkStationType: 1, ClearEmployeeID: [UserID], EmployeeID: [EmployeeID] }
  expect((await client.post('App_V2EmployeeWorkStationModify', stations)).message).toMatch(/not work in this store/)
  expect((await recordOf(UserID)).WorkStation1).toBe(1)
})

it('offers a branch manager the stores that he may give, and books an employee in a new home store', async () => {
  const books = worldOf(`demo_world=${client['world']}`).merchants.get(beauty.MerchantNO)!
  const [first, branch] = books.stores.map(({ StoreID }) => StoreID)
  const { UserID } = (await client.signIn(beauty.manager)).data
  // Written straight into the record, so that the manager stays signed in. The same move through
  // EmployeeModify would end his session.
  Object.assign(
    books.employees.find(({ EmployeeID }) => EmployeeID === UserID)!,
    {
      StoreID: branch,
      StoreIDS: [branch],
    },
  )
  // An empty id asks for the blank form of a new employee.
  const { $1 } = await recordOf('')
  expect($1.map(({ StoreID }: { StoreID: string }) => StoreID)).toEqual([branch])

  await client.signIn(beauty.owner)
  const form = { ...(await newEmployee(client)), StoreID: first, StoreIDS: [first] }
  const { EmployeeID } = (await client.post('EmployeeModify', form)).data
  // The list of stores leaves out the new home store. The server has to add it, or the work
  // station list of the branch would miss him.
  await edit(EmployeeID, { StoreID: branch, StoreIDS: [first] })
  const isListed = (rows: object[]) => expect(rows).toContainEqual(expect.objectContaining({ EmployeeID }))
  isListed(await client.rows('App_V2EmployeeWorkStation', { WorkStation: -1, StoreID: branch }))
  isListed((await client.object('APP_ReserveStoreInfo', { StoreID: branch, CurrentDay: '2024-05-01' })).data.$1)
})
