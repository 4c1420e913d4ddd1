/*
 * Runs the settings for tables from the owner's side: areas, tables, required items and the
 * pictures with QR codes. The tests log in through one helper, open a page directly or through its
 * menu, and change settings with the same tap and confirmation. Results are checked on the page
 * and, where it matters, in the backend: the bill of a newly opened table or the address read from
 * a saved picture. Recorders, lost requests and waits for answers are set up before the action
 * they concern.
 */
import { readFileSync } from 'node:fs'
import { accounts } from '@/demo-backend/accounts'
import { answer, askRecord, currentSession, expect, front, logInAs, loseRequest, open } from '../support'
import { inPage, nextAnswer, post, postsOf, pressBack, tap, test, toast, windows, type Page } from '../support'
import { readCode } from '../support/barcodes'

const LIST = 'data_setting_table_table_manager_list'
const REQUIRED_ITEMS = 'data_setting_table_open_table_setting_index'

/**
 * Logs in and returns the store with a function that asks for the tables anew at each call, so a
 * test can see its own changes. The tag takes one value or several with commas, such as 0,1,5.
 */
async function start(page: Page, account = accounts.bistro.owner) {
  await logInAs(page, account)
  const { storeID: StoreID } = await currentSession(page)
  const tables = async (Tag: string) => (await askRecord(page, 'PC_TableDos', { StoreID, Tag })).$2
  return { StoreID, tables }
}

const field = (page: Page, name: string) => front(page).getByRole('textbox', { name })
/**
 * The match is exact, because by default a name also matches as a part: A1 would then find A10 as
 * well.
 */
const group = (page: Page, name: string) => front(page).getByRole('group', { name, exact: true })
const tableNames = (page: Page) => front(page).getByRole('heading', { level: 3 })

async function fromMenu(page: Page, entry: string) {
  await answer(page, 'More')
  await page.getByText(entry, { exact: true }).click()
}

/**
 * Saving takes two steps here, the button and the confirmation. Pages that put up no such question
 * are saved without this helper.
 */
async function save(page: Page) {
  await tap(page, 'Save')
  await answer(page)
}

test('a new area gets a batch of tables, which are reordered, renamed, deleted and restored', async ({ page }) => {
  await start(page)
  await open(page, 'data_setting_table_table_manager_storelist')
  await front(page).getByText('12 tables').first().click()
  await expect(group(page, 'A1')).toContainText('In use')
  await fromMenu(page, 'Manage areas')
  await expect(front(page).getByRole('button', { name: 'Terrace' })).toBeVisible()
  await answer(page, 'Add')
  await front(page).getByRole('textbox').fill('Garden')
  await save(page)
  await expect(front(page).getByRole('button', { name: 'Garden' })).toBeVisible()
  await pressBack(page)
  await front(page).getByRole('tab', { name: 'Garden' }).click()
  await expect(front(page).getByText('No tables found')).toBeVisible()

  await fromMenu(page, 'Add multiple tables')
  await expect(field(page, 'Table area')).toHaveValue('Garden')
  await field(page, 'Seats').fill('6')
  await field(page, 'Name prefix').fill('G')
  // The zeros in front are dropped: 008 with three tables gives G8, G9 and G10.
  await field(page, 'First number').fill('008')
  // One more than the limit of 100, so the form must refuse and keep the other fields for the
  // second try.
  await field(page, 'Number of tables').fill('101')
  await tap(page, 'Save')
  await expect(front(page).getByText('Add at most 100 tables at a time')).toBeVisible()
  await field(page, 'Number of tables').fill('3')
  await save(page)
  await expect(tableNames(page)).toHaveText(['#G8', '#G9', '#G10'])
  await expect(group(page, 'G9')).toContainText(/6-seat table\s*Pay before dining/)

  const orders = postsOf(page, 'PC_TableModifyOrderIdx')
  await loseRequest(page, 'PC_TableModifyOrderIdx')
  // The wait is set up before the key press that causes the reload, or a quick answer could be
  // missed.
  const reloaded = nextAnswer(page, 'PC_TableDos')
  await group(page, 'G8').getByRole('button', { name: 'Reorder' }).press('ArrowDown')
  await expect.poll(() => orders.length).toBe(1)
  // The names are back in their old order only after a failed move has been undone. Without this
  // wait the check could pass on the list as it was before the key press.
  await reloaded
  await expect(tableNames(page)).toHaveText(['#G8', '#G9', '#G10'])
  // Dropping the first table on the last one puts it at the end: G9, G10, G8.
  await group(page, 'G8').getByRole('button', { name: 'Reorder' }).dragTo(group(page, 'G10'))
  await expect(tableNames(page)).toHaveText(['#G9', '#G10', '#G8'])

  await front(page).getByText('#G9').click()
  // The space in front must be gone from the saved name, since the heading is expected to read
  // #Pond without a gap.
  await field(page, 'Table name').fill(' Pond ')
  await front(page).getByRole('radio', { name: 'Pay after dining' }).click()
  await save(page)
  await expect(tableNames(page)).toHaveText(['#Pond', '#G10', '#G8'])
  await expect(group(page, 'Pond')).toContainText('Pay after dining')

  // A deleted table stays in the list with a mark, which is why it can be restored from the same
  // row.
  await group(page, 'Pond').getByRole('button', { name: 'Delete' }).click()
  await answer(page)
  await expect(group(page, 'Pond')).toContainText('Deleted')
  await group(page, 'Pond').getByRole('button', { name: 'Restore' }).click()
  await answer(page)
  await expect(group(page, 'Pond')).not.toContainText('Deleted')

  await fromMenu(page, 'Set all to Pay after dining')
  await answer(page)
  await expect(group(page, 'G8')).toContainText('Pay after dining')
})

