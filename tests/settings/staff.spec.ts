/*
 * Follows employees from hiring to leaving, and checks who may change whom. The tests act in the
 * list and the editor, then look at the posts sent, the stored record, or what the person can do
 * after signing in. `fillRobin` fills the form for a new employee, `save` ends an edit that should
 * succeed, and `editRobin` signs the owner in again, since the first test switches between owner
 * and employee.
 */
import { accounts, DEMO_PASSWORD } from '@/demo-backend/accounts'
import {
  answer,
  ask,
  askRecord,
  expect,
  front,
  lastCode,
  logInAs,
  loseRequest,
  open,
  post,
  postsOf,
  tap,
  test,
  toast,
  windows,
  type Page,
} from '../support'

const LIST = 'data_setting_store_employee_list'
const EDITOR = 'data_setting_store_employee_detail'
const MAIL = 'robin@willowfern.example'

/**
 * A label may also name elements that are not inputs. The second locator keeps those that can hold
 * a value.
 */
const field = (page: Page, name: string) =>
  front(page).getByLabel(name, { exact: true }).and(front(page).locator('input, textarea'))
const tick = (page: Page, name: string) => front(page).getByRole('checkbox', { name, exact: true }).click()

async function choose(page: Page, label: string, option: string) {
  await field(page, label).click()
  await front(page).getByRole('option', { name: option }).click()
}

/**
 * Confirms the question and waits until the editor is closed. Use it where saving should succeed;
 * tests that expect a failure tap and answer themselves.
 */
async function save(page: Page) {
  await tap(page, 'Save')
  await answer(page)
  await expect.poll(() => windows(page)).not.toContain(EDITOR)
}

/** Fills in what a new employee needs, with a code that was sent to the address. */
async function fillRobin(page: Page, mail: string) {
  await field(page, 'Name').fill('Robin')
  await field(page, 'Display name').fill('Rob')
  await front(page).locator('[name=Mail]').fill(mail)
  await tap(page, 'Send code')
  // The timer shows that the code has been sent. Read sooner, `lastCode` could find no code or an
  // older one.
  await expect(front(page).getByRole('timer')).toBeVisible()
  await field(page, 'Verification code').fill(await lastCode(page))
  await field(page, 'Login password').fill(DEMO_PASSWORD)
}

async function editRobin(page: Page) {
  await logInAs(page, accounts.salon.owner)
  const list = await open(page, LIST)
  await list.getByText(MAIL).click()
  await expect(field(page, 'Name')).toHaveValue('Robin')
  return list
}

test('an employee is hired, gains and loses a right, and is let go', async ({ page }) => {
  // The order does not exist, so the wording of the refusal tells whether the right is missing.
  // `catch(String)` turns the error into text that can be compared.
  const voidNothing = () => post(page, 'App_V2MemberOrderReturn', { PaperNO: 'none' }).catch(String)
  await logInAs(page, accounts.salon.owner)
  const list = await open(page, LIST)
  await answer(page, 'Add employee')
  await tap(page, 'Save')
  // The empty form is refused with one message that joins the missing fields.
  await expect(page.getByText('Enter name,Enter display name,')).toBeVisible()

  // Capitals and outer spaces are deliberate: the same person later signs in with the plain
  // lower-case address.
  await fillRobin(page, ' Robin@WillowFern.example ')
  await expect(field(page, 'Login password')).toHaveAttribute('type', 'password')
  await tick(page, 'Cancel orders')
  await tick(page, 'Senior')
  const [plan] = await ask(page, 'EmployeeCommissionType', { Type: 3 })
  await choose(page, 'Per-item commission', plan.BonusDesc)

  // The employee is stored, but the second step fails. The next try must not hire another.
  const saves = postsOf(page, 'EmployeeModify')
  await loseRequest(page, 'APP_V2MEmployeeStockPowerModify')
  await tap(page, 'Save')
  await answer(page)
  // Once the employee is stored, the form no longer asks for a first password, although the save
  // as a whole failed.
  await expect(field(page, 'Login password')).toHaveCount(0)
  await save(page)
  // One insert, then an update of the same person.
  expect(saves.map(({ UpdateFlag }) => UpdateFlag)).toEqual(['I', 'U'])
  await expect(list.getByText(MAIL)).toHaveCount(1)
  const record = await askRecord(page, 'APP_V2MEmployee', { EmployeeID: String(saves[1].EmployeeID) })
  expect(record).toMatchObject({ RoleID: 3, WorkStation1: 1, ItemBonusNO: plan.BonusNO })

  await logInAs(page, MAIL)
  expect(await voidNothing()).not.toContain('no right')
  await (await open(page, LIST)).getByText(MAIL).click()
  await expect(front(page).getByText('Only the owner and managers can change employees.')).toBeVisible()
  // The right to cancel orders does not bring the right to change employees.
  await expect(front(page).getByRole('button', { name: 'Save' })).toBeDisabled()

  await editRobin(page)
  await tick(page, 'Cancel orders')
  await save(page)
  await logInAs(page, MAIL)
  expect(await voidNothing()).toContain('You have no right to do this.')

  const listAgain = await editRobin(page)
  await choose(page, 'Employment status', 'Former employee')
  // Listens before the save, because leaving is expected to end the person's sessions exactly
  // once.
  const signOuts = postsOf(page, 'removeSession')
  await save(page)
  await expect(listAgain.getByText(MAIL)).toHaveCount(0)
  expect(signOuts).toHaveLength(1)

  // By now, the address may be that of a colleague.
  await listAgain.getByRole('tab', { name: 'Former employee' }).click()
  await listAgain.getByText(MAIL).click()
  await field(page, 'Display name').fill('Bob')
  await save(page)
  // Still one: editing somebody who has left already must not sign out whoever uses the address
  // now.
  expect(signOuts).toHaveLength(1)
  await expect(logInAs(page, MAIL)).rejects.toThrow('cannot sign in')
})

