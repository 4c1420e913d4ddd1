/*
 * Covers the goods list and the editors reached from it, for shops, salons and restaurants. A
 * table first runs the same load, retry and save check over five editors. The other tests follow
 * goods through adding, searching, taking off sale and deleting, then automatic pictures, a dish
 * with its ordering methods, and a scanned barcode that ends in a cart. Many compare what the
 * screen shows with what the backend stores, and they use lost, replaced or delayed requests to
 * reach states that are otherwise hard to hit.
 */
import { accounts } from '@/demo-backend/accounts'
import { answer, ask, askRecord, control, expect, front, logInAs, loseRequest, open, post, postsOf } from '../support'
import { shown, tap, test, windows, type Page } from '../support'
import { chooseInMenu, expectInFront, field, pick, save } from './steps'

const LIST = 'data_setting_goods_goods_list'
const EDITOR = 'data_setting_goods_goods_detail'
const CATERING_EDITOR = 'data_setting_goods_goods_detail_canyin'

const { beauty, bistro, salon, shop } = accounts
const names = (page: Page) => front(page).locator('.product .name')
const search = (page: Page, text: string) => front(page).getByRole('searchbox').fill(text)
/**
 * Tag 0 limits the answer to goods on sale.
 */
const onSale = (page: Page) => ask(page, 'APP_V2MGoods', { Tag: 0 })

// Makes one test for each editor. The query serves both to list rows and to load a single record,
// and the key names the field that identifies it.
for (const { editor, account, query, key, filter } of [
  { editor: EDITOR, account: salon, query: 'APP_V2MGoods', key: 'GoodsID', filter: { Tag: 0 } },
  { editor: CATERING_EDITOR, account: bistro, query: 'APP_V2MGoods', key: 'GoodsID', filter: { Tag: 0 } },
  {
    editor: 'data_setting_goods_service_detail',
    account: salon,
    query: 'APP_V2MService',
    key: 'ProjectID',
    filter: { Tag: 0 },
  },
  {
    editor: 'data_setting_goods_cate_detail',
    account: salon,
    query: 'APP_V2MCate',
    key: 'CateNO',
    filter: { Type: 2 },
  },
  {
    editor: 'data_setting_goods_spec_detail',
    account: salon,
    query: 'APP_V2MSpec',
    key: 'SpecNO',
    filter: { Type: 0 },
  },
] as const) {
  test(`${editor} has no Save until it has loaded, and then saves its record unchanged`, async ({ page }) => {
    await logInAs(page, account.owner)
    const rows = await ask(page, query, filter)
    // Prefers a record that has option groups, as those are the hardest to save unchanged, and
    // falls back to the first row where no row has any.
    const id = { [key]: (rows.find(({ SaleSkuAttrJSON }) => SaleSkuAttrJSON) ?? rows[0])[key] }
    const before = await askRecord(page, query, id)

    // The comparison record is fetched before this line; otherwise that request could be the one
    // lost, and not the editor's.
    await loseRequest(page, query)
    await open(page, editor, { UpdateFlag: 'U', ...filter, ...id })
    // The list form demands that this is the only button, so a Save next to it fails the test.
    await expect(front(page).getByRole('button')).toHaveText(['Try again'])
    await expect(page.getByRole('button', { name: 'More' })).toHaveCount(0)
    await front(page).getByRole('button', { name: 'Try again' }).click()
    await save(page)
    await expect.poll(() => windows(page)).toEqual(['root'])
    expect(await askRecord(page, query, id)).toEqual(before)
  })
}

