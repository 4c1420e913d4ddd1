/*
 * Edits the lines of an example order and watches the amount due follow. The example opens in a
 * window of the signed-in app, and one test then changes surcharge, price, notes and quantity in
 * turn. The expected sums carry over from edit to edit, so their order matters.
 */
import { expect, test, type Page } from './test'
import { inPage, shown } from './inPage'
import { signIn } from './signIn'

const HOME = 'homeTabs2_index'

/** Opens an example of the gallery in a window, for somebody who is signed in. */
async function open(page: Page, only: string) {
  await page.goto('/')
  await expect(page.locator('.launch')).toHaveCount(0)
  await signIn(page, HOME)
  const options = { name: 'order', title: 'Order', url: 'control_gallery', pageParam: { only } }
  await inPage(page, HOME, (shell, options) => shell.windows.openWithBar({ ...options, navigationBar: {} }), options)
  return shown(page, 'order')
}

const title = (page: Page, text: string) => expect(page.getByRole('heading', { name: text, exact: true })).toBeVisible()

test('changes the fields of a line within their limits', async ({ page }) => {
  const order = await open(page, 'lines')
  const haircut = order.getByRole('region', { name: 'Haircut' })
  const due = order.getByTestId('due')
  const change = async (field: string, text: string) => {
    await haircut.getByRole('button', { name: field }).click()
    // The keys go to whatever has the focus, so typing before the text box has it would lose them.
    await expect(order.getByRole('textbox').last()).toBeFocused()
    await page.keyboard.type(text)
  }
  await expect(due).toContainText('1125')

  await change('Surcharge/discount', '-130')
  await title(page, 'Surcharge/discount amount')
  // The haircut counts for 100 of the 1125, and a discount can't exceed that: -130 takes off only
  // 100, which leaves 1025.
  await expect(due).toContainText('1025')
  await page.keyboard.press('ControlOrMeta+A')
  await page.keyboard.press('Backspace')
  // With the field empty, Escape brings up the demand for a value instead of leaving. It leaves
  // once -80 is typed, and 1125 - 80 = 1045.
  await page.keyboard.press('Escape')
  await expect(order.getByText('Enter a surcharge or discount')).toBeVisible()
  await page.keyboard.type('-80')
  await page.keyboard.press('Escape')
  await title(page, 'Confirm order')
  await expect(due).toContainText('1045')

  // The discount follows the price down, once the price is typed.
  await haircut.getByRole('switch', { name: 'Use trial price' }).click()
  await expect(haircut).toContainText('$-50.00')
  await expect(due).toContainText('1025')
  await haircut.getByRole('switch', { name: 'Use trial price' }).click()
  await change('Unit price', '200')
  await page.keyboard.press('Escape')
  // The discount stays at the 50 it was lowered to, although the trial price is off again: 1025 +
  // 200 - 50 = 1175.
  await expect(due).toContainText('1175')

  await change('Notes', 'two words ')
  await page.keyboard.press('Escape')
  await expect(haircut).toContainText('two words')

  await order.getByRole('region', { name: 'Massage' }).getByRole('button', { name: 'Quantity' }).click()
  await expect(order.getByRole('textbox').last()).toBeFocused()
  await page.keyboard.type('5')
  await page.keyboard.press('Escape')
  await expect(page.getByText('Maximum quantity: 4')).toBeVisible()
})
