/*
 * Tests the gallery's long lists: filtering by category and search, jumping to a category, and
 * ticking the nodes of a tree. The ticks are followed through the counts, which must hold while
 * the visible rows change.
 */
import { expect, test } from '../support'

test.beforeEach(async ({ page }) => {
  await page.goto('/control_gallery.html?only=lists')
})

test('a category shows its rows alone, and a search looks through all of them', async ({ page }) => {
  const list = page.getByTestId('filtering')
  const rows = list.getByRole('checkbox')
  const category = (name: string) => list.getByRole('navigation').getByRole('button', { name })
  const search = list.getByRole('searchbox')

  await category('Nails').click()
  await expect(rows.first()).toHaveText('精油 1000')
  await rows.first().click()
  await expect(category('All')).toHaveText('All 1')
  await expect(category('Nails')).toHaveText('Nails 1')

  await search.fill('rfg') // the initials of 染发膏
  await expect(rows.first()).toHaveText('染发膏 2')
  // Searching leaves the chosen category for All, so that rows of other categories can be found.
  await expect(category('All')).toHaveAttribute('aria-current', 'true')
  // The code of row 2999 is 69 followed by 2999 * 7919 = 23749081.
  await search.fill(`69${2999 * 7919}`)
  await expect(rows).toHaveText(['Nail polish 2999'])
  // Categories without a match disappear, but All still counts the row ticked before the search.
  await expect(list.getByRole('navigation').getByRole('button')).toHaveText(['All 1', /Gifts/])
})

test('a category without an entry for all leads to its first row', async ({ page }) => {
  const list = page.getByTestId('leading')
  await list.getByRole('button', { name: /Gifts/ }).click()
  await expect(list.getByRole('button', { name: '染发膏 2000' })).toBeInViewport()
  await list.getByRole('button', { name: 'Nails' }).click()
  // Choosing a category here scrolls to its first row.
  await expect(list.getByRole('button', { name: '精油 1000' })).toBeInViewport()
})

test('each node of a tree is ticked by itself, or stands for those below', async ({ page }) => {
  const each = page.getByTestId('each')
  const node = (name: string) => each.getByRole('checkbox', { name, exact: true })
  await node('Nails').click()
  await each.getByRole('button', { name: 'Nails' }).click()
  // In this tree a tick on the parent does not spread to its children.
  await expect(node('精油 1000')).not.toBeChecked()
  await expect(each.getByText('100%')).toHaveCount(2)

  const cascade = page.getByTestId('cascade')
  const count = cascade.getByTestId('count')
  const search = cascade.getByRole('searchbox')
  const branch = cascade.getByRole('checkbox', { name: '洗护', exact: true })
  await branch.click()
  await expect(count).toContainText('1000')
  await search.fill('洗发水 6')
  await cascade.getByRole('checkbox', { name: '洗发水 6', exact: true }).click()
  // Unticking one child found by the search leaves 999 of 1000, and the branch becomes mixed.
  await expect(count).toContainText('999')
  await expect(branch).toHaveAttribute('aria-checked', 'mixed')
  // A click on a mixed branch ticks everything below it again.
  await branch.click()
  await expect(count).toContainText('1000')
})