test('goods are added one after the other, with a photo that reaches the storage', async ({ page }) => {
  await logInAs(page, salon.owner)
  const [{ CateNO, CateDesc }] = await ask(page, 'APP_V2MCate', { Type: 1 })
  const posts = postsOf(page, 'APP_V2MGoodsModify')
  await open(page, LIST)
  await answer(page, 'Add')
  await expectInFront(page, EDITOR)
  // Spaces alone do not count as a name.
  await field(page, 'Product name').fill('  ')
  await chooseInMenu(page, 'Save')
  await expect(front(page).getByText('Enter a product name')).toBeVisible()

  // The line break and the space after it are stored as a single space, which the search for 'Rose
  // water' below depends on.
  await field(page, 'Product name').fill('Rose\n water')
  await field(page, 'Sale price').fill('12.5')
  await field(page, 'Barcode').fill('4 006381 333931 ') // as it is printed
  const { width, height } = (await field(page, 'Specification').boundingBox())!
  // Clicks near the right edge of the field and types 99, then enters it again through its label
  // and types 250. The stored value is '250', so the second entry replaces the first and nothing
  // is appended.
  await field(page, 'Specification').click({ position: { x: width - 2, y: height / 2 } })
  await page.keyboard.type('99')
  await field(page, 'Specification').blur()
  await front(page).getByText('Specification', { exact: true }).click()
  await page.keyboard.type('250')
  await field(page, 'Category').click()
  await pick(page, CateDesc)
  // The picture has to be supplied before the photo library is chosen, since that choice takes it
  // at once.
  await control(page, (controls) =>
    controls.setNextPicture(
      'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mP8z8BQDwAEhQGAhKmMIQAAAABJRU5ErkJggg==',
    ),
  )
  await tap(page, 'Add image')
  await answer(page, 'Photo library')
  await expect(front(page).getByRole('button', { name: 'Delete 1' })).toBeVisible()

  // The first save is lost after it was sent. The form must keep everything, so that a second
  // press can complete it.
  await loseRequest(page, 'APP_V2MGoodsModify')
  await save(page)
  await expect.poll(() => posts.length).toBe(1)
  await save(page)
  await answer(page, 'Add another')
  // The next product starts with a price of 0 again, but keeps the category and the picture. The
  // stored rows below confirm both, as they share CateNO and Url0.
  await expect(field(page, 'Sale price')).toHaveValue('0')
  await field(page, 'Product name').fill('Rose oil')
  await save(page)
  await expect(page.getByText('Are you sure you want to continue?')).toBeVisible() // after the question about a price of 0
  await answer(page)
  await answer(page, 'Cancel')

  await expectInFront(page, LIST)
  // Lower case and a trailing space make no difference to the search.
  await search(page, 'rose ')
  await expect(names(page)).toContainText(['Rose water', 'Rose oil'])
  const added = (await onSale(page)).filter(({ GoodsDesc }) => /^Rose (water|oil)$/.test(GoodsDesc))
  // An array here must match in length as well as in order, so this also rules out a duplicate
  // left by the lost save.
  expect(added).toMatchObject([
    { CateNO, Price: 12.5, SaleCommission: 100, SaleCommissionType: 4, Spec: '250' },
    { CateNO, Price: 0, Url0: added[0].Url0 },
  ])
  expect(await ask(page, 'APP_GoodsByBarcode', { Barcode: '4006381333931' })).toMatchObject([
    { GoodsDesc: 'Rose water' },
  ])
  // A barcode can be searched with its printed spaces, though it is stored without them.
  await search(page, '4 006381')
  await expect(names(page)).toHaveText(['Rose water'])
  // The stored address must no longer contain the picture itself, and fetching it must give an
  // image, so the upload really happened.
  expect(added[0].Url0).not.toMatch(/^data:/)
  expect((await page.request.get(added[0].Url0)).headers()['content-type']).toMatch(/^image/)
})

test('goods are taken off sale, found in the other tab, and deleted', async ({ page }) => {
  await logInAs(page, salon.owner)
  const [{ GoodsID, GoodsDesc }] = await onSale(page)
  // Looked up again at each use, so the same locator serves both tabs and the time after the
  // deletion.
  const row = names(page).getByText(GoodsDesc, { exact: true })
  await open(page, LIST)
  await row.click()
  // Waits for the loaded record before opening the menu.
  await expect(field(page, 'Product name')).toHaveValue(GoodsDesc)
  await chooseInMenu(page, 'Take off sale')
  await answer(page)
  await expectInFront(page, LIST)
  await expect(row).toHaveCount(0)

  await front(page).getByRole('tab', { name: 'Off sale' }).click()
  await expect(row).toBeVisible()
  // A new product would not appear here.
  await expect(front(page).getByText('Use the plus button')).toHaveCount(0)
  await row.click()
  await expect(field(page, 'Product name')).toHaveValue(GoodsDesc)
  await answer(page, 'More')
  await expect(page.getByText('Put on sale')).toBeVisible()
  await page.getByText('Delete', { exact: true }).click()
  await expect(page.getByText('This product will be permanently deleted. Continue?')).toBeVisible()
  await answer(page)
  await expectInFront(page, LIST)
  await expect(row).toHaveCount(0)
  // Asked without the Tag that onSale passes, so the check is not limited to goods on sale.
  expect((await ask(page, 'APP_V2MGoods')).map((goods) => goods.GoodsID)).not.toContain(GoodsID)
})

