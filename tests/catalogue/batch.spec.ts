/*
 * Drives the batch screens for goods and services, from prices and display order to deletion,
 * tracking and sale status. Each test logs in, reads a list from the backend and picks its rows
 * from that, so no product name is fixed here. It then acts on the screen and compares the screen,
 * a fresh list or the recorded posts with what it read. Requests that should fail are set up ahead
 * of the step that sends them.
 */
import { accounts } from '@/demo-backend/accounts'
import { answer, ask, expect, front, logInAs, loseRequest, open, post, postsOf, pressBack } from '../support'
import { scanWithGun, tap, test, toast, windows, type Page } from '../support'

/**
 * The editor's name completes the page name: 'price' gives
 * data_setting_goods_goods_batch_price_index.
 */
const goodsPage = (editor: string) => `data_setting_goods_goods_batch_${editor}_index`
const servicePage = (editor: string) => `data_setting_goods_service_batch_${editor}_index`

/**
 * Tag 0 lists what is on sale, and 1 what is off sale.
 */
const listGoods = (page: Page, Tag = 0) => ask(page, 'APP_V2MGoods', { Tag })
const listServices = (page: Page, Tag = 0) => ask(page, 'APP_V2MService', { Tag })

/**
 * The name must match exactly, or a product whose name is part of a longer one would find two rows
 * and the click would fail.
 */
const row = (page: Page, name: string) =>
  front(page)
    .getByRole('checkbox')
    .filter({ has: front(page).getByText(name, { exact: true }) })
const field = (page: Page, name: string, label: string) =>
  front(page).getByRole('group', { name, exact: true }).getByLabel(label)
const showTab = (page: Page, name: string) => front(page).getByRole('tab', { name }).click()
const search = (page: Page, text: string) => front(page).getByRole('searchbox').first().fill(text)
const category = (page: Page, name: string) => front(page).getByRole('navigation').getByRole('button', { name })

async function tick(page: Page, ...names: string[]) {
  for (const name of names) await row(page, name).click()
}

/**
 * The question is checked before it is answered, as it is gone afterwards. Waiting for the closing
 * message keeps the caller from reading the backend before the change is made.
 */
async function agree(page: Page, question: string | RegExp, done: string) {
  await expect(page.getByText(question)).toBeVisible()
  await answer(page)
  await expect(front(page).getByText(done)).toBeVisible()
}

test('a batch price change shows at the till', async ({ page }) => {
  await logInAs(page, accounts.shop.owner)
  const before = await listGoods(page)
  // The product needs a barcode, because the same code is searched for here and scanned at the
  // till later.
  const goods = before.find(({ Barcode }) => Barcode)
  await open(page, 'data_setting_goods_goods_batch_index')
  await front(page).getByText('Change prices').click()
  await search(page, goods.Barcode)

  // The selling price is reached by the keyboard, without a tap.
  await field(page, goods.GoodsDesc, 'List price').fill('90')
  await page.keyboard.press('Tab')
  // The field already holds a price, so the test passes only if the typed digits replace it and
  // are not added to it.
  await page.keyboard.type('77.35')
  await tap(page, 'Save prices')
  await agree(page, 'Save the price changes for 1 products?', 'Changes saved')
  // Every other row must come back unchanged, which catches a save that touches more than the
  // edited product.
  const others = (rows: typeof before) => rows.filter(({ GoodsID }) => GoodsID !== goods.GoodsID)
  const after = await listGoods(page)
  expect(after).toContainEqual(expect.objectContaining({ GoodsID: goods.GoodsID, OrigPrice: 90, Price: 77.35 }))
  expect(others(after)).toEqual(others(before))

  await pressBack(page)
  // The page may take a moment to close, so the window list is polled before the till is opened.
  await expect.poll(() => windows(page)).not.toContain(goodsPage('price'))
  await open(page, 'order_quick_goods_add_index')
  // This text shows that the till is drawn and empty; a scan sent earlier might reach no page that
  // listens.
  await expect(front(page).getByText('No products yet')).toBeVisible()
  await scanWithGun(page, goods.Barcode)
  await expect(front(page).getByRole('listitem').filter({ hasText: goods.GoodsDesc })).toContainText('77.35')
})

