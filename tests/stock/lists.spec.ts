/*
 * Goes through the stock pages of a shop, from warehouses and documents to batches and alerts, and
 * compares them with the data behind them. Tests read or prepare data with `ask` and `post`, then
 * work on the screen as a user would. Failures are arranged with `loseRequest` and `loseAnswer`
 * before the step that they should hit. Most expected figures are read from the data and not
 * written down here.
 */
import type { Page } from '@playwright/test'
import { accounts } from '@/demo-backend/accounts'
import { answer, ask, audit, currentSession, expect, front, logInAs, loseAnswer, loseRequest } from '../support'
import { open, post, postsOf, pressBack, tap, test, toast } from '../support'

const cards = (page: Page) => front(page).getByRole('article')
const field = (page: Page, name: string) => front(page).getByRole('textbox', { name })
const choose = (page: Page, name: string) => front(page).getByRole('option', { name }).click()

/**
 * These fields are filled through the keypad on the screen, one tap for each digit.
 */
async function typeKeys(page: Page, digits: string) {
  for (const digit of digits) await tap(page, digit)
}

test.beforeEach(({ page }) => logInAs(page, accounts.shop.owner))

test('warehouses are added, paged and deleted', async ({ page }) => {
  const { storeID: StoreID } = await currentSession(page)
  const { length } = await ask(page, 'APP_StockStorageStd', { StoreID })
  // Fills up to exactly 20 warehouses, one full page. With 3 at the start, 17 are added, `Shelf 3`
  // to `Shelf 19`.
  for (let count = length; count < 20; count++) {
    await post(page, 'APP_StockStorageModify', { UpdateFlag: 'I', StoreID, StockDesc: `Shelf ${count}` })
  }
  await open(page, 'stock_storage_list')
  await expect(cards(page)).toHaveCount(20)
  // Twenty entries fit on one page, so no page navigation may appear. The next warehouse makes the
  // second page.
  await expect(front(page).getByRole('navigation')).toHaveCount(0)

  await answer(page, 'Add warehouse')
  // A name of blanks only counts as empty and must be refused.
  await field(page, 'Warehouse name').fill('  ')
  await tap(page, 'Save')
  await expect(front(page).getByText('Enter a warehouse name')).toBeVisible()
  await field(page, 'Warehouse name').fill(' Cellar ')
  await answer(page, 'More')
  await page.getByText('Save', { exact: true }).click()

  await tap(page, '2')
  await expect(cards(page)).toHaveCount(1)
  await tap(page, 'Cellar')
  await tap(page, 'Delete')
  await answer(page)
  // The second page has lost its only entry, so the list must return to the first page and not
  // stay on an empty one.
  await expect(cards(page)).toHaveCount(20)
  await expect(front(page).getByRole('navigation')).toHaveCount(0)
})

test('document lists filter by state and warehouse, recover from a failure, and open the editor', async ({ page }) => {
  await loseRequest(page, 'APP_StockTransStd')
  await open(page, 'stock_trans_list')
  await tap(page, 'Try again')
  await expect(cards(page)).toHaveCount(3)
  await front(page).getByRole('button', { name: 'All statuses' }).click()
  await choose(page, 'To be received')
  // An array with one pattern demands exactly one card, so this also proves that the others are
  // filtered out.
  await expect(cards(page)).toHaveText([/To be received/])
  await expect(front(page).getByText('Documents 1')).toBeVisible()
  await front(page).getByRole('button', { name: 'All receiving warehouses' }).click()
  await choose(page, 'Main warehouse')
  await expect(front(page).getByText('No stock transfers in this period')).toBeVisible()

  await open(page, 'stock_adjust_list')
  await front(page).getByRole('button', { name: 'Status · All' }).click()
  await choose(page, 'Voided')
  await expect(cards(page)).toHaveText([/Voided/])
  // Read before the tap, so that the details can be matched with the very document that was
  // chosen.
  const number = await cards(page).getByRole('heading').innerText()
  await cards(page).click()
  await expect(page.getByText('Stock adjustment details')).toBeVisible()
  await expect(front(page).getByText(number)).toBeVisible()
})

test('a batch is corrected once despite a lost answer, and shows in both logs', async ({ page }) => {
  const batches = await ask(page, 'APP_StockBatchInfoStd')
  const { GoodsDesc, StockQty } = batches.find((batch) => batch.StockDesc === 'Main warehouse' && !batch.BatchNO)
  // Made before the page is open, which works because a locator is looked up anew at each use.
  const card = cards(page).filter({ hasText: 'Main warehouse' })

  await open(page, 'stock_inventory_goods_list')
  await front(page).getByRole('searchbox').fill(GoodsDesc)
  await tap(page, 'Search')
  await tap(page, 'By warehouse')
  // The name and the quantity stand in neighbouring elements, so their texts join without a space.
  await expect(front(page).getByRole('dialog', { name: 'By warehouse' })).toContainText(`Main warehouse${StockQty}`)
  await expect(front(page).getByRole('switch')).toBeChecked()
  await pressBack(page)
  await tap(page, 'Batch stock')
  await expect(front(page).getByRole('switch')).toBeChecked()
  await front(page).getByRole('switch').click()
  await expect(front(page).getByText('All batches are shown')).toBeVisible()
  await card.getByRole('button', { name: 'Edit batch' }).click()

  await field(page, 'Batch number').click()
  await typeKeys(page, '77')
  await field(page, 'Production date').click()
  // 30 February has the right number of digits but does not exist. Two deletions leave `202602`,
  // and `28` then makes it 2026-02-28.
  await typeKeys(page, '20260230')
  await tap(page, 'Done')
  await tap(page, 'Save')
  await expect(toast(page, 'Production date: this date does not exist')).toBeVisible()
  await tap(page, 'Delete')
  await tap(page, 'Delete')
  await typeKeys(page, '28')
  await tap(page, 'Done')

  // Only the answer is lost, so the first attempt may already have changed the batch. The second
  // one must not change it again.
  await loseAnswer(page, 'APP_StockBatchInfoModify')
  await tap(page, 'Save')
  await answer(page)
  await page.getByRole('alertdialog').getByRole('button').last().click()
  await tap(page, 'Save')
  await answer(page)
  await expect(card).toContainText(/Batch 77\s*Produced 2026-02-28/)

  await card.getByRole('button', { name: 'Stock log' }).click()
  // Exactly one entry with the full quantity may be in the log; a correction booked twice would
  // show two.
  await expect(cards(page)).toHaveText([new RegExp(`\\+${StockQty}.*Batch change`)])
  await pressBack(page)
  await card.getByRole('button', { name: 'Changes' }).click()
  await expect(cards(page)).toHaveText([/Old batch\s*Default.*New batch\s*77/])
  expect(await audit(page)).toEqual([])
})

