/*
 * Drives the order lines of the control gallery as a signed-in user would, from changing amounts
 * and sharing earnings to crediting stations and deleting a line. Each test opens its own example
 * in a window of the shell and gets back a frame locator for the sheet in front. What the example
 * draws is looked up through that locator, while headings, messages and confirmations are looked
 * up on the page itself, because page locators do not reach into iframes. The steps of a test
 * build on each other: later totals depend on the edits before them.
 */
import { accounts } from '@/demo-backend/accounts'
import { expect, HOME, inPage, logInAs, test, type Page } from '../support'

/** Opens an example of the gallery in a window, for somebody who is signed in. */
async function openExample(page: Page, only: string) {
  // The gallery is opened as a window from HOME, so the shell has to be signed in first.
  await logInAs(page, accounts.beauty.owner)
  const options = { name: 'order', title: 'Order', url: 'control_gallery', pageParam: { only } }
  await inPage(page, HOME, (shell, options) => shell.windows.openWithBar({ ...options, navigationBar: {} }), options)
  // Its title changes with what is open in there.
  return page.frameLocator(`iframe.sheet:not(.gone, .covered, .hidden, [title=${HOME}])`)
}

const title = (page: Page, text: string) => expect(page.getByRole('heading', { name: text, exact: true })).toBeVisible()