test('price edits outlive a change of tab, a failed save and the back key', async ({ page }) => {
  await logInAs(page, accounts.salon.owner)
  const [first, second, resting] = await listServices(page)
  // One service goes off sale before the page opens, so that the edits below are spread over both
  // tabs.
  await post(page, 'APP_ServiceTagBatchModify', { ProjectID: [resting.ProjectID], Tag: 1 })
  const posts = postsOf(page, 'APP_ServicePriceBatchModify')
  await open(page, servicePage('price'))

  await field(page, second.ProjectDesc, 'Selling price').fill('1')
  // Putting the old price back undoes the edit: a row counts as changed by its value, not by
  // having been typed in, so the save is refused.
  await field(page, second.ProjectDesc, 'Selling price').fill(String(second.Price))
  await tap(page, 'Save prices')
  await expect(toast(page, 'Change at least one service price first')).toBeVisible()

  await field(page, first.ProjectDesc, 'Selling price').fill('12.5')
  await showTab(page, 'Off sale')
  // An emptied price is a change too, and is sent as 0.
  await field(page, resting.ProjectDesc, 'Selling price').fill('')
  await showTab(page, 'On sale')
  await expect(field(page, first.ProjectDesc, 'Selling price')).toHaveValue('12.5')
  // The count covers both tabs: the 12.5 on this one and the emptied price on the other.
  await expect(category(page, 'All')).toHaveText('All 2')

  await loseRequest(page, 'APP_ServicePriceBatchModify')
  await tap(page, 'Save prices')
  await answer(page)
  await expect(toast(page, /network/i)).toBeVisible()
  await pressBack(page)
  await expect(page.getByText('Unsaved changes will be lost')).toBeVisible()
  // Cancel keeps the page and its edits, which the second save needs.
  await answer(page, 'Cancel')

  await tap(page, 'Save prices')
  await agree(page, 'Save the price changes for 2 services?', 'Changes saved')
  // The three arrays run in parallel, one position for each changed service. The service whose
  // price was put back is absent. The lost post is recorded as well, so the same form is expected
  // twice: the failure has neither dropped nor doubled an edit.
  const form = {
    ProjectID: [first.ProjectID, resting.ProjectID],
    FirstPrice: [first.FirstPrice, resting.FirstPrice],
    Price: [12.5, 0],
  }
  expect(posts).toEqual([form, form])
  // With the edits saved, the count goes away.
  await expect(category(page, 'All')).toHaveText('All')
})

test('a product that a colleague has deleted is named, and the other new prices are saved', async ({ page }) => {
  await logInAs(page, accounts.shop.owner)
  const [first, second] = await listGoods(page)
  await open(page, goodsPage('price'))
  await field(page, first.GoodsDesc, 'Selling price').fill('7.7')
  await field(page, second.GoodsDesc, 'Selling price').fill('8.8')
  // The product is deleted behind the page's back, after both prices are typed, so the page still
  // shows it and sends its price.
  await post(page, 'APP_GoodsBatchDelete', { GoodsID: [first.GoodsID] })
  await tap(page, 'Save prices')
  // This answer confirms the save; the one within agree acknowledges the report about the missing
  // product.
  await answer(page)
  await agree(page, `not saved: ${first.GoodsDesc}`, 'Changes saved')
  expect((await listGoods(page)).find(({ GoodsID }) => GoodsID === second.GoodsID).Price).toBe(8.8)
  await expect(front(page).getByRole('group', { name: first.GoodsDesc, exact: true })).toHaveCount(0)
})

test('a new display order moves the row, also after a failed reload', async ({ page }) => {
  await logInAs(page, accounts.shop.owner)
  const [first, second] = await listGoods(page)
  await open(page, goodsPage('sort'))
  await field(page, first.GoodsDesc, 'Display order').fill('999')
  // The row has been filled by now, so the list is loaded and the next request for it is the
  // reload after the save. The save itself gets through, and trying again has only to fetch the
  // list.
  await loseRequest(page, 'APP_V2MGoods')
  await tap(page, 'Save display order')
  await answer(page)
  const retry = front(page).getByRole('button', { name: 'Try again' })
  await expect(retry).toBeVisible()
  await expect(field(page, first.GoodsDesc, 'Display order')).toHaveValue('999')
  await retry.click()
  // At 999 the first product sinks below the second, which now leads the list.
  await expect(front(page).getByRole('group').first()).toHaveAccessibleName(second.GoodsDesc)
})

