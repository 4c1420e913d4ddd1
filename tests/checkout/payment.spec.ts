/*
 * Checks how an amount due is divided over cash and QR payments, and how tips are added, shared
 * and kept. Most tests store a session and load the gallery page directly with one example; the
 * one about signing up goes through the real sign-in and opens the gallery as a window of the
 * shell. The account decides what is offered: the first merchant has a QR field, the second pays
 * in cash only and is also used for the tips.
 */
import { accounts } from '@/demo-backend/accounts'
import { expect, inPage, shown, signIn, storeSession, test, type Page } from '../support'

const { beauty: mainland } = accounts
const abroad = accounts.shop

/** Opens an example of the gallery for the owner of a merchant. */
async function openExample(page: Page, only: string, { owner }: typeof accounts.beauty) {
  // Stored before the page loads, so that the example starts out signed in.
  await storeSession(page, owner)
  await page.goto(`/control_gallery.html?only=${only}`)
}

const field = (page: Page, label: string) => page.getByLabel(label, { exact: true })
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

test('divides what is due, within what is due', async ({ page }) => {
  await openExample(page, 'pay', mainland)
  await expect(field(page, 'QR payment')).toHaveValue('90')
  await expect(page.getByTestId('pay')).toContainText('"Pay1":0')
  // The click lands on the label, not on the input, and must still move the focus there for the
  // typing to arrive.
  await page.locator('.van-field__label', { hasText: 'Cash' }).click()
  await page.keyboard.type('12.345')
  await field(page, 'QR payment').fill('150')
  // The third decimal is dropped, not rounded: 12.345 becomes 12.34. QR is held to the whole 120,
  // and the cash typed before stays as it was.
  await expect(page.getByTestId('pay')).toContainText('"amount":120,"xianjin":12.34,"qrcode":120')
  await field(page, 'Cash').fill('')
  await field(page, 'Cash').blur()
  await expect(page.getByText('Enter an amount')).toBeVisible()
})

test('takes everything in cash where there are no QR payments', async ({ page }) => {
  await openExample(page, 'pay', abroad)
  await expect(field(page, 'Cash')).toHaveValue('120')
  await expect(field(page, 'QR payment')).toHaveCount(0)
  await button(page, 'The page puts 80 into QR').click()
  // What the page assigns to QR ends up in cash, as there is no QR field to hold it.
  await expect(field(page, 'Cash')).toHaveValue('80')
})

test('asks a merchant to sign up before taking QR payments', async ({ page }) => {
  // Registered before the first navigation, so that no request for the merchant can get past it.
  await page.route('**/dataObject/PC_MerchantInfo*', (route) =>
    route.fulfill({ json: { success: true, data: { LaKaLaMerchantNO: '' } } }),
  )
  await page.goto('/')
  await expect(page.locator('.launch')).toHaveCount(0)
  await signIn(page, 'homeTabs2_index')
  const options = { name: 'pay', title: 'pay', url: 'control_gallery', pageParam: { only: 'pay' } }
  await inPage(page, 'homeTabs2_index', (shell, options) => shell.windows.openWithBar(options), options)
  const sale = shown(page, 'pay')
  const amount = sale.getByLabel('QR payment', { exact: true })
  await expect(amount).toBeDisabled()
  await expect(amount).toHaveValue('0')
  await expect(sale.getByRole('button', { name: 'Enable Now' })).toBeVisible()
  // Without force, Playwright would wait for the disabled field to become enabled and time out.
  // The click has to reach it, because it brings up the explanation.
  await amount.click({ force: true })
  await expect(page.getByText('Enable this service before accepting QR payments.')).toBeVisible()
})

test('adds a tip once, and shares it among those who served', async ({ page }) => {
  await openExample(page, 'tips', abroad)
  const due = page.getByTestId('due')
  await page.getByText('Add tip').click()
  await button(page, '12.50%').click()
  // On 200, a tip of 12.5% is 25. The next choice replaces it: 10% is 20, which gives 220 and not
  // 245.
  await expect(due).toHaveText(/225$/)
  await button(page, '10.00%').click()
  await expect(due).toHaveText(/220$/)
  await field(page, 'Tip').fill('')
  await expect(due).toHaveText(/200$/)
  // A typed tip is an amount, not a percentage: 200 + 10 = 210.
  await field(page, 'Tip').pressSequentially('10')
  await expect(due).toHaveText(/210$/)

  await button(page, 'Check').click()
  // A third of the tip of 10, in whole cents.
  await expect(page.getByTestId('tips')).toContainText('"orderIdx":3,"employeeId":"bo","tipAmount":3.33')
  await field(page, 'An').fill('6')
  await button(page, 'Check').click()
  await expect(page.getByText('The staff amounts must add up to the tip')).toBeVisible()
})

test('marks one quick tip only, also when two come to the same amount', async ({ page }) => {
  await openExample(page, 'tips', abroad)
  await page.getByText('Add tip').click()
  const marked = page.getByRole('button', { pressed: true })
  await expect(marked).toHaveCount(0)
  // Both choices come to 20 on a due amount of 200, so the mark has to follow the button pressed
  // and not the amount.
  for (const choice of ['10.00%', '$20.00']) {
    await button(page, choice).click()
    // The array form demands exactly one marked button, so a mark left on the earlier choice would
    // fail here.
    await expect(marked).toHaveText([choice])
  }
})

test('keeps the quick tips of the merchant', async ({ page }) => {
  await openExample(page, 'tips', abroad)
  await page.getByText('Add tip').click()
  await button(page, 'Manage').click()
  await page.getByRole('button', { name: 'Add quick tip' }).click()
  const save = button(page, 'Save').last()
  // 10.00% is among the quick tips already, so this is refused, and the form stays open for
  // another value.
  await field(page, 'Value').fill('10')
  await save.click()
  await expect(page.getByText('This quick tip already exists')).toBeVisible()
  await field(page, 'Value').fill('5')
  await save.click()
  await expect(page.getByText('Quick tips saved')).toBeVisible()
  const dialog = page.getByRole('dialog', { name: 'Manage quick tips' })
  await dialog.getByRole('button', { name: 'Delete 5.00%' }).press('Enter') // not saved, so it stays
  await dialog.getByRole('button', { name: 'Close', exact: true }).click()
  // 5% of 200 is 10. The button is still there because the deletion was dropped when the dialog
  // closed.
  await button(page, '5.00%').click()
  await expect(page.getByTestId('due')).toHaveText(/210$/)
})
