/*
 * Playwright tests that drive the app in a browser to park a sale under a service number and then
 * check what the backend holds. Both sign in first, because the store whose parked orders are
 * asked for is read from the session in localStorage. The first test takes one order through
 * parking, resuming, a second parking and deletion; in the second, the answer to a parking goes
 * missing. Both times a single parked order has to remain, whatever was sent twice.
 */
import type { HeldOrderSnapshot } from '@/checkout/held/heldOrder'
import { readEscapedJson } from '@/core/values/percentEscape'
import { accounts } from '@/demo-backend/accounts'
import { answer, ask, expect, logInAs, loseAnswer, open, shown, test, windows } from '../support'

test('parks an order, continues it and parks it again as the same', async ({ page }) => {
  await logInAs(page, accounts.beauty.owner)
  const [{ MemberID, UserName }] = await ask(page, 'App_V2AllMember', { start: 0, length: 1 })
  const sale = await open(page, 'control_gallery', { only: 'held', MemberID })
  await sale.getByRole('button', { name: 'Add a haircut' }).click()
  await sale.getByRole('button', { name: 'Park', exact: true }).click()
  const save = sale.getByRole('button', { name: 'Save' })
  await save.click()
  await expect(page.getByText('Enter a service number', { exact: true }).last()).toBeVisible()
  await sale.getByLabel('Service number', { exact: true }).fill('100')
  await save.click()
  await page.getByRole('button', { name: 'Confirm' }).click()
  // The closing of the window marks the end of the parking. Asking the backend earlier could find
  // no order yet.
  await expect(page.locator('iframe[title="control_gallery"]:not(.gone)')).toHaveCount(0)

  const { storeID } = await page.evaluate(() => JSON.parse(localStorage.getItem('session')!))
  const [parked] = await ask(page, 'APP_MakeOrderStd', { StoreID: storeID, Tag: 0 })
  // The record carries its snapshot as escaped JSON text, so the window gets the decoded form
  // beside the original fields.
  const MakeOrder = { ...parked, JSONData: readEscapedJson<HeldOrderSnapshot>(parked.JSON) }
  const next = await open(page, 'control_gallery', { only: 'held', MakeOrder })
  await next.getByRole('button', { name: 'Resume' }).click()
  const resumed = shown(page, `${UserName} One-time purchase`)
  await expect(resumed.getByText('洗剪吹 Cut')).toBeVisible()
  await resumed.getByRole('button', { name: 'Park', exact: true }).click()
  await expect(resumed.getByRole('dialog').locator('.status-tag')).toHaveText(['100'])
  await expect(resumed.getByLabel('Service number', { exact: true })).toHaveValue('100')
  await resumed.getByLabel('Service number', { exact: true }).fill('101')
  await resumed.getByRole('button', { name: 'Save' }).click()
  await page.getByRole('button', { name: 'Confirm' }).click()

  const list = await open(page, 'order_makeOrder_index')
  const orders = list.getByRole('article')
  // One article with #101 shows that the second parking replaced the first. Had it made a new
  // order, 100 and 101 would both be listed.
  await expect(orders).toHaveCount(1)
  await expect(orders).toContainText('#101')
  await expect(orders).toContainText(UserName)
  await list.getByRole('button', { name: 'Anna', exact: true }).click()
  await expect(orders).toHaveCount(1)
  await orders.getByRole('button', { name: 'Delete' }).click()
  await page.getByRole('button', { name: 'Confirm' }).click()
  await expect(list.getByText('No parked orders')).toBeVisible()
})

test('an order whose parking got no answer waits once, and in a changed version only after a warning', async ({
  page,
}) => {
  await logInAs(page, accounts.beauty.owner)
  const sale = await open(page, 'control_gallery', { only: 'held' })
  await sale.getByRole('button', { name: 'Add a haircut' }).click()
  await sale.getByRole('button', { name: 'Park', exact: true }).click()
  async function parkAs(number: string) {
    await sale.getByLabel('Service number', { exact: true }).fill(number)
    await sale.getByRole('button', { name: 'Save' }).click()
    await answer(page)
  }
  await loseAnswer(page, 'PC_MakeOrderModify')
  await parkAs('100')
  // 101 differs from the 100 that is still unconfirmed, so a warning has to come first. After
  // Cancel the unchanged 100 is sent again, and that closes the window.
  await parkAs('101')
  await expect(page.getByRole('alertdialog')).toContainText('Not confirmed')
  await answer(page, 'Cancel')
  await parkAs('100')
  await expect.poll(() => windows(page)).not.toContain('control_gallery')

  const { storeID } = await page.evaluate(() => JSON.parse(localStorage.getItem('session')!))
  // Matching against an array also checks its length, so the two sendings of 100 must have left
  // one order.
  expect(await ask(page, 'APP_MakeOrderStd', { StoreID: storeID, Tag: 0 })).toMatchObject([{ ServicePaperNO: '100' }])
})