test('whoever makes one batch of two is told so before', async ({ page }) => {
  async function jam() {
    const batches = await ask(page, 'APP_StockBatchInfoStd', { GoodsDesc: 'Wild blueberry jam', HasStockQty: 1 })
    return batches.filter(({ StockDesc }) => StockDesc.includes('Old Port'))
  }
  // The test needs two batches of this product in stock at this place.
  const [one, other] = await jam()
  const { StockNO, GoodsID, ProduceDate, ExpireDate, StockQty } = other
  // The first batch gets the dates of the other and its number without the last character. The two
  // then differ by one key, which the test types below.
  const BatchNO = other.BatchNO.slice(0, -1)
  await post(page, 'APP_StockBatchInfoModify', {
    ...{ StockNO, GoodsID, OldBatchNO: one.BatchNO, OldProduceDate: one.ProduceDate, OldExpireDate: one.ExpireDate },
    ...{ NewBatchNO: BatchNO, NewProduceDate: ProduceDate, NewExpireDate: ExpireDate },
  })
  // `BatchNO` stands after the spread, so the editor opens the first batch under its new number
  // and not the other.
  await open(page, 'stock_inventory_batch_edit', { ...other, BatchNO })
  await field(page, 'Batch number').click()
  await typeKeys(page, other.BatchNO.slice(-1))
  await tap(page, 'Done')
  await tap(page, 'Save')
  await expect(page.getByText(`with ${StockQty} in stock. Merge the two?`)).toBeVisible()
  await answer(page)
  await expect(toast(page, 'Saved successfully')).toBeVisible()
  // The array must match in length too: one batch is left and holds both quantities, such as 5 + 8
  // = 13.
  expect(await jam()).toMatchObject([{ BatchNO: other.BatchNO, StockQty: one.StockQty + StockQty }])
})

test('a reply without rows is an empty list', async ({ page }) => {
  // Only these requests get `null` in place of rows. The list of goods still loads, so there is a
  // button to tap.
  await page.route(/APP_Stock(LogStd|InventoryGoodsStocksStd|StorageSelect)/, (route) =>
    route.fulfill({ json: { success: true, data: { StdQuery: null } } }),
  )
  const empty = (name: string) => front(page).getByRole('dialog').getByText(name)
  await open(page, 'stock_inventory_goods_list')
  await front(page).getByRole('button', { name: 'By warehouse' }).first().click()
  await expect(empty('No stock in any warehouse')).toBeVisible()
  await open(page, 'stock_log_list')
  await expect(front(page).getByText('No stock changes in the last 30 days')).toBeVisible()
  await open(page, 'stock_out_list')
  await front(page).getByRole('button', { name: 'All warehouses' }).click()
  await expect(empty('No warehouses found')).toBeVisible()
})

test('stock alerts name a purchase price only to those who may see it', async ({ page }) => {
  await open(page, 'stock_inventory_warning_list')
  await expect(cards(page).first()).toContainText('Purchase price')
  await logInAs(page, accounts.shop.employee)
  await open(page, 'stock_inventory_warning_list')
  // Waits for a filled card first, so that the missing price is not merely one that has yet to
  // load.
  await expect(cards(page).first()).toContainText('Supplier')
  await expect(cards(page).first()).not.toContainText('Purchase price')
})

test('the owner sets the expiry alert, and the list works without it', async ({ page }) => {
  // Collects from the start, so that the last check also covers the attempts that must not send
  // anything.
  const posts = postsOf(page, 'APP_MerchantConfigModify')
  // Without the setting, the list of goods that expire soon must still appear; `Try again` then
  // fetches the setting.
  await loseRequest(page, 'APP_MerchantConfig')
  await open(page, 'stock_inventory_expire_warning_list')
  await front(page).getByRole('tab', { name: 'Expiring soon' }).click()
  await expect(cards(page).first()).toContainText('Expiring soon')
  await tap(page, 'Try again')

  await front(page).getByRole('button', { name: 'Days before the expiry date: 30' }).click()
  await field(page, 'Expiry alert').fill('')
  await tap(page, 'Save')
  await expect(toast(page, 'Enter the number of days')).toBeVisible()
  // Half a day is cut down to `0`, as the request below shows. An alert of 0 days leaves no card
  // with days to go.
  await field(page, 'Expiry alert').fill('0.5')
  await tap(page, 'Save')
  await expect(cards(page).filter({ hasText: /Days left: [1-9]/ })).toHaveCount(0)
  await expect(field(page, 'Expiry alert')).toBeHidden()
  // A single request proves that the empty field was stopped before it was sent.
  expect(posts).toEqual([{ Code: ['StockBatchNearExpireDays'], Value: ['0'], ServiceTag: '' }])
})
