/*
 * Tries the part of a sale that deals with the customer: the signature, the details of a walk-in,
 * and the card with which a member pays. Each test is signed in first and then opens the gallery
 * with just this part. A MemberID makes the customer a member, and without one the sale is for a
 * walk-in. What the part reports to the sale is read from the element with the test ID “answer”.
 */
import { accounts } from '@/demo-backend/accounts'
import { ask, expect, inPage, logInAs, shown, test, type Page } from '../support'

test.beforeEach(({ page }) => logInAs(page, accounts.beauty.owner))

/** The parts of a sale that concern the customer. */
async function openCustomer(page: Page, MemberID = '') {
  const options = { name: 'sale', title: 'sale', url: 'control_gallery', pageParam: { only: 'customer', MemberID } }
  await inPage(page, 'homeTabs2_index', (shell, options) => shell.windows.openWithBar(options), options)
  return shown(page, 'sale')
}

test('keeps the customer’s signature as a picture', async ({ page }) => {
  const sale = await openCustomer(page)
  await sale.getByRole('button', { name: 'Sign' }).click()
  const confirm = sale.getByRole('button', { name: 'Confirm' })
  await confirm.click()
  await expect(page.getByText('Please add a signature first')).toBeVisible()
  // Puts the mouse on the canvas first, so that the stroke begins there. The steps add moves in
  // between, as a real hand would.
  await sale.locator('canvas').hover({ position: { x: 50, y: 100 } })
  await page.mouse.down()
  await page.mouse.move(250, 500, { steps: 10 })
  await page.mouse.move(320, 380, { steps: 10 })
  await page.mouse.up()
  await confirm.click()
  await expect(confirm).toBeHidden()
  const picture = sale.getByRole('img', { name: 'Signature' })
  // The width is 0 until the picture has loaded, so it is polled.
  await expect.poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBe(390)
})

test('asks who a walk-in customer is, until the merchant no longer wants to know', async ({ page }) => {
  const sale = await openCustomer(page)
  const check = sale.getByRole('button', { name: 'Check the customer' })
  await check.click()
  await expect(sale.getByText('Enter a mobile number')).toBeVisible()
  await expect(sale.getByTestId('answer')).toContainText('incomplete')
  await sale.getByLabel('Name').fill('Mia')
  await sale.getByLabel('Mobile number').fill('13812345678')
  await check.click()
  await expect(sale.getByTestId('answer')).toHaveText(/Answercomplete/)

  const record = sale.getByRole('checkbox', { name: 'Save guest information' })
  // Asks the backend again on each call, so a poll sees the setting change as soon as it is saved.
  const stored = async () => {
    const settings = await ask(page, 'App_V2Config')
    return settings.find(({ Code }) => Code === 'OutsiderUserInfo').Value
  }
  await expect(record).toBeChecked()
  // The tap brings up a question, and the tick changes with its answer, both when switching off
  // and on.
  await record.click()
  await page.getByRole('button', { name: 'Stop saving' }).click()
  await expect(record).not.toBeChecked()
  await expect.poll(stored).toBe('0')
  await record.click()
  await page.getByRole('button', { name: 'Keep saving' }).click()
  await expect(record).toBeChecked()
  await expect.poll(stored).toBe('1')
})

test('lets a member choose the card that pays', async ({ page }) => {
  const members = await ask(page, 'App_V2AllMember', { start: 0, length: 100 })
  // A balance above zero makes sure that the member has a prepaid card to choose.
  const { MemberID } = members.find(({ DebitCard_Balance }) => DebitCard_Balance > 0)
  const [card] = await ask(page, 'APP_MemberDebitCard', { MemberID })
  const sale = await openCustomer(page, MemberID)
  const choose = sale.getByRole('button', { name: 'Choose a card' })
  await choose.click()
  await expect(sale.getByText('Select a prepaid card')).toBeVisible()
  await sale.getByRole('button', { name: card.CardDesc }).first().click()
  // Cards can share a name, so the answer is checked by the card's ID together with its Idx.
  await expect(sale.getByTestId('answer')).toContainText(`${card.CardID}_${card.Idx}`)
  await choose.click()
  await expect(sale.getByText('Select a prepaid card')).toBeVisible()
  // Leaving the list without a choice also takes back the card chosen before.
  await page.keyboard.press('Escape')
  await expect(sale.getByTestId('answer')).toContainText('no card')
})