test('a lost post that hires somebody leaves the colleague alone who has the account already', async ({ page }) => {
  await logInAs(page, accounts.salon.owner)
  await open(page, LIST)
  await answer(page, 'Add employee')
  // Uses the address of a colleague who has an account, so hiring must fail even when the post
  // arrives.
  await fillRobin(page, accounts.salon.manager)
  const saves = postsOf(page, 'EmployeeModify')
  await loseRequest(page, 'EmployeeModify')
  await tap(page, 'Save')
  await answer(page)
  await expect(toast(page, /network/i)).toBeVisible()
  await tap(page, 'Save')
  await answer(page)
  await expect(toast(page, 'This account exists already.')).toBeVisible()
  // After a lost post, the page cannot know whether the employee was stored. It must insert again
  // and report the clash; an update would overwrite the colleague.
  expect(saves.map(({ UpdateFlag }) => UpdateFlag)).toEqual(['I', 'I'])
})

test('a manager moves a login to another number and staffs a work station', async ({ page }) => {
  await logInAs(page, accounts.beauty.manager)
  const list = await open(page, LIST)
  await list.getByText(accounts.beauty.employee).click()
  // Left unsaved on purpose: changing the number in the dialog must not discard it.
  await field(page, 'Display name').fill('小花')
  await tap(page, 'Change')
  await field(page, 'New mobile number').fill('13811112222')
  await tap(page, 'Send code')
  await expect(front(page).getByRole('timer')).toBeVisible()
  await field(page, 'Verification code').fill(await lastCode(page))
  // The editor has a Save button of its own, so the search is limited to the dialog.
  await front(page).getByRole('dialog').getByRole('button', { name: 'Save' }).click()
  await answer(page)
  await expect(front(page).getByRole('dialog', { name: 'Change mobile number' })).toBeHidden()
  await expect(field(page, 'Display name')).toHaveValue('小花')
  await save(page)
  await expect(list.getByText('13811112222')).toBeVisible()

  // Gives each employee's three work station flags as one row.
  const stations = async () =>
    (await ask(page, 'App_V2EmployeeWorkStation', { WorkStation: -1 })).map((row) => [
      row.WorkStation1,
      row.WorkStation2,
      row.WorkStation3,
    ])
  const [[senior, intermediate, junior], ...others] = await stations()
  const screen = await open(page, 'data_setting_store_employee_workStation_setting', { WorkStationType: '2' })
  await screen.getByRole('checkbox').first().click()
  await tap(page, 'Save')
  await answer(page)
  // The click flips the second flag of the first employee, 0 to 1 or 1 to 0. Comparing all rows
  // shows that nobody else changed. It polls because the save may still be under way.
  await expect.poll(stations).toEqual([[senior, 1 - intermediate, junior], ...others])
})

test('an administrator can neither change a manager nor make one', async ({ page }) => {
  await logInAs(page, accounts.salon.owner)
  const staff = await ask(page, 'APP_V2MEmployee', { Tag: 0 })
  const { EmployeeID } = staff.find(({ Mail }) => Mail === accounts.salon.employee)
  const record = await askRecord(page, 'APP_V2MEmployee', { EmployeeID })
  // The owner makes the employee an administrator before that person signs in. The full record
  // goes along, so that nothing else is altered.
  await post(page, 'EmployeeModify', { ...record, UpdateFlag: 'U', IsSysMan: 1 })

  await logInAs(page, accounts.salon.employee)
  await (await open(page, LIST)).getByText(accounts.salon.manager).click()
  await expect(front(page).getByText('Only the owner and store managers can change a store manager.')).toBeVisible()
  await expect(front(page).getByRole('button', { name: 'Save' })).toBeDisabled()
  await field(page, 'Role').click()
  // The exact list proves that the role of manager is not on offer.
  await expect(front(page).getByRole('option')).toHaveText(['Technician', 'Front desk'])
})