test('2,000 goods are searched by initials, code and barcode, and only a few are drawn', async ({ page }) => {
  // Row 1500 has the only different name. Odd rows belong to 'Odd' and even ones have no category
  // name, so row 1234 is uncategorized and has the barcode 690001234, as a number.
  const StdQuery = Array.from({ length: 2000 }, (_, index) => ({
    GoodsID: index,
    GoodsDesc: index === 1500 ? '茉莉花茶' : `护手霜 ${index}`,
    GoodsNO: `No-${index}`,
    Barcode: Number(`69000${index}`),
    CateNO: index % 2,
    CateDesc: index % 2 ? 'Odd' : null,
    Price: 5,
  }))
  await logInAs(page, beauty.owner)
  // Answers the query the same way whatever its parameters are, so both tabs receive these rows.
  await page.route('**/query/APP_V2MGoods?*', (route) => route.fulfill({ json: { success: true, data: { StdQuery } } }))
  await open(page, LIST)
  await tap(page, 'Odd')
  await expect(names(page).first()).toHaveText('护手霜 1')
  // The category holds 1,000 goods, so fewer than 100 names means that only part of the list is
  // drawn.
  expect(await names(page).count()).toBeLessThan(100)

  // Initials of the Chinese name, a code in the wrong case and a barcode each lead to one row.
  // Rows 1500 and 1234 are even, so the search reaches beyond the chosen category 'Odd'.
  for (const [text, found] of [
    ['mlhc', '茉莉花茶'],
    ['no-1999', '护手霜 1999'],
    ['690001234', '护手霜 1234'],
  ]) {
    await search(page, text)
    await expect(names(page)).toHaveText([found])
  }
  await front(page).getByRole('tab', { name: 'Off sale' }).click()
  await expect(names(page).first()).toHaveText('护手霜 0')
  await tap(page, 'Uncategorized')
  await expect(names(page)).toHaveText(['护手霜 1234'])
})

test('automatic pictures are saved only where one was found', async ({ page }) => {
  await logInAs(page, salon.owner)
  const goods = await onSale(page)
  const [known, unknown] = goods
  // Empties the pictures of the first two goods and gives all others one, so exactly two are left
  // to search for.
  const Url = goods.map((_, index) => (index < 2 ? '' : 'kept.png'))
  await post(page, 'PC_InitGoodsImg', { GoodsID: goods.map(({ GoodsID }) => GoodsID), Url })
  // Only the second product's search is answered with nothing; other requests pass through.
  await page.route(
    (url) => url.searchParams.get('keywords') === unknown.GoodsDesc,
    (route) => route.fulfill({ json: { success: true, data: [] } }),
  )
  // Recording starts after the preparing post above, which must not be counted.
  const posts = postsOf(page, 'PC_InitGoodsImg')
  await open(page, LIST)
  await expect(names(page).first()).toBeVisible()
  await chooseInMenu(page, 'Generate images')
  await expect(page.getByText(/^2 products do not have images/)).toBeVisible()
  // Both products are searched, but only the one with a result is sent. An empty address for the
  // other would be a wrong save.
  expect(posts).toEqual([{ GoodsID: [known.GoodsID], Url: [expect.stringMatching(/svg$/)] }])
})