test('a table with guests cannot be deleted', async ({ page }) => {
  const { StoreID } = await start(page)
  await open(page, LIST, { StoreID })
  // The row of this table is checked to have two buttons, and the delete is then tried from its
  // editor.
  await expect(group(page, 'A1').getByRole('button')).toHaveCount(2)
  await group(page, 'A1').getByRole('button', { name: 'Edit' }).click()
  await expect(field(page, 'Table name')).toHaveValue('A1')
  await tap(page, 'Delete')
  await answer(page)
  await expect(toast(page, /has an open order/)).toBeVisible()
  // The refusal must leave the editor open.
  await expect(field(page, 'Table name')).toBeVisible()
})

test('a new table is offered the areas of its own store only', async ({ page }) => {
  const { StoreID } = await start(page)
  // Null stands for a request without a store, so a forgotten parameter would show up in the
  // comparison at the end.
  const asked: Array<string | null> = []
  page.on('request', (request) => {
    const { pathname, searchParams } = new URL(request.url())
    if (pathname.endsWith('/APP_V2MCate')) asked.push(searchParams.get('StoreID'))
  })
  await open(page, 'data_setting_table_table_manager_detail', { StoreID, UpdateFlag: 'I' })
  await expect(front(page).getByRole('radio', { name: 'Pay after dining' })).toBeDisabled()
  await field(page, 'Table area').click()
  // Exactly one, since an area of the same name from another store would make it two.
  await expect(front(page).getByText('Terrace')).toHaveCount(1)
  await group(page, 'Terrace').getByRole('button', { name: 'Select' }).click()
  await expect(field(page, 'Table area')).toHaveValue('Terrace')
  // Both requests for areas must name the store, and there must be no third.
  expect(asked).toEqual([StoreID, StoreID])
})

