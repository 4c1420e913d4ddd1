/*
 * Walks through a list page, its editor and the form fields as windows of the shell, including
 * failed loads, unsaved changes and selections. The helpers work on the window in front, so the
 * same locator means the list or the editor depending on what is open. A flag in the session
 * storage makes loading and saving fail; a test sets it just before the action that should fail
 * and clears it before the retry.
 */
import type { Page } from '@playwright/test'
import { accounts } from '@/demo-backend/accounts'
import { answer, expect, front, logInAs, open, pressBack, tap, test, windows } from '../support'

/**
 * Matches only names of the form 'Dish 12', so a renamed or added row is not counted.
 */
const rows = (page: Page) => front(page).getByText(/^Dish \d+$/)
const field = (page: Page, name: string) => front(page).getByRole('textbox', { name })
const retry = (page: Page) => front(page).getByRole('button', { name: 'Try again', exact: true })
const search = (page: Page, text: string) => front(page).getByRole('searchbox').fill(text)
const setOffline = (page: Page, flag: '1' | '') =>
  page.evaluate((flag) => sessionStorage.setItem('exampleOffline', flag), flag)
/**
 * The last name in the list of windows is the one in front. It is polled, because windows take a
 * moment to open and close.
 */
const expectInFront = (page: Page, name: string) => expect.poll(async () => (await windows(page)).at(-1)).toBe(name)

async function chooseInMenu(page: Page, entry: string) {
  await answer(page, 'More')
  await page.getByText(entry, { exact: true }).click()
}

test.beforeEach(({ page }) => logInAs(page, accounts.beauty.owner))

test('a long list draws as it is scrolled, and keeps its place when an editor changes a row', async ({ page }) => {
  await open(page, 'example_list')
  await expect(rows(page)).toHaveCount(60)
  await rows(page).last().scrollIntoViewIfNeeded()
  await expect(rows(page)).toHaveCount(120)

  // Row 100 exists only after the second batch of 60 was drawn, so the list has to keep both
  // batches to show the renamed row in place.
  await rows(page).nth(99).click()
  await field(page, 'Name').fill('Noodles')
  await tap(page, 'Save')
  await answer(page)
  await expect(front(page).getByText('Noodles')).toBeInViewport()

  await search(page, 'Dish 1999')
  await expect(rows(page)).toHaveText(['Dish 1999'])
  // The tab narrows the search further instead of replacing it, so nothing is left.
  await front(page).getByRole('tab', { name: 'Spicy' }).click()
  await expect(front(page).getByText('No data')).toBeVisible()
})

test('a new record is checked, survives a failed save, and can be deleted afterwards', async ({ page }) => {
  await open(page, 'example_list')
  await chooseInMenu(page, 'Add')
  await tap(page, 'Save')
  await expect(front(page).getByText('Choose a category')).toBeVisible()
  // There is nothing to delete yet, as the record was never saved.
  await expect(front(page).getByRole('button', { name: 'Delete' })).toHaveCount(0)

  await field(page, 'Name').fill('Soup')
  await field(page, 'Category').click()
  await front(page).getByRole('option', { name: 'Desserts' }).click()
  await expect(front(page).getByText('Choose a category')).toBeHidden()
  await front(page).getByRole('switch').click()

  await setOffline(page, '1')
  await tap(page, 'Save')
  // The wait starts before the answer that sets off the save, or the message could pass before
  // anyone listens.
  const failure = page.waitForEvent('console', (message) => message.text().includes('offline'))
  await answer(page)
  await failure
  await setOffline(page, '')
  // Saved again without filling in anything, so the form must have kept its entries through the
  // failure.
  await tap(page, 'Save')
  await answer(page)

  await expectInFront(page, 'example_list')
  await front(page).getByText('Soup').click()
  await expect(field(page, 'Category')).toHaveValue('Desserts')
  await expect(front(page).getByRole('switch')).toBeChecked()
  await tap(page, 'Delete')
  await answer(page)
  await expectInFront(page, 'example_list')
  await expect(front(page).getByText('Soup')).toHaveCount(0)
})

test('failed loads offer to try again, and an editor has no Save until then', async ({ page }) => {
  await setOffline(page, '1')
  await open(page, 'example_list')
  await expect(retry(page)).toBeVisible()
  await setOffline(page, '')
  await retry(page).click()
  await expect(rows(page)).toHaveCount(60)

  await setOffline(page, '1')
  await rows(page).first().click()
  await expect(retry(page)).toBeVisible()
  // Without a loaded record there is nothing to save, so the button has to stay away until the
  // retry succeeds.
  await expect(front(page).getByRole('button', { name: 'Save' })).toHaveCount(0)
  await setOffline(page, '')
  await retry(page).click()
  await expect(field(page, 'Name')).toHaveValue('Dish 1')
})

test('back closes a sheet first, and asks only while something is changed', async ({ page }) => {
  await open(page, 'example_list')
  await rows(page).nth(6).click()
  await field(page, 'Name').fill('Changed')
  await field(page, 'Category').click()
  // The first back closes only the open sheet; the next ones reach the editor and ask about the
  // change.
  await pressBack(page)
  await expect(front(page).getByRole('listbox')).toBeHidden()

  for (const goBack of [() => pressBack(page), () => answer(page, 'Back')]) {
    await goBack()
    await expect(page.getByText('Leave without saving?')).toBeVisible()
    await answer(page, 'Cancel')
    await expect(page.getByText('Leave without saving?')).toBeHidden()
  }
  // Dish 7 is the stored name of the seventh row. With the old value back nothing counts as
  // changed, and the editor closes without asking.
  await field(page, 'Name').fill('Dish 7')
  await pressBack(page)
  await expect.poll(() => windows(page)).not.toContain('example_editor')
})

test('a selection outlasts the search, and "Select all" means the rows that match', async ({ page }) => {
  await open(page, 'example_list')
  await chooseInMenu(page, 'Select')
  await rows(page).first().click()
  const all = front(page).getByRole('checkbox', { name: 'Select all' })
  await expect(all).toHaveAttribute('aria-checked', 'mixed')

  await search(page, 'Dish 199')
  await all.click()
  // The search matches 199 and 1990 to 1999, which is 11 rows. Dish 1, ticked before and now out
  // of sight, makes 12.
  await expect(all).toContainText('12 selected')
  await tap(page, 'Delete')
  await answer(page)
  await expect(rows(page)).toHaveCount(0)
  await search(page, '')
  // Dish 1 is gone too, so deleting covers ticked rows that the search had hidden.
  await expect(rows(page).first()).toHaveText('Dish 2')
})

test('fields show stored values of either type, and only the field that asked takes the answer', async ({ page }) => {
  await open(page, 'control_gallery', { only: 'forms' })
  await expect(field(page, 'Grade')).toHaveValue('Gold')

  await field(page, 'Valid from').click()
  await front(page).getByRole('dialog').getByText('17', { exact: true }).click()
  await tap(page, 'Confirm')
  await expect(field(page, 'Valid from')).toHaveValue('2026-03-17')

  await field(page, 'Given to').click()
  await expectInFront(page, 'cutsom_member_select_index')
  await front(page).getByRole('main').getByRole('button').first().click()
  await expect(field(page, 'Given to')).not.toHaveValue('')
  // Both fields choose a person, so an answer not tied to the field that asked would show up here
  // as well.
  await expect(field(page, 'Given by')).toHaveValue('')
})
