/*
 * Tests the smaller controls of the gallery, each on a page reduced to one group by the only
 * parameter. The plate keyboard gets the longest test, a chain of edits in which each begins with
 * the plate that the last one left. The others check a few rules each: where the pager stops, what
 * a style starts from, how a language is switched, what Escape closes, and how empty records are
 * shown.
 */
import { expect, test, type Page } from '../support'

const gallery = (page: Page, only: string) => page.goto(`/control_gallery.html?only=${only}`)

test('the plate keyboard follows the cursor, and only Done changes the plate', async ({ page }) => {
  await gallery(page, 'plates')
  const keyboard = page.locator('.keyboard:visible')
  // Types a string key by key, with < standing for the Delete key. The exact match matters, as a
  // plain D would also match Delete.
  const press = async (keys: string) => {
    for (const key of keys) {
      const name = key === '<' ? 'Delete' : key
      await keyboard.locator('.row').getByRole('button', { name, exact: true }).click()
    }
  }
  // The order of the entries matters, since each plate is the result of the entry before. In 5DF
  // the 5 gives 京A12345, D fills the eighth cell and F replaces that D, giving 京A12345F.
  const typings = [
    { plate: '', keys: '京A12345', becomes: '京A12345' }, // the sheets change after the province
    { plate: '京A12345', keys: '<', becomes: '京A1234' },
    { plate: '京A1234', keys: '5DF', becomes: '京A12345F' }, // the last cell is typed anew
    { plate: '京A12345F', keys: '<G', becomes: '京A12345G' },
    { plate: '京A12345G', keys: '<<<', becomes: '京A123' },
    { plate: '京A123', keys: '9', becomes: '京A1239' },
  ]
  const input = page.getByRole('button', { name: 'Plate no.' }).nth(1)
  for (const { plate, keys, becomes } of typings) {
    // An empty plate would leave a space at the end of the expected name, so it is trimmed.
    await expect(input).toHaveAccessibleName(`Plate no. ${plate}`.trim())
    await input.click()
    await press(keys)
    await keyboard.getByRole('button', { name: 'Done' }).click()
    await expect(input).toHaveAccessibleName(`Plate no. ${becomes}`)
  }

  await input.click()
  await press('8')
  // A click outside the keyboard closes it without Done, so the 8 is dropped and the plate stays
  // 京A1239.
  await page.mouse.click(195, 100)
  await expect(keyboard).toHaveCount(0)
  await expect(input).toHaveAccessibleName('Plate no. 京A1239')

  await input.click()
  // Waits for the keyboard, so that Escape is pressed while there is something to close.
  await expect(keyboard.getByRole('button', { name: '9', exact: true }).first()).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(keyboard).toHaveCount(0)
})

test('the pager stops at its ends', async ({ page }) => {
  await gallery(page, 'basics')
  const [pager, empty] = [page.locator('.tessarel-pagination').first(), page.locator('.tessarel-pagination').last()]
  await expect(pager).toContainText('25 rows, 3 pages, Page 1')
  await expect(pager.getByRole('button', { name: 'Previous' })).toBeDisabled()
  // Two presses lead from page 1 to page 3, the last for 25 rows.
  for (let page = 1; page < 3; page++) await pager.getByRole('button', { name: 'Next' }).click()
  await expect(pager).toContainText('Page 3')
  await expect(pager.getByRole('button', { name: 'Next' })).toBeDisabled()
  // Without rows there are no pages at all, and Next must be disabled here too.
  await expect(empty).toContainText('0 rows, 0 pages')
  await expect(empty.getByRole('button', { name: 'Next' })).toBeDisabled()
})

test('a text style starts from the usual one and hands back a copy', async ({ page }) => {
  await gallery(page, 'basics')
  const style = page.getByTestId('style')
  await expect(style).toContainText('{}')
  await page.getByRole('radio', { name: 'Large' }).first().click()
  // One tap turns the empty object into a complete style: the fields that nobody touched are
  // filled in along with the size.
  await expect(style).toContainText('{"size":2,"align":2,"text":"","marginBottom":0}')
})

test('a language is chosen by its own name', async ({ page }) => {
  await gallery(page, 'language')
  await page.getByRole('button', { name: 'Language' }).click()
  await expect(page.getByRole('option', { selected: true })).toHaveText('English')
  await page.getByRole('option', { name: '繁體中文（中國台灣）' }).click()
  // The choice takes effect at once, on the trigger and on the language of the document.
  await expect(page.locator('.trigger')).toHaveText('繁中')
  await expect(page.locator('html')).toHaveAttribute('lang', 'zh-TW')
  await expect(page.getByRole('listbox')).toBeHidden()
})

test('an open filter closes on Escape, which stands for the back key', async ({ page }) => {
  await page.goto('/control_gallery.html?only=layout')
  await page.getByRole('button', { name: 'All orders' }).click()
  await expect(page.getByRole('menuitem', { name: 'Unpaid' })).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(page.getByRole('menu')).toBeHidden()
})

test('controls that are filled from a record take null and an empty list for "nothing yet"', async ({ page }) => {
  await page.goto('/control_gallery.html?only=plates')
  // The exact name picks the control that has no plate in its name. It still draws its eight
  // cells.
  await expect(page.getByRole('button', { name: 'Plate no.', exact: true }).locator('.cell')).toHaveCount(8)
  await page.goto('/control_gallery.html?only=phone')
  await expect(page.getByPlaceholder('Not on record')).toHaveValue('')
  await page.goto('/control_gallery.html?only=calendar')
  // With nothing recorded, the last set of quick dates falls back to This month.
  const period = page.locator('.quick-dates').last().getByRole('button', { pressed: true })
  await expect(period).toHaveText('This month')
})