test('the area editor adds an area, and the table list lets go of a deleted one', async ({ page }) => {
  const { StoreID } = await start(page)
  await open(page, LIST, { StoreID })
  await open(page, 'data_setting_table_table_manager_cate', { UpdateFlag: 'I' })
  await field(page, 'Table area name').fill(' Roof ')
  await save(page)
  // The new area is selected before it is deleted, so that the list has to fall back to all areas.
  await front(page).getByRole('tab', { name: 'Roof' }).click()

  // The new area is expected at the end of the list, and its number is needed to open the editor.
  const { CateNO } = (await askRecord(page, 'PC_TableDos', { StoreID, Tag: '0' })).$1.at(-1)
  await open(page, 'data_setting_table_table_manager_cate', { UpdateFlag: 'U', CateNO })
  await expect(field(page, 'Table area name')).toHaveValue('Roof')
  await tap(page, 'Delete')
  await expect(page.getByText('Delete the table area “Roof”?')).toBeVisible()
  await answer(page)
  await expect(front(page).getByRole('tab', { name: 'All areas' })).toHaveAttribute('aria-selected', 'true')
  await expect(group(page, 'A1')).toBeVisible()
})

test('required items are on the bill of the next table that is opened', async ({ page }) => {
  const { StoreID, tables } = await start(page)
  // The first load fails, and until it has been repeated the page must offer no way to save, as it
  // does not know the current items.
  await loseRequest(page, 'PC_TableGoods')
  await open(page, REQUIRED_ITEMS, { StoreID })
  await expect(front(page).getByRole('button', { name: 'Try again' })).toBeVisible()
  await expect(page.getByRole('button', { name: 'Save' })).toHaveCount(0)
  await tap(page, 'Try again')

  await front(page).getByRole('button', { name: 'Add item' }).click()
  await expect(page.getByRole('button', { name: 'Save' })).toHaveCount(0)
  await expect(page.getByText('Select items')).toBeVisible()
  // This locator is evaluated anew at each use. Once the dish is ticked it would point to the next
  // unticked one, so the name is read before the click.
  const dish = front(page).getByRole('checkbox', { checked: false }).first()
  const name = await dish.locator('.user-text').first().innerText()
  await dish.click()
  await pressBack(page)
  await expect(tableNames(page)).toHaveText(['Bread and butter', name])
  // Going back has closed the picker and kept the choice, while the settings page itself is still
  // open.
  expect(await windows(page)).toContain(REQUIRED_ITEMS)
  await group(page, name).getByRole('radio', { name: 'Per guest' }).click()
  // Raises the portions from 1 to 2, which for the three guests below makes 6.
  await group(page, name).getByRole('button', { name: 'Increase' }).click()
  await group(page, 'Bread and butter').getByRole('button', { name: 'Delete' }).click()
  // This confirms the deletion; the answer after it taps the button that saves the page.
  await answer(page)
  await answer(page, 'Save')
  await expect(front(page).getByText('Saved successfully')).toBeVisible()

  const { TableNO } = (await tables('0')).find(({ ServeType }: { ServeType: number }) => ServeType === 0)
  await post(page, 'APP_UseTable', { StoreID, TableNO, People: 3 })
  const order = await askRecord(page, 'APP_TradeTableOrder', { StoreID, TableNO })
  // The list must match in length too, so this also shows that the deleted bread is no longer put
  // on the bill.
  expect(order.$1).toMatchObject([{ RelContentDesc: name, Number: 6 }])
})

test('the goods picker searches within the chosen category, and emptied portions show as they were saved', async ({
  page,
}) => {
  const { StoreID } = await start(page)
  await open(page, REQUIRED_ITEMS, { StoreID })
  await front(page).getByRole('button', { name: 'Add item' }).click()
  await tap(page, 'Starters')
  // The first letter is left out to show that the search finds text inside a name. One pattern in
  // the list means that exactly one dish may remain.
  await front(page).getByRole('searchbox').fill('hicken')
  await expect(front(page).getByRole('checkbox')).toHaveText([/Chicken skewers/])
  await tap(page, 'Done')

  const portions = front(page).getByRole('spinbutton')
  await portions.fill('')
  await answer(page, 'Save')
  // The emptied field must come back as 1 after saving, and not stay blank.
  await expect(portions).toHaveValue('1')
})

/**
 * Returns red, green, blue and alpha of one pixel, 5 from the left edge at half height. The
 * picture is decoded in the browser, and its bytes go there as a plain list of numbers because the
 * argument is serialized.
 */
