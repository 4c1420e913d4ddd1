import { accounts } from '@/demo-backend/accounts'
import {
  answer,
  ask,
  expect,
  front,
  logInAs,
  loseAnswer,
  loseRequest,
  open,
  post,
  postsOf,
  pressBack,
  shown,
  tap,
  test,
  toast,
  windows,
  type Page,
} from '../support'
import { memberWithOpportunity } from '../members/findRecords'

const field = (page: Page, name: string) => front(page).getByRole('textbox', { name })
const expectInFront = (page: Page, name: string) => expect.poll(async () => (await windows(page)).at(-1)).toBe(name)

async function chooseInMenu(page: Page, button: string, entry: string) {
  await answer(page, button)
  await page.getByText(entry, { exact: true }).click()
}

async function confirmTap(page: Page, name: string) {
  await tap(page, name)
  await answer(page)
}

test('an opportunity goes through its stages, and the manager finds it in the report', async ({ page }) => {
  test.slow()
  await logInAs(page, accounts.salon.employee)
  await open(page, 'worker_opportunity_index')
  await chooseInMenu(page, 'More', 'Add opportunity')
  await tap(page, 'Save')
  await expect(toast(page, 'Select a member')).toBeVisible()
  await field(page, 'Member').click()
  await front(page).getByRole('article').first().click()

  await field(page, 'Opportunity type').click()
  await answer(page, 'Add opportunity type')
  await field(page, 'Type name').fill('Spa day')
  await confirmTap(page, 'Save')
  await expect(front(page).getByText('Done', { exact: true })).toBeVisible()
  await pressBack(page)
  await front(page).getByRole('checkbox', { name: 'Spa day' }).click()
  await pressBack(page)
  await expect(field(page, 'Opportunity type')).toHaveValue('Spa day')

  await field(page, 'Stage').click()
  await front(page).getByRole('option', { name: 'Needs identified' }).click()
  await field(page, 'Estimated deal value').click()
  await front(page).locator('.tessarel-number input').fill('480.5')
  await tap(page, 'Done')
  await loseAnswer(page, 'App_V2OpportunityMemberAdd')
  await confirmTap(page, 'Save')
  await answer(page, 'OK')
  await confirmTap(page, 'Save')
  await expect(page.getByText('Opportunity added')).toBeVisible()
  await answer(page)

  // The lost answer has not doubled it: there is one to tap.
  await front(page).getByRole('article').filter({ hasText: 'Spa day' }).click()
  await front(page).getByRole('checkbox').first().click()
  await answer(page)
  await expect(front(page).getByText('Tasks done: 1 of 3')).toBeVisible()
  await front(page).getByText('$480.50').click()
  await page.locator('input').fill('600')
  await answer(page)
  await expect(front(page).getByText('$600.00')).toBeVisible()

  // The note survives a failed save, and so does the one that a colleague writes meanwhile.
  await front(page).getByText('Add notes').click()
  const note = front(page).getByRole('textbox')
  await note.fill('Wants a weekend')
  await loseRequest(page, 'App_V2OppModify')
  const failure = page.waitForEvent('requestfailed', (request) => request.url().endsWith('App_V2OppModify'))
  await confirmTap(page, 'Save')
  await failure
  const rows = await ask(page, 'App_V2EmpOpp', { StatusType: 'x' })
  const { PaperNO } = rows.find(({ OPPTypeDesc }) => OPPTypeDesc === 'Spa day')!
  await post(page, 'App_V2OppModify', { PaperNO, Memo0: 'Brings a friend' })
  await confirmTap(page, 'Save')
  await expect(page.getByText('changed elsewhere')).toBeVisible()
  await answer(page)
  await expect(note).toHaveValue('Brings a friend\n\nWants a weekend')
  await confirmTap(page, 'Save')
  await expectInFront(page, 'worker_opportunity_detail')
  await expect(front(page).getByRole('button', { name: /Brings a friend\s+Wants a weekend/ })).toBeVisible()

  await confirmTap(page, 'Next stage')
  await expect(front(page).getByText('Nurturing - Tasks done: 0 of 3')).toBeVisible()
  await confirmTap(page, 'Next stage')
  await confirmTap(page, 'Won')
  await expect(front(page).getByText('What won this deal?')).toBeVisible()
  await pressBack(page)
  await front(page).getByRole('tab', { name: 'Won' }).click()
  await expect(front(page).getByRole('article').filter({ hasText: 'Spa day' })).toContainText(/\$600\.00.*Won/)

  await logInAs(page, accounts.salon.manager)
  await open(page, 'worker_role1_opportunity_report_all_list', { StatusType: 2 })
  await expect(front(page).getByRole('tab', { name: 'Ready to close', selected: true })).toBeVisible()
  await chooseInMenu(page, 'Filter', 'Analytics')
  await expect(front(page).getByRole('row', { name: 'Spa day Won 1' })).toBeVisible()

  const work = await open(page, 'homeTabs2_worker_role1_index')
  const badge = work.getByRole('button', { name: /^\d+ Opportunities$/ })
  const overdue = parseInt(await badge.innerText())
  await badge.click()
  await front(page).getByRole('button', { name: 'View details' }).first().click()
  await front(page).getByRole('article').first().click()
  await expect(front(page).getByText('tasks done')).toBeVisible()
  const changes = postsOf(page, 'App_V2OppModify')
  await answer(page, 'Cancel')
  await answer(page)
  await expectInFront(page, 'worker_role1_opportunity_report_detail')
  expect(changes).toMatchObject([{ StatusType: 10 }])
  await pressBack(page)
  await expectInFront(page, 'worker_role1_opportunity_report_index')
  await pressBack(page)
  await expect.poll(async () => parseInt(await badge.innerText())).toBe(overdue - 1)
})

test("a member's opportunities follow the filter, where types are renamed and deleted", async ({ page }) => {
  await logInAs(page, accounts.salon.employee)
  await post(page, 'App_V2OpportunityTypeM', { UpdateFlag: 'I', OPPTypeDesc: 'Spa day' })
  await open(page, 'member_detail_opportunity', await memberWithOpportunity(page))
  const list = shown(page, 'member_detail_opportunity')
  const filter = shown(page, 'worker_opportunity_filter')
  const closeFilter = () => filter.getByRole('button', { name: 'Close' }).click({ position: { x: 10, y: 200 } })

  await answer(page, 'Filter')
  await filter.getByRole('checkbox', { name: 'Spa day' }).click()
  await expect(list.getByText('No data')).toBeVisible()
  await closeFilter()

  await answer(page, 'Filter')
  await filter.getByRole('searchbox').fill('spa')
  await filter.getByRole('button', { name: 'Edit' }).click()
  await page.locator('input').fill(' Spa week ')
  await answer(page)
  await expect(filter.getByRole('checkbox', { name: 'Spa week' })).toBeChecked()
  await filter.getByRole('button', { name: 'Delete' }).click()
  await answer(page)
  await expect(filter.getByRole('checkbox')).toHaveCount(0)
  await closeFilter()

  await list.getByRole('article').first().click()
  await expect(front(page).getByRole('list', { name: 'Stage' })).toBeVisible()
})