test('deletes what is ticked, including rows that the search or the category hides', async ({ page }) => {
  await logInAs(page, accounts.shop.owner)
  const before = await listGoods(page)
  const [first] = before
  const last = before.at(-1)
  // The expected count adds one to this category, so the first product must belong to another one.
  const lastCategory = before.filter(({ CateNO }) => CateNO === last.CateNO)
  await open(page, goodsPage('delete'))
  await tick(page, first.GoodsDesc)
  await showTab(page, 'Off sale')
  // The tick made on the other tab doesn't carry over, so nothing is selected here.
  await tap(page, 'Delete products')
  await expect(toast(page, 'Select at least one product first')).toBeVisible()

  await showTab(page, 'On sale')
  // The change of tab has cleared the earlier tick. Had it survived, this click would remove it
  // and the count below would be one short.
  await tick(page, first.GoodsDesc)
  await category(page, last.CateDesc).click()
  // Ticks just the rows of the chosen category, as the count on its button confirms.
  await tick(page, 'Select all')
  await expect(category(page, last.CateDesc)).toHaveText(`${last.CateDesc} ${lastCategory.length}`)
  // Hides every row, yet the selection stays: with four products in the category, the question
  // must speak of five.
  await search(page, 'nothing like this')
  await expect(front(page).getByText('No products found')).toBeVisible()
  await tap(page, 'Delete products')
  await agree(page, `Permanently delete the ${lastCategory.length + 1} selected products?`, 'Changes applied')
  // The filter compares objects by identity, which works because the first product and the
  // category's rows are taken from this same array.
  expect(await listGoods(page)).toEqual(before.filter((goods) => goods !== first && !lastCategory.includes(goods)))
})

test('switches batch tracking and expiry tracking', async ({ page }) => {
  await logInAs(page, accounts.shop.owner)
  // Both kinds of tracking must be off at the start, since the test turns each of them on and
  // expects the row to move or change its text.
  const { GoodsDesc } = (await listGoods(page)).find((goods) => !goods.BatchManageTag && !goods.ExpireManageTag)
  await open(page, goodsPage('batch_manage'))
  await search(page, GoodsDesc)
  await tick(page, GoodsDesc)
  await tap(page, 'Off')
  // Choosing Off empties the selection although the row is still listed, so it has to be ticked
  // again.
  await expect(front(page).getByText('0 selected')).toBeVisible()
  await tick(page, GoodsDesc)
  await tap(page, 'Turn on batch tracking')
  // The anchors demand the whole text, so a question with anything before or after it doesn't
  // match.
  await agree(page, /^turn on batch tracking for 1 selected products\?$/, 'Changes saved')
  await expect(row(page, GoodsDesc)).toBeHidden()
  await tap(page, 'On')
  await expect(row(page, GoodsDesc)).toContainText('Batch tracking on')

  await open(page, goodsPage('expire'))
  await search(page, GoodsDesc)
  await tick(page, GoodsDesc)
  await tap(page, 'Set shelf life')
  // An empty number is refused before any question is asked, and the dialog stays open for the
  // second try.
  await front(page).getByLabel('Shelf life (days)').fill('')
  await tap(page, 'Apply setting')
  await expect(toast(page, 'Enter a valid shelf life in days')).toBeVisible()
  await front(page).getByLabel('Shelf life (days)').fill('45')
  await tap(page, 'Apply setting')
  await agree(page, 'with a shelf life of 45 days?', 'Settings saved')
  await expect(row(page, GoodsDesc)).toContainText('45-day shelf life')

  await tick(page, GoodsDesc)
  await tap(page, 'Turn off expiry tracking')
  await answer(page)
  await expect(row(page, GoodsDesc)).toContainText('Expiry tracking off')
  // The 45 days must vanish from the row together with the tracking, not just the label for it.
  await expect(row(page, GoodsDesc)).not.toContainText('shelf life')
})

