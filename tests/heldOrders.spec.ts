/*
 * Parks an order on a gallery page, resumes it and parks it under another service number, to prove
 * that it stays one and the same order. `open` shows a page over the home, and `parkedOrder`
 * fetches the stored row from the server in the form a sale page expects as its parameter. The
 * list at the end is the evidence.
 */
import { expect, test, type Page } from './test'
import type { HeldOrderSnapshot } from '../checkout/held/heldOrder'
import { readEscapedJson } from '../core/percentEscape'
import { accounts } from '../demo-backend/accounts'
import { inPage, shown } from './inPage'
import { logInAs } from './logIn'

const HOME = 'homeTabs2_index'

/** Opens a page over the home; returns what it shows. */
async function open(page: Page, url: string, pageParam = {}) {
  const options = { name: url, title: url, url, pageParam, navigationBar: {} }
  // The options go in as an argument because the callback runs inside the home's frame, where
  // variables of the test do not exist.
  await inPage(page, HOME, (shell, options) => shell.windows.openWithBar(options), options)
  return shown(page, url)
}

/** The first parked order, as the list hands it to a sale page. */
async function parkedOrder(page: Page) {
  // Needs a finished login, since the token and the store are read from the session the app has
  // stored.
  const { token, storeID } = await page.evaluate(() => JSON.parse(localStorage.getItem('session')!))
  const headers = { Authorization: token }
  const reply = await page.request.get('/fastApi/apiGet/query/APP_MakeOrderStd', {
    params: { StoreID: storeID },
    headers,
  })
  const [order] = (await reply.json()).data.StdQuery
  // The row holds the order as escaped text, so the decoded snapshot is added beside the original
  // fields.
  return { ...order, JSONData: readEscapedJson<HeldOrderSnapshot>(order.JSON) }
}

test('parks an order, continues it and parks it again as the same', async ({ page }) => {
  await logInAs(page, accounts[0]!.owner)
  const sale = await open(page, 'control_gallery', { only: 'held' })
  await sale.getByRole('button', { name: 'Add a haircut' }).click()
  await sale.getByRole('button', { name: 'Park', exact: true }).click()
  const save = sale.getByRole('button', { name: 'Save' })
  // Saved without a number first: the dialog has to refuse and stay open for the 100 that follows.
  await save.click()
  await expect(page.getByText('Enter a service number', { exact: true }).last()).toBeVisible()
  await sale.getByLabel('Service number', { exact: true }).fill('100')
  await save.click()
  await page.getByRole('button', { name: 'Confirm' }).click()
  // Closed windows stay in the page for a while, marked as gone, and are not counted.
  await expect(page.locator('iframe[title="control_gallery"]:not(.gone)')).toHaveCount(0)

  const resumed = await open(page, 'control_gallery', { only: 'held', MakeOrder: await parkedOrder(page) })
  await resumed.getByRole('button', { name: 'Resume' }).click()
  await expect(resumed.getByText('洗剪吹 Cut')).toBeVisible()
  await resumed.getByRole('button', { name: 'Park', exact: true }).click()
  await expect(resumed.getByRole('dialog').locator('.van-tag')).toHaveText(['100'])
  await expect(resumed.getByLabel('Service number', { exact: true })).toHaveValue('100')
  await resumed.getByLabel('Service number', { exact: true }).fill('101')
  await resumed.getByRole('button', { name: 'Save' }).click()
  await page.getByRole('button', { name: 'Confirm' }).click()

  const list = await open(page, 'order_makeOrder_index')
  // One row with #101 means that the second parking replaced the first. Two rows, 100 and 101,
  // would mean a copy.
  await expect(list.getByRole('article')).toHaveCount(1)
  await expect(list.getByRole('article')).toContainText('#101')
  await page.screenshot({ path: '/tmp/5234/list.png' })
})
