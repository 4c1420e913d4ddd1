/*
 * Tests reordering of rows and tiles with real pointer and key events on the gallery's sorting
 * page. Each move starts from the order that the previous one left, so the steps within a test
 * cannot be swapped.
 */
import { expect, pull, test } from '../support'

test.beforeEach(({ page }) => page.goto('/control_gallery.html?only=sorting'))

test('rows move by their handle, with the finger and with the arrow keys', async ({ page }) => {
  const rows = page.locator('.van-cell__title')
  const handles = page.getByRole('button', { name: 'Reorder' })
  // The final row is matched by its beginning and must stay last through every move.
  const order = async (...names: string[]) => expect(rows).toHaveText([...names, /^A table/])

  await rows.first().dragTo(rows.nth(2))
  await order('Window', 'Bar', 'Garden')

  // Measured before the drag, because rows may shift while one is being moved.
  const target = (await rows.nth(2).boundingBox())!
  await handles.first().hover()
  await page.mouse.down()
  await page.mouse.move(target.x + 300, target.y + 10, { steps: 5 })
  await page.mouse.move(target.x + 300, target.y + target.height, { steps: 5 })
  await page.mouse.up()
  await order('Bar', 'Garden', 'Window')

  await handles.nth(2).focus()
  // From third place two presses reach the top, the third has nowhere to go, and ArrowDown leads
  // to second place.
  for (const key of ['ArrowUp', 'ArrowUp', 'ArrowUp', 'ArrowDown']) await page.keyboard.press(key)
  await order('Bar', 'Window', 'Garden')
  await expect(handles.nth(1)).toBeFocused()
})

test('tiles can still be dragged after a finger has scrolled across them', async ({ page }) => {
  // The low window makes the page long enough to scroll.
  await page.setViewportSize({ width: 390, height: 300 })
  const tiles = page.locator('.tiles .van-button')
  await tiles.last().scrollIntoViewIfNeeded()
  const { y, height } = (await tiles.nth(1).boundingBox())!
  await pull(page, y + height / 2, 60)
  // A larger y shows that the pull scrolled the page and did not pick up the tile.
  await expect.poll(async () => (await tiles.nth(1).boundingBox())!.y).toBeGreaterThan(y)

  await tiles.first().dragTo(tiles.nth(2))
  await expect(tiles).toHaveText(['Members', 'Stock', 'Sales', 'Reports', 'Staff'])
})
