/*
 * Exercises the category list as the salon owner, once for its display order and once for adding
 * and deleting. Each test first asks the backend for real rows, so the names it looks for on
 * screen come from the data and not from constants. The first drags a row, loses the save on
 * purpose and repeats it. The second adds a category with a reminder, deletes it while empty, then
 * tries the same on one that a service uses and is turned down.
 */
import { accounts } from '@/demo-backend/accounts'
import { answer, ask, expect, front, logInAs, loseRequest, open, postsOf, pressBack, tap, test } from '../support'
import { chooseInMenu, expectInFront, field, save } from './steps'

const LIST = 'data_setting_goods_cate_list'

test.beforeEach(({ page }) => logInAs(page, accounts.salon.owner))

test('categories are reordered by dragging, and a failed save keeps the new order', async ({ page }) => {
  const [first, second] = await ask(page, 'APP_V2MCate', { Type: 2 })
  const posts = postsOf(page, 'APP_CateBatchIdx')
  await open(page, LIST, { Type: 2 })
  await expect(front(page).getByText(first.CateDesc)).toBeVisible()
  await chooseInMenu(page, 'Reorder')
  await tap(page, 'Save display order')
  await expect(page.getByText('Change at least one category order first')).toBeVisible()

  const rows = front(page).getByRole('group')
  // The second row is measured before the drag starts. The pointer goes down on the first row's
  // handle and ends 5 pixels above the bottom of the second, far enough for the two to swap.
  const { x, y, height } = (await rows.nth(1).boundingBox())!
  await rows.first().getByRole('button', { name: 'Reorder' }).hover()
  await page.mouse.down()
  await page.mouse.move(x + 30, y + 10, { steps: 5 })
  await page.mouse.move(x + 30, y + height - 5, { steps: 5 })
  await page.mouse.up()
  await expect(rows.first()).toContainText(second.CateDesc)

  await loseRequest(page, 'APP_CateBatchIdx')
  await save(page, 'Save display order')
  await expect.poll(() => posts.length).toBe(1)
  await expect(page.getByText(/network/i)).toBeVisible()
  await pressBack(page)
  // Going back must still warn after the lost save, since the new order exists only on the screen.
  // Cancel stays there, so the order can be sent again.
  await expect(page.getByText('Unsaved changes will be lost')).toBeVisible()
  await answer(page, 'Cancel')
  await save(page, 'Save display order')
  await expect(front(page).getByText('Changes saved')).toBeVisible()
  // The repeated save carries exactly what the lost one did, so the failure neither reset nor
  // changed the order.
  expect(posts[1]).toEqual(posts[0])
  await pressBack(page)
  await expect(front(page).locator('.van-cell').first()).toContainText(second.CateDesc)
})

test('a service category gets a reminder, and can be deleted only while it is empty', async ({ page }) => {
  // Takes the category name from a service, which guarantees that this category is not empty.
  const [{ CateDesc: inUse }] = await ask(page, 'APP_V2MService', { Tag: 0 })
  await open(page, LIST, { Type: 2 })
  await expect(front(page).getByText(inUse)).toBeVisible()
  await chooseInMenu(page, 'Add Service category')
  await tap(page, 'Save')
  await expect(front(page).getByText('Service category is required')).toBeVisible()
  await field(page, 'Service category').fill('Tanning')
  await field(page, 'Return reminder (days)').fill('17')
  await save(page)

  await front(page).getByText('Follow up after 17 days without a visit').click()
  await save(page, 'Delete')
  await expectInFront(page, LIST)
  await expect(front(page).getByText('Tanning')).toHaveCount(0)

  await front(page).getByText(inUse).click()
  await tap(page, 'Delete')
  await answer(page)
  await expect(page.getByText('Move what this category holds to another one first.')).toBeVisible()
  // The editor is still open on the same category after the refusal.
  await expect(field(page, 'Service category')).toHaveValue(inUse)
})