const colourAtEdge = (page: Page, picture: Buffer) =>
  page.evaluate(async (bytes) => {
    const image = await createImageBitmap(new Blob([new Uint8Array(bytes)]))
    const canvas = new OffscreenCanvas(image.width, image.height).getContext('2d')!
    canvas.drawImage(image, 0, 0)
    return [...canvas.getImageData(5, image.height / 2, 1, 1).data]
  }, Array.from(picture))

// The two entries lead to different address forms, so each gets its own test and its own account.
for (const { entry, account, address } of [
  {
    entry: 'Shared Mini Program table QR code',
    account: accounts.bistro.owner,
    address: 'pages/miniGoods/table_select?TN=',
  },
  {
    entry: 'Table-specific Mini Program QR codes',
    account: accounts.restaurant.owner,
    address: 'packageA/pages/my/miniGoods/table_select?TableNO=',
  },
]) {
  test(`${entry}: every saved picture leads to its own table`, async ({ page }) => {
    const { StoreID, tables } = await start(page, account)
    // This comes before the addresses are collected, because they have to match the tables whose
    // pictures the page will save.
    for (const { TableNO } of await tables('0')) await post(page, 'PC_TableModify', { TableNO, UpdateFlag: 'D' })
    const addresses = (await tables('0,1,5')).map(({ TableNO }: { TableNO: string }) => address + TableNO)
    // Holds promises, as the path of a download is known only when the file is complete. The
    // listener is added before the page opens, so no file is missed.
    const files: Array<Promise<string>> = []
    page.on('download', (download) => files.push(download.path()))

    await open(page, LIST, { StoreID })
    await expect(group(page, 'A1')).toBeVisible()
    await fromMenu(page, entry)
    await tap(page, 'Save to Photos')
    await expect(page.getByText(`Saved ${addresses.length} table QR codes to Photos`)).toBeVisible({ timeout: 20_000 })
    // The message on the page can come before the last download event, so the number of files is
    // awaited separately.
    await expect.poll(() => files.length).toBe(addresses.length)
    const pictures = (await Promise.all(files)).map((file) => readFileSync(file))
    // Promise.all keeps the order of its input, so the comparison also ties the pictures to the
    // tables in list order, not just as a set.
    expect(await Promise.all(pictures.map(readCode))).toEqual(addresses)
    // The table's name is white, so it can only be read if the card has kept its colour.
    expect(await colourAtEdge(page, pictures[0]!)).not.toEqual([255, 255, 255, 255])
  })
}

test('without the right to use Photos nothing is saved', async ({ page }) => {
  const { StoreID } = await start(page)
  const name = 'data_setting_table_table_manager_table_pic_unified'
  const screen = await open(page, name, { StoreID })
  // The pictures must be there first, so that the refused permission is what stops the saving.
  await expect(screen.locator('article img').first()).toBeVisible()
  // Replaces the permission check in the running page with one that refuses. The void keeps the
  // callback from returning the new function.
  await inPage(page, name, (shell) => void (shell.permissions.check = async () => false))
  await tap(page, 'Save to Photos')
  await answer(page, 'Cancel')
  await expect(page.getByText('Could not save')).toBeVisible()
  // After the refusal the page has to be usable again: the button is enabled and no progress text
  // is left.
  await expect(screen.getByRole('button', { name: 'Save to Photos' })).toBeEnabled()
  await expect(screen.getByText(/^Saving/)).toHaveCount(0)
})

test('after a failed code the cards show without pictures, until they are fetched again', async ({ page }) => {
  const { StoreID, tables } = await start(page)
  // The number of tables is what the cards are counted against, both without pictures and with
  // them.
  const { length } = await tables('0,1,5')
  // One lost request is enough to leave all the cards without a picture; the cards themselves must
  // still appear.
  await loseRequest(page, 'getQRCode')
  const screen = await open(page, 'data_setting_table_table_manager_table_pic_unified', { StoreID })
  await expect(screen.getByRole('article')).toHaveCount(length)
  await expect(screen.locator('article img')).toHaveCount(0)
  await tap(page, 'Try again')
  // The second try must fill in a picture for each table, not just for the one that failed.
  await expect(screen.locator('article img')).toHaveCount(length)
})
