/*
 * Checks that the counts on the workbench tiles follow what an employee does in the windows above
 * them. Each test reads its starting count from the backend, acts through the pages, goes back and
 * expects the tile to show one less.
 */
import { accounts } from '@/demo-backend/accounts'
import {
  answer,
  ask,
  askRecord,
  expect,
  front,
  logInAs,
  loseAnswer,
  open,
  post,
  pressBack,
  tabPage,
  tap,
  test,
  windows,
} from '../support'

test('the count of reminders falls when a member is not to be reminded any more', async ({ page }) => {
  await logInAs(page, accounts.salon.employee)
  const [{ MemberID }] = await ask(page, 'App_V2OpportunityMemberSelect', { length: 1 })
  await post(page, 'App_V2MemberNextReserve', { MemberID, RemindDate: '2020-01-01', RemindMemo: 'Call back' })
  // Counted after the post, so that the reminder just set is included.
  const { length: count } = await ask(page, 'App_V2RemindMember')
  await tabPage(page).getByRole('button', { name: 'Workbench' }).click()
  const tile = front(page).getByRole('button', { name: /Remind me/i })
  await expect(tile).toHaveAccessibleName(new RegExp(`^${count} `))

  await open(page, 'member_reserve_no_reserve', { MemberID })
  await front(page).getByRole('textbox').fill('Has moved away')
  await tap(page, 'Save')
  await answer(page)
  await expect(front(page).getByText('Done', { exact: true })).toBeVisible()
  await pressBack(page)
  // At zero the tile drops the number, so its name then begins with something other than a digit.
  await expect(tile).toHaveAccessibleName(count > 1 ? new RegExp(`^${count - 1} `) : /^\D/)
})

test('a cancellation whose answer is lost still shows, and lowers the count', async ({ page }) => {
  await logInAs(page, accounts.salon.employee)
  const { OpportunityOrderCount: count } = await askRecord(page, 'App_V2Bagde')
  const work = await open(page, 'homeTabs_worker_index')
  await work.getByRole('button', { name: /My opportunities/i }).click()
  await front(page).getByRole('article').first().click()
  await expect(front(page).getByText('tasks done')).toBeVisible()
  // The backend carries out the cancellation, but the page never gets the answer.
  await loseAnswer(page, 'App_V2OppModify')
  await answer(page, 'Cancel')
  await answer(page)
  await expect(front(page).getByText('Canceled')).toBeVisible()
  // Goes back one window at a time and waits for each to close before the next press.
  for (const left of [3, 2]) {
    await pressBack(page)
    await expect.poll(() => windows(page)).toHaveLength(left)
  }
  await expect(
    work.getByRole('button', { name: `${count - 1 || ''} My opportunities`.trim(), exact: true }),
  ).toBeVisible()
})
