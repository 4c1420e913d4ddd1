import { accounts } from '@/demo-backend/accounts'
import { answer, expect, front, logInAs, loseRequest, open, post, postsOf, tap, test } from '../support'

test('a summary is written, never saved over, and read by the manager', async ({ page }) => {
  const field = (name: string) => front(page).getByRole('textbox', { name })
  await logInAs(page, accounts.salon.employee)
  const posts = postsOf(page, 'App_V2SummaryModify')
  await open(page, 'worker_summary_log_index')
  await answer(page, 'Add')
  await field('Today').fill('Busy')
  await answer(page, 'Save')
  await expect(front(page).getByText('Enter at least 5 characters')).toBeVisible()
  await expect(front(page).getByText('Enter a text')).toHaveCount(2)

  await field('Today').fill('Busy all day')
  await field('What customers said').fill('Lovely tea')
  await field('Tomorrow').fill('Order towels')
  await tap(page, 'Save')
  await expect(page.getByText('Summary saved')).toBeVisible()
  await answer(page)
  await expect(front(page).locator('section').first()).toContainText('Busy all day')

  // After a failed load, Save loads again.
  await loseRequest(page, 'App_SummaryConfig')
  await answer(page, 'Add')
  await expect(front(page).getByRole('button', { name: 'Try again' })).toBeVisible()
  await answer(page, 'Save')
  await expect(field('Today')).toHaveValue('Busy all day')
  await expect(front(page).getByText('Last updated')).toBeVisible()
  expect(posts).toHaveLength(1)

  await field('Today').fill('Busy until seven')
  await post(page, 'App_V2SummaryModify', { Content2: 'Written on another phone' })
  await tap(page, 'Save')
  await expect(page.getByText('Summary saved')).toBeVisible()

  await logInAs(page, accounts.salon.manager)
  await open(page, 'mine_summary_index')
  await expect(front(page).locator('section').first()).toContainText(/Busy until seven.*Written on another phone/)
})