test('a picture search that finds nothing says so, and a late one is not given to another name', async ({ page }) => {
  await logInAs(page, salon.owner)
  // Replaced by the resolver of the waiting request below, so that the test decides when the
  // search for Soap is answered. Any other name is answered at once with an empty list.
  let answerSearch = () => {}
  await page.route('**/get_images?*', async (route) => {
    const isKnown = route.request().url().includes('Soap')
    if (isKnown) await new Promise<void>((resolve) => (answerSearch = resolve))
    await route.fulfill({ json: { success: true, data: isKnown ? ['data:,'] : [] } })
  })
  await open(page, EDITOR, { UpdateFlag: 'I' })
  await field(page, 'Product name').fill('Soap')
  // Starts waiting before the tap, or a quick request could be missed.
  const asked = page.waitForRequest('**/get_images?*')
  await tap(page, 'Generate image automatically')
  await asked
  // The name changes while the search for Soap is still open, and only then is that search
  // answered. Its picture belongs to a name that is gone and must be dropped.
  await field(page, 'Product name').fill('Comb')
  answerSearch()

  await tap(page, 'Generate image automatically')
  await expect(page.getByText('No image was found for this name')).toBeVisible()
  await expect(front(page).getByRole('button', { name: 'Add image' })).toBeVisible()
})

test('a dish needs an order method, asks about a price of 0, and can lose its printer', async ({ page }) => {
  await logInAs(page, accounts.restaurant.owner)
  const [{ GoodsID }] = await onSale(page)
  const [{ StoreID, PrintDeviceSN }] = await ask(page, 'PC_PrintDeviceType2Std')
  const posts = postsOf(page, 'APP_V2MGoodsModify')
  await open(page, CATERING_EDITOR, { UpdateFlag: 'U', GoodsID })
  const box = (name: string) => front(page).getByRole('checkbox', { name })
  // Clears every ordering method, whichever of them the dish had, so that the save is refused.
  for (const name of ['Local delivery', 'Pickup', 'Dine-in', 'Shipping', 'Table service']) await box(name).uncheck()
  await tap(page, 'Save')
  await expect(front(page).getByText('Select at least one ordering method')).toBeVisible()

  await box('Pickup').check()
  // Ticked first so that the untick is a real change even if the dish had no printer. The record
  // must then hold an empty PrintDeviceNO for this store.
  await box(PrintDeviceSN).check()
  await box(PrintDeviceSN).uncheck()
  await field(page, 'Sale price').fill('0')
  await tap(page, 'Save')
  await expect(page.getByText('No sale price has been set. Save anyway?')).toBeVisible()
  // Declines the question about the price, so nothing is sent. The save that follows accepts it
  // and meets a second question, and the request may go out only after that one is answered too.
  await answer(page, 'Cancel')
  await save(page)
  await expect(page.getByText('Are you sure you want to continue?')).toBeVisible()
  expect(posts).toEqual([])
  await answer(page)
  await expect.poll(() => windows(page)).toEqual(['root'])
  // Pickup, the one method left ticked, is stored as DistributionType2.
  expect(await askRecord(page, 'APP_V2MGoods', { GoodsID })).toMatchObject({
    Price: 0,
    DistributionType2: 1,
    DistributionType5: 0,
    $1: expect.arrayContaining([expect.objectContaining({ StoreID, PrintDeviceNO: '' })]),
  })
})

test('an unknown barcode becomes goods, and they land in the cart', async ({ page }) => {
  await logInAs(page, shop.owner)
  const [{ CateDesc }] = await ask(page, 'APP_V2MCate', { Type: 1 })
  await open(page, 'order_quick_goods_add_index')
  await front(page).getByRole('button', { name: 'Scan to add' }).click()
  // The scanner has to be on screen before a code is passed to it.
  await expect(shown(page, 'custom_scanner_overlay_index').getByRole('main')).toBeVisible()
  await control(page, (controls) => controls.scan('4006381330001'))
  await expectInFront(page, CATERING_EDITOR)
  // The name is filled in from the barcode alone; only category and price are left to enter.
  await expect(field(page, 'Product name')).toHaveValue('Hand cream')
  await field(page, 'Category').click()
  await pick(page, CateDesc)
  await field(page, 'Sale price').fill('7.25')
  await save(page)
  // Saving returns to the order and not to a goods list, with the new product already in the cart
  // at its price.
  await expectInFront(page, 'order_quick_goods_add_index')
  await expect(front(page).getByRole('listitem')).toContainText([/Hand cream.*7\.25/])
})