test('sets category, specification and order methods from their sheets', async ({ page }) => {
  await logInAs(page, accounts.shop.owner)
  const before = await listGoods(page)
  const [first, second] = before
  const { CateNO, CateDesc } = before.at(-1)
  const [{ SpecDesc }] = await ask(page, 'APP_V2MSpec', { Type: 0 })
  // A locator is resolved at each use, so this one serves the sheets of all three pages below.
  const sheet = front(page).getByRole('dialog')

  await open(page, goodsPage('spec'))
  await tick(page, first.GoodsDesc, second.GoodsDesc)
  await tap(page, 'Change specification')
  await sheet.getByLabel('Quantity per unit').fill('0')
  // Choosing a specification is what submits the sheet. With a quantity of 0 it is refused and the
  // sheet stays, so the same choice is made again after the 6.
  await sheet.getByText(SpecDesc, { exact: true }).click()
  await expect(toast(page, 'Enter the quantity per unit')).toBeVisible()
  await sheet.getByLabel('Quantity per unit').fill('6')
  await sheet.getByText(SpecDesc, { exact: true }).click()
  await agree(page, 'specification for all selected products?', 'Changes applied')

  await open(page, goodsPage('distribution'))
  await tick(page, first.GoodsDesc, second.GoodsDesc)
  await tap(page, 'Save order methods')
  await expect(sheet.getByRole('checkbox')).toHaveCount(3)
  // No box is ticked at first, so saving straight away is refused.
  await tap(page, 'Save changes')
  await expect(toast(page, 'Select at least one order method')).toBeVisible()
  await sheet.getByRole('checkbox', { name: 'Shipping' }).click()
  await sheet.getByRole('checkbox', { name: 'Delivery' }).click()
  await tap(page, 'Save changes')
  await agree(page, '2 selected products to Shipping, Delivery?', 'Changes saved')

  // Set up before the page opens, so the first load of the categories fails and the sheet offers
  // another try.
  await loseRequest(page, 'APP_V2MCate')
  await open(page, goodsPage('cate'))
  await tick(page, first.GoodsDesc, second.GoodsDesc)
  await tap(page, 'Change category')
  await sheet.getByRole('button', { name: 'Try again' }).click()
  await sheet.getByText(CateDesc).click()
  await agree(page, 'Change the category', 'Changes applied')

  // Two ticked boxes set four of the five flags to 1; DistributionType2 alone becomes 0.
  const methods = { DistributionType1: 1, DistributionType2: 0, DistributionType3: 1, DistributionType4: 1 }
  const changes = { ...methods, DistributionType5: 1, CateNO, CateDesc, Spec: '6', SpecType: SpecDesc, SpecDesc }
  const after = await listGoods(page)
  // The old row is spread first, so each field that isn't listed as a change must have kept its
  // value through all three saves.
  for (const goods of [first, second]) expect(after).toContainEqual({ ...goods, ...changes })
})

test('takes goods off sale one by one, and services in one post', async ({ page }) => {
  await logInAs(page, accounts.salon.owner)
  const goods = (await listGoods(page)).slice(0, 3)
  const posts = postsOf(page, 'APP_V2MGoodsModify')
  // The count includes the request at hand, so the first product passes and the second is aborted.
  // By the retry the count is beyond 2, and everything goes through.
  await page.route('**/APP_V2MGoodsModify', (route) => (posts.length === 2 ? route.abort() : route.continue()))
  await open(page, goodsPage('tag'))
  await tick(page, ...goods.map(({ GoodsDesc }) => GoodsDesc))
  await tap(page, 'Take off sale')
  await answer(page)
  await expect(toast(page, /network/i)).toBeVisible()
  // Two and not three: the run stops at the failure without trying the last product.
  expect(posts).toHaveLength(2)
  // The selection outlives the failure, so nothing is ticked again before the retry.
  await tap(page, 'Take off sale')
  await agree(page, 'Take the selected products off sale?', 'Changes applied')
  await showTab(page, 'Off sale')
  for (const { GoodsDesc } of goods) await expect(row(page, GoodsDesc)).toBeVisible()

  const services = await listServices(page)
  const names = services.slice(0, 2).map(({ ProjectDesc }) => ProjectDesc)
  await open(page, servicePage('tag'))
  await tick(page, ...names)
  await tap(page, 'Take off sale')
  await agree(page, 'Take the selected services off sale?', 'Changes applied')
  await showTab(page, 'Off sale')
  await tick(page, names[0])
  await tap(page, 'Put on sale')
  await answer(page)
  await expect(row(page, names[0])).toBeHidden()
  // The first service was put back on sale, so only the second is missing. The others must have
  // kept their fields and their order.
  expect(await listServices(page)).toEqual(services.filter((service) => service !== services[1]))
})
