/*
 * Opens a card sale in a test window, steps through the editing of the card's contents, and takes
 * a numbered screenshot after each step. The pictures are the result to look at; the test itself
 * fails if an element can't be found or tapped.
 */
import { expect, test, type Page } from './test'
import { inPage, openTestWindow, shown } from './inPage'
import { signIn } from './signIn'

const shot = (page: Page, name: string) => page.screenshot({ path: `/tmp/5233/${name}.png` })

test('look', async ({ page }) => {
  await openTestWindow(page, 'below')
  await signIn(page, 'below')
  // The shell keeps the session as JSON text. Its token lets the test ask the API directly for a
  // real card.
  const session = JSON.parse((await inPage(page, 'below', (shell) => shell.prefs.get('session')))!)
  const list = async (name: string) =>
    (await (await page.request.get(`/fastApi/apiGet/query/${name}?Tag=0`, { headers: { Authorization: session.token } })).json()).data.StdQuery
  const cards = await list('APP_V2MDebitCard')
  console.log(cards)
  // One piece at 1000 makes the total 1000, with nothing owed.
  const line = { type: 'debitcard', desc: cards[0].CardDesc, price: 1000, giveAmount: 100, qty: 1, memo: '', total: 1000, arrear: 0, extracharge: 0 }
  await inPage(page, 'below', (shell, pageParam) =>
    shell.windows.openWithBar({ name: 'sale', title: 'Sale', url: 'test_card_sale', pageParam, navigationBar: {} }),
    { key: `${cards[0].CardID}_2`, line })
  // Gives the window time to open and load before the picture is taken.
  await page.waitForTimeout(1500)
  await shot(page, '1')
  await shown(page, 'Sale').getByText('Edit card contents').click()
  await page.waitForTimeout(1500)
  await shot(page, '2')
  const win = shown(page, 'Edit card contents')
  await win.getByRole('button', { name: 'Add or edit' }).click()
  await page.waitForTimeout(600)
  await shot(page, '3')
  await win.getByRole('dialog').getByText('Uses', { exact: true }).first().click()
  await page.waitForTimeout(800)
  await shot(page, '4')
  // A fixed point in the viewport, so it depends on the window size that the test runs with.
  await page.mouse.click(200, 800)
  await page.waitForTimeout(500)
  await win.getByRole('dialog').getByText('Service performance credit').first().click()
  await page.waitForTimeout(800)
  await shot(page, '5')
  await page.mouse.click(200, 830)
  await page.waitForTimeout(500)
  await win.getByRole('button', { name: 'Add', exact: true }).click()
  await page.waitForTimeout(1200)
  await shot(page, '6')
})
