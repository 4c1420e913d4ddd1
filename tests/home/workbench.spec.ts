import { accounts } from '@/demo-backend/accounts'
import { expect, logInAs, shown, tabPage, test, WORKING_HOURS, type Page } from '../support'

test.use({ moment: WORKING_HOURS })

const { beauty } = accounts
const editor = (page: Page) => shown(page, 'Workbench')

/** What the workbench shows, without the counters. */
const tiles = (page: Page) => tabPage(page).locator('.tiles .tile > span').allTextContents()

async function confirmed(page: Page, tap: Promise<void>) {
  await tap
  await page.getByRole('button', { name: 'Confirm' }).click()
}

test.beforeEach(async ({ page }) => {
  await logInAs(page, beauty!.owner)
  await expect(tabPage(page).getByRole('button', { name: 'Workbench' })).toBeVisible()
})

test('a workbench is arranged, and found again after a restart', async ({ page }) => {
  const [first, second, ...others] = await tiles(page)
  await expect(tabPage(page).getByRole('button', { name: /^\d+ Arrears orders$/ })).toBeVisible()
  await tabPage(page).getByRole('button', { name: 'Workbench' }).click()

  const tag = (name: string) => editor(page).getByRole('button', { name, exact: true })
  await expect(tag(`Delete ${second}`)).toHaveCount(0)
  await page.getByRole('button', { name: 'Manage' }).click()
  await confirmed(page, tag(`Delete ${second}`).click())
  await expect(tag(`Add ${second}`)).toBeVisible()
  await confirmed(page, tag('Add Sales ranking').click())
  await expect(tag('Delete Sales ranking')).toBeVisible()
  await expect(editor(page).getByText('Sales ranking')).toHaveCount(2)
  await editor(page)
    .getByText(first!, { exact: true })
    .dragTo(editor(page).getByText(others[0]!, { exact: true }))

  await page.getByRole('button', { name: 'Back' }).click()
  const arranged = [others[0], first, ...others.slice(1, -2), 'Sales ranking', ...others.slice(-2)]
  await expect.poll(() => tiles(page)).toEqual(arranged)
  await page.reload()
  await expect.poll(() => tiles(page)).toEqual(arranged)
})

test('the home keeps the range that was chosen, and its figures open their reports', async ({ page }) => {
  await tabPage(page).getByRole('button', { name: 'This month' }).click()
  const calendar = page.frameLocator('iframe[title^=CalendarClass_]')
  await calendar.getByRole('button', { name: 'Last month' }).click()
  await calendar.getByRole('button', { name: 'Confirm' }).click()
  await expect(tabPage(page).getByRole('button', { name: 'Last month' })).toBeVisible()

  await page.reload()
  await expect(tabPage(page).getByRole('button', { name: 'Last month' })).toBeVisible()
  await tabPage(page).getByRole('button', { name: 'New members' }).click()
  await expect(page.getByRole('heading', { name: 'New members' })).toBeVisible()
})
