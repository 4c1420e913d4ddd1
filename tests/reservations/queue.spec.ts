import { accounts } from '@/demo-backend/accounts'
import {
  answer,
  ask,
  currentSession,
  expect,
  front,
  logInAs,
  loseRequest,
  open,
  post,
  pressBack,
  tabPage,
  tap,
  tapUntilAsked,
  test,
  toast,
} from '../support'

test('a ticket goes from waiting to completed, and an old list cannot bring it back', async ({ page }) => {
  test.slow()
  await logInAs(page, accounts.salon.employee)
  const { userID } = await currentSession(page)
  const employees = await ask(page, 'App_V2EmployeeAll')
  const { UserName } = employees.find(({ EmployeeID }) => EmployeeID === userID)
  const [first, second] = await ask(page, 'AppQueueStore', { Tag: 0, EmployeeID: -1 })
  const card = ({ SeqNO }: { SeqNO: number }) => front(page).getByRole('article', { name: `#${SeqNO}`, exact: true })
  const tab = (name: string) => front(page).getByRole('tab', { name })
  async function step(name: string, ticket = first) {
    await card(ticket).getByRole('button', { name, exact: true }).click()
    await answer(page)
  }

  await tabPage(page).getByRole('button', { name: 'Workbench' }).click()
  await front(page).getByText('Store queue').last().click()
  await expect(tab('Waiting (2)')).toBeVisible()
  await expect(card(first).locator('.van-button')).toHaveText(['Assign staff', 'Cancel'])

  // The sheet stays open when the question is declined, and when the post fails.
  await card(first).getByRole('button', { name: 'Assign staff' }).click()
  const choice = front(page).getByRole('option', { name: UserName })
  await choice.click()
  await answer(page, 'Cancel')
  await loseRequest(page, 'AppReserveQueueEmp')
  await choice.click()
  await answer(page)
  await expect(toast(page, 'Network error')).toBeVisible()
  await tapUntilAsked(page, choice)
  await expect(page.getByRole('alertdialog')).toContainText(`Assign this customer to ${UserName}?`)
  await answer(page)
  await expect(tab('Waiting (1)')).toBeVisible()
  await expect(choice).toBeHidden()

  await tap(page, 'All')
  await expect(card(first)).toContainText(UserName)
  await step('Call customer')
  await step('Start service')
  await expect(tab('Waiting (3)')).toBeVisible()
  await tap(page, 'Unassigned')
  await expect(tab('Waiting (1)')).toBeVisible()
  await tab('In service').click()
  await step('Completed')
  await expect(card(first)).toHaveCount(0)
  await tab('Completed').click()
  await expect(card(first)).toContainText(/Started: .*Completed: /)
  await expect(card(first).locator('.van-button')).toHaveCount(0)
  await expect(tab('Waiting (1)')).toBeVisible()
  await pressBack(page)

  // Another phone serves the second ticket while this one still shows it as waiting.
  const { PaperNO } = second
  await post(page, 'AppReserveQueueEmp', { PaperNO, EmployeeID: userID })
  await open(page, 'worker_queue_employee_index')
  await expect(card(second)).toBeVisible()
  for (const Tag of [1, 2]) await post(page, 'AppReserveQueueChangeTag', { PaperNO, Tag })
  await step('Call customer', second)
  await expect(toast(page, 'This service has been completed already.')).toBeVisible()
  await tab('Completed').click()
  await expect(card(second)).toContainText('Completed: ')
})