test('changes the fields of a line within their limits', async ({ page }) => {
  const order = await openExample(page, 'lines')
  const haircut = order.getByRole('region', { name: 'Haircut' })
  const due = order.getByTestId('due')
  // The keyboard types into whatever has the focus, so the new field must have it before the first
  // key, or the text would go elsewhere.
  const change = async (field: string, text: string) => {
    await haircut.getByRole('button', { name: field }).click()
    await expect(order.getByRole('textbox').last()).toBeFocused()
    await page.keyboard.type(text)
  }
  await expect(due).toContainText('1125')

  await change('Surcharge/discount', '-130')
  await title(page, 'Surcharge/discount amount')
  // Only 100 of the typed 130 comes off: 1125 - 100 = 1025.
  await expect(due).toContainText('1025')
  await page.keyboard.press('ControlOrMeta+A')
  await page.keyboard.press('Backspace')
  await page.keyboard.press('Escape')
  // An empty amount is refused and the field keeps the focus, which is why the next text can be
  // typed without a click. Then 1125 - 80 = 1045.
  await expect(order.getByText('Enter a surcharge or discount')).toBeVisible()
  await page.keyboard.type('-80')
  await page.keyboard.press('Escape')
  await title(page, 'Confirm order')
  await expect(due).toContainText('1045')

  // The discount follows the price down, once the price is typed.
  await haircut.getByRole('switch', { name: 'Use trial price' }).click()
  // The discount of 80 shrinks to 50 with the trial price, and the total is the same 1025 as with
  // the largest discount before.
  await expect(haircut).toContainText('-¥50.00')
  await expect(due).toContainText('1025')
  await haircut.getByRole('switch', { name: 'Use trial price' }).click()
  await change('Unit price', '200')
  await page.keyboard.press('Escape')
  // The discount stays at 50 when the trial price is switched off, so the line adds 200 - 50 = 150
  // to the 1025 of the rest.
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

test('shares what a line earns among those who are ticked', async ({ page }) => {
  const order = await openExample(page, 'lines')
  const haircut = order.getByRole('region', { name: 'Haircut' })
  await haircut.getByRole('button', { name: 'Staff member' }).click()
  await order.getByRole('button', { name: 'Add another staff member' }).click()
  await order.getByRole('checkbox', { name: '许念' }).click()
  await title(page, 'Select staff member')
  await page.keyboard.press('Escape')
  // Escape leads back one step, from the selection to the shares, and does not close the whole
  // window.
  await title(page, 'Staff member')

  const shares = order.getByRole('textbox', { name: 'Sales performance' })
  await expect(shares).toHaveCount(2)
  // Two people share 10.00 equally, 5 each. With 6 + 5 = 11 the total is too high, and the message
  // appears once, not once for each field.
  await expect(shares.first()).toHaveValue('5')
  await shares.first().fill('6')
  await expect(order.getByText('Total Sales performance cannot exceed 10.00')).toHaveCount(1)
  // Escape must not leave while the total is too high, so the shares are still there to be
  // corrected. A total of exactly 10 is accepted.
  await page.keyboard.press('Escape')
  await expect(shares.first()).toBeVisible()
  await shares.first().fill('5')
  await expect(order.getByText('Total Sales performance cannot exceed 10.00')).toHaveCount(0)

  await order.getByRole('checkbox', { name: 'Assigned customer' }).last().click()
  await expect(order.getByRole('textbox', { name: 'Assigned service performance' })).toHaveValue('15')

  // Whoever is left shares everything; and somebody has to be.
  const confirm = page.getByRole('button', { name: 'Confirm' })
  await order.getByRole('button', { name: 'Delete' }).last().click()
  await confirm.click()
  // Besides the value, this proves that one share is left, since the assertion fails when the
  // locator matches several fields.
  await expect(shares).toHaveValue('10')
  await order.getByRole('button', { name: 'Delete' }).last().click()
  await confirm.click()
  await expect(shares).toHaveCount(0)
  // Without anybody left the window refuses to close: the message appears and the button to add
  // somebody stays.
  await page.keyboard.press('Escape')
  await expect(page.getByText('Please select a staff member')).toBeVisible()
  await expect(order.getByRole('button', { name: 'Add another staff member' })).toBeVisible()
})

test('credits the stations of a service', async ({ page }) => {
  const order = await openExample(page, 'stations')
  await order.getByRole('button', { name: 'Add a service' }).click()
  const popup = order.getByRole('dialog')
  // Confirming with nobody chosen is refused, and the popup stays open for the choices that
  // follow.
  await popup.getByRole('button', { name: 'Confirm' }).click()
  await expect(page.getByText('Please select a staff member')).toBeVisible()
  await popup.getByRole('region', { name: 'Senior technician' }).getByRole('button', { name: '许念' }).click()
  // Ticked before the junior technician is chosen, because the locator spans the whole popup and a
  // click fails when it matches more than one box.
  await popup.getByRole('checkbox', { name: 'Assigned customer' }).click()
  await popup.getByRole('region', { name: 'Junior technician' }).getByRole('button', { name: '苏言' }).click()
  await popup.getByRole('button', { name: 'Confirm' }).click()
  await expect(popup).toBeHidden()

  const senior = order.getByRole('region', { name: 'Senior technician' })
  await expect(senior.getByRole('textbox', { name: 'Assigned service performance' })).toHaveValue('50')
  const junior = order.getByRole('region', { name: 'Junior technician' })
  await expect(junior.getByRole('textbox', { name: 'Cash commission' })).toHaveValue('10')
})

test('deletes a line, and takes back the content of a card', async ({ page }) => {
  const order = await openExample(page, 'lines')
  await order.getByRole('region', { name: 'Shampoo' }).getByRole('button', { name: 'Delete' }).click()
  await page.getByRole('button', { name: 'Confirm' }).click()
  await expect(order.getByTestId('removed')).toContainText('goods_3 goods')
  await expect(order.getByRole('region', { name: 'Shampoo' })).toHaveCount(0)

  await order.getByRole('button', { name: 'Edit card contents' }).click()
  await title(page, 'Edit card contents')
  // Sends the same content for two cards, 99 and 12, from the window of HOME. The price is handed
  // over as an argument, because the callback runs in the browser and cannot see the variables of
  // the test.
  const send = (price: number) =>
    inPage(
      page,
      HOME,
      (shell, price) => {
        const line = { type: 'debitcard', desc: 'Gold card', qty: 1, price, arrear: 0, memo: '', CardIdx: '1' }
        shell.events.send('debitcard_content_modify', { ...line, CardID: '99' })
        shell.events.send('debitcard_content_modify', { ...line, CardID: '12' })
      },
      price,
    )
  await send(500)
  await send(600)
  await inPage(page, 'Edit card contents', (shell) => shell.windows.close())
  // Read after both prices were sent and the window was closed, so it is the total that remains
  // once the editing is over.
  await expect(order.getByTestId('due')).toContainText('700')
})
