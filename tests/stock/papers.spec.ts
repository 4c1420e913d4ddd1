/*
 * Drives stock counts, adjustments, stock-outs and transfers through the browser, then compares
 * the stock with what should be left. Every test starts with `stockroom`, whose goods carry the
 * stock read at that moment; expected figures are worked out from that snapshot, while `stockOf`
 * asks the backend again. `openDraft` posts a paper directly and opens it, and further direct
 * posts play a sale or a second phone. Approval goes through the screen, and the window has to
 * close before stock is read, because `approve` itself doesn't wait for the result.
 */
import { accounts } from '@/demo-backend/accounts'
import { answer, ask, askRecord, audit, colleague, currentSession, expect, front, HOME, inPage } from '../support'
import { logInAs, loseAnswer, loseRequest, nextAnswer, open, post, postsOf, pressBack, scanWithGun } from '../support'
import { tap, test, toast, windows, type Page } from '../support'

/** Signs in, and finds goods of the store's own warehouse that have a barcode and one batch, which nobody is counting. */
async function stockroom(page: Page) {
  await logInAs(page, accounts.shop.owner)
  const { storeID: StoreID } = await currentSession(page)
  const warehouses = await ask(page, 'APP_StockStorageSelect')
  const own = warehouses.find((warehouse) => warehouse.StoreID === StoreID && warehouse.IsDefault)
  const other = warehouses.find((warehouse) => warehouse.StoreID !== StoreID)
  const batchesIn = ({ StockNO }: { StockNO: string }) => ask(page, 'APP_StockCheckSelectGoodsLikeStd', { StockNO })
  const batches = await batchesIn(own)
  // More than 5 in stock leaves room for the tests' deductions: the largest, 6 in the first test,
  // just reaches zero from 6. One batch per product matters because a sale names only the
  // `GoodsID`, so it is clear which batch must shrink. That second filter counts in the full list,
  // so a batch dropped by the first one still rules its product out.
  const goods = batches
    .filter(({ Barcode, StockQty, HasStockCheck }) => Barcode && StockQty > 5 && !HasStockCheck)
    .filter(({ GoodsID }) => batches.filter((batch) => batch.GoodsID === GoodsID).length === 1)
  // Reads the list anew on each call, so it sees bookings made since `goods` was fetched. A batch
  // that the warehouse doesn't list counts as 0, which lets the receiving warehouse start without
  // it.
  const stockOf = async ({ RowID }: { RowID: string }, warehouse = own) =>
    (await batchesIn(warehouse)).find((batch) => batch.RowID === RowID)?.StockQty ?? 0
  return { StoreID, own, other, goods, stockOf }
}

/**
 * Matches the warehouse choice as well as the product choice, as both names begin with "Select".
 * Only one of them may be open when it is used.
 */
const sheet = (page: Page) => front(page).getByRole('dialog', { name: /^Select/ })
const panel = (page: Page) => front(page).getByRole('dialog', { name: 'Scanned code' })
/**
 * The name matches as part of the card's text, so a product whose name is contained in another's
 * would find both cards.
 */
const card = (page: Page, name: string) => front(page).getByRole('main').getByRole('article').filter({ hasText: name })
const quantity = (page: Page, name: string) => card(page, name).locator('[aria-pressed] bdi')

async function chooseWarehouse(page: Page, label: string, name: string) {
  await front(page).getByLabel(label, { exact: true }).click()
  await sheet(page).getByText(name, { exact: true }).click()
  // A transfer chooses two warehouses in a row. Without this wait, the second choice could still
  // find the first sheet.
  await expect(sheet(page)).toBeHidden()
}

/** Types on the number keyboard, and confirms. */
async function enter(page: Page, digits: string | number) {
  // 25 becomes the taps 2, 5 and Done. An empty string taps only Done, which accepts the quantity
  // already offered.
  for (const key of [...String(digits), 'Done']) await tap(page, key)
}

async function fromMenu(page: Page, entry: string) {
  await answer(page, 'More')
  await page.getByText(entry, { exact: true }).click()
}

/**
 * Taps the button and confirms the question that follows, no more. The caller must wait for what
 * it expects next: a closed window, a message or another dialog.
 */
async function approve(page: Page, button = 'Approve') {
  await tap(page, button)
  await answer(page)
}

/**
 * Polls, because the window closes some time after the confirmation. Stock read before that could
 * still be the old figure.
 */
const expectClosed = (page: Page, name: string) => expect.poll(() => windows(page)).not.toContain(name)

test('a count by scan gun during a sale, and a transfer that another store takes in, show in batches and log', async ({
  page,
}) => {
  const { StoreID, own, other, goods, stockOf } = await stockroom(page)
  const [first, second] = goods
  await open(page, 'stock_check_list')
  await answer(page, 'New stock count')
  await chooseWarehouse(page, 'Warehouse', own.StockDesc)

  // Four codes arrive before the first lookup is answered. One is unknown, and one follows a stray key.
  let letAnswer = () => {}
  // The promise runs its callback at once, so `letAnswer` already holds the real `resolve` when
  // the route is set up.
  const answered = new Promise<void>((resolve) => (letAnswer = resolve))
  // Holds back only the first lookup. Later ones pass straight through.
  await page.route(/SelectGoodsLikeStd/, (route) => answered.then(() => route.continue()), { times: 1 })
  // Holding the key for 150 ms puts a pause between the stray character and the first code, so
  // that the two can be told apart.
  await page.keyboard.press('x', { delay: 150 })
  for (const code of [first.Barcode, 'unknown1', second.Barcode, first.Barcode]) await scanWithGun(page, code)
  letAnswer()
  // Four codes were sent and the first one has the panel, which leaves three, the unknown one
  // included.
  await expect(panel(page)).toContainText('More scans waiting: 3')
  await enter(page, first.StockQty - 3)
  await expect(front(page).getByText('No product found for unknown1')).toBeVisible()
  await expect(panel(page)).toContainText(second.GoodsDesc)
  await enter(page, second.StockQty + 1)
  // The fourth code repeats the first product, so the 1 typed next is added to its count and
  // doesn't replace it: from 20 in stock, 17 were counted and 18 are shown.
  await expect(panel(page)).toContainText('is already on the list')
  await enter(page, 1)
  await expect(quantity(page, first.GoodsDesc)).toHaveText(String(first.StockQty - 2))

  const sale = { GoodsID: [first.GoodsID], GoodsQty: [1], GoodsTotal: [5], GoodsOrderIdx: [1], XianJin: 5 }
  // Sold after the counting but before the approval. From 20, the count says 18 and the sale takes
  // one more, so 17 must remain; booking a plain 18 would lose the sale.
  await post(page, 'APP_TradeGoodsOrderAdd_v2', { StoreID, ...sale })
  await approve(page)
  await expectClosed(page, 'stock_check_detail')
  expect([await stockOf(first), await stockOf(second)]).toEqual([first.StockQty - 3, second.StockQty + 1])

  // Read before anything is sent, as the base for the check on the receiving side at the end.
  const stockThere = await stockOf(first, other)
  // The approval's post carries the number of the new paper, which the receiving store needs below
  // to open it.
  const sent = postsOf(page, 'APP_StockTransCheck')
  await open(page, 'stock_trans_detail')
  await chooseWarehouse(page, 'Sending warehouse', own.StockDesc)
  await chooseWarehouse(page, 'Receiving warehouse', other.StockDesc)
  await scanWithGun(page, first.Barcode)
  // More than the warehouse holds: the line must fall back to what is left, 17 if there were 20 at
  // first.
  await enter(page, 999)
  await expect(quantity(page, first.GoodsDesc)).toHaveText(String(first.StockQty - 3))
  await quantity(page, first.GoodsDesc).click()
  await front(page).locator('.backspace').click({ clickCount: 3 })
  await enter(page, 3)
  await approve(page)
  await expectClosed(page, 'stock_trans_detail')

  await open(page, 'stock_log_list', { GoodsID: first.GoodsID, GoodsDesc: first.GoodsDesc })
  // Takes offsets from the stock at the start. The closing `\b` keeps "After 1" from matching
  // "After 14".
  const change = (from: number, to: number) =>
    new RegExp(`Before ${first.StockQty + from}\\W+After ${first.StockQty + to}\\b`)
  // Sale, count and transfer in turn. From 20 that is 20 to 19, 19 to 17 and 17 to 14, so each
  // step starts where the one before it ended.
  for (const step of [change(0, -1), change(-1, -3), change(-3, -6)]) {
    await expect(front(page).getByText(step).first()).toBeVisible()
  }

  const session = JSON.stringify({ ...(await currentSession(page)), storeID: other.StoreID })
  // Puts the other store into the saved session, so that the windows opened from here on act for
  // the receiver. It has to come before the transfer is opened again.
  await inPage(page, HOME, (shell, session) => shell.prefs.set('session', session), session)
  await open(page, 'stock_trans_detail', { UpdateFlag: 'U', PaperNO: sent[0]!.PaperNO })
  await approve(page, 'Confirm receipt')
  await expectClosed(page, 'stock_trans_detail')
  await open(page, 'stock_inventory_batch_list', { GoodsID: first.GoodsID, GoodsDesc: first.GoodsDesc })
  await expect(front(page).getByText(`Stock ${stockThere + 3}`, { exact: true })).toBeVisible()
  expect(await audit(page)).toEqual([])
})

/** Opens a new draft with one line for each of the goods. `more` has their quantities. */
async function openDraft(
  page: Page,
  kind: 'Adjust' | 'Check' | 'Out',
  StockNO: string,
  goods: Array<Record<string, string>>,
  more: object,
) {
  const fields = ['GoodsID', 'BatchNO', 'ProduceDate', 'ExpireDate']
  // Turns the goods into one array per field, as the backend takes them: goods a and b give
  // `GoodsID: [a, b]`. The arrays in `more` must have the same order and length, since a line is
  // held together only by its index.
  const columns = Object.fromEntries(fields.map((field) => [field, goods.map((batch) => batch[field])]))
  const form = { UpdateFlag: 'I', StockNO, Type: 1, ...columns, ...more }
  const { PaperNO } = await post(page, `APP_Stock${kind}Modify`, form)
  await open(page, `stock_${kind.toLowerCase()}_detail`, { UpdateFlag: 'U', PaperNO })
  // Waits until all lines are on the screen, so that a test doesn't scan or tap in a half-loaded
  // draft.
  await expect(front(page).getByRole('article')).toHaveCount(goods.length)
  // Carries the paper's number and the flag for a change, so a test can post it again as an edit
  // from another phone. Setting `UpdateFlag` back to 'I' makes a separate paper of it.
  return { ...form, UpdateFlag: 'U', PaperNO }
}

const sell = (page: Page, StoreID: string | number, { GoodsID }: { GoodsID: string }) =>
  post(page, 'APP_TradeGoodsOrderAdd_v2', {
    ...{ StoreID, GoodsID: [GoodsID], GoodsQty: [1], GoodsTotal: [5], GoodsOrderIdx: [1], XianJin: 5 },
  })

test('an adjustment books the difference that it shows, although goods are sold before it is approved', async ({
  page,
}) => {
  const { StoreID, own, goods, stockOf } = await stockroom(page)
  const [untouched, retyped] = goods
  const stocks = [untouched.StockQty, retyped.StockQty]
  // Both lines start with a difference of 0, because the quantity entered equals the stock.
  await openDraft(page, 'Adjust', own.StockNO, [untouched, retyped], { Qty: stocks })
  for (const batch of [untouched, retyped]) await sell(page, StoreID, batch)
  await quantity(page, retyped.GoodsDesc).click()
  // Types the old stock again after the sale. With 20 before and 19 now, that means one more than
  // there is, hence the +1.
  await enter(page, retyped.StockQty)
  await expect(card(page, retyped.GoodsDesc)).toContainText('+1')
  await expect(card(page, untouched.GoodsDesc)).not.toContainText('+')
  await approve(page)
  await expectClosed(page, 'stock_adjust_detail')
  // The untouched line books its difference of 0 and keeps the sale: 20 becomes 19. The retyped
  // one books +1 on 19 and ends at 20.
  expect([await stockOf(untouched), await stockOf(retyped)]).toEqual([stocks[0] - 1, stocks[1]])
  expect(await audit(page)).toEqual([])
})

test('sales are neither lost nor doubled by a count that is typed later or continued by scan', async ({ page }) => {
  const { StoreID, own, goods, stockOf } = await stockroom(page)
  const [continued, retyped, picked] = goods
  async function retype({ GoodsDesc }: { GoodsDesc: string }, count: number) {
    // Listening starts before the tap, or a quick answer could be missed. It is awaited at the
    // end, so that a sale posted next can't slip in before the stock for this count has been read.
    const stockRead = nextAnswer(page, 'APP_StockCheckSelectGoodsLikeStd')
    await quantity(page, GoodsDesc).click()
    await front(page).locator('.backspace').click({ clickCount: 3 })
    await enter(page, count)
    await expect(card(page, GoodsDesc).getByRole('definition')).toHaveText(String(count))
    await stockRead
  }
  // The three products take the sale at different moments: `continued` between two parts of its
  // count, `picked` before its count is typed, and `retyped` after it.
  await openDraft(page, 'Check', own.StockNO, [continued, retyped], { Number: [continued.StockQty - 2, 1] })

  // The gun's Enter must not press the row that was tapped last, which would take its line out again.
  await tap(page, 'Add products')
  await sheet(page).getByRole('searchbox').fill(picked.Barcode)
  await sheet(page).getByRole('searchbox').press('Enter')
  // Waits for the search to narrow the list to one row before tapping it.
  await expect(sheet(page).locator('[aria-pressed]')).toHaveCount(1)
  await sheet(page).getByText(picked.GoodsDesc).click()
  await scanWithGun(page, retyped.Barcode)
  await expect(sheet(page).locator('[aria-pressed]')).toContainText(retyped.GoodsDesc)
  await sheet(page).getByRole('button', { name: 'Close' }).click()

  await sell(page, StoreID, continued)
  // Adds to the draft's figure: from 20, 18 were counted, one was sold and 2 more are scanned. The
  // count of 20 includes the piece sold in between, so 19 must be left.
  await scanWithGun(page, continued.Barcode)
  await enter(page, 2)
  await sell(page, StoreID, picked)
  // The sale is already in this figure: 19 are typed after one of 20 was sold, and booking must
  // not take it off a second time.
  await retype(picked, picked.StockQty - 1)
  // Here the full 20 are typed first and the sale follows, so it still has to come off.
  await retype(retyped, retyped.StockQty)
  await sell(page, StoreID, retyped)
  await approve(page)
  await expectClosed(page, 'stock_check_detail')

  // Soft checks go on after a failure, so one run shows which of the three orders went wrong.
  for (const batch of [continued, retyped, picked]) expect.soft(await stockOf(batch)).toBe(batch.StockQty - 1)
})

test('after a refused approval, the next one shows what another phone has changed, and then books that', async ({
  page,
}) => {
  const { own, goods, stockOf } = await stockroom(page)
  const [first] = goods
  const draft = await openDraft(page, 'Out', own.StockNO, [first], { Number: [1] })
  const json = { success: false, message: 'Not right now' }
  // Answers the first approval in the backend's place, so nothing is booked. The next attempt gets
  // through.
  await page.route(/APP_StockOutCheck/, (route) => route.fulfill({ json }), { times: 1 })
  await approve(page)
  await expect(toast(page, json.message)).toBeVisible()
  await post(page, 'APP_StockOutModify', { ...draft, Number: [4] }) // from another phone
  await approve(page)
  // This second answer closes the notice that the paper has changed. Nothing may be booked until
  // the 4 has been shown and approved once more.
  await answer(page)
  await expect(quantity(page, first.GoodsDesc)).toHaveText('4')
  await approve(page)
  await expectClosed(page, 'stock_out_detail')
  expect(await stockOf(first)).toBe(first.StockQty - 4)
})

test('a stock-out of more than there is names the product, and shows what is left', async ({ page }) => {
  const { own, goods } = await stockroom(page)
  const [first] = goods
  const { StockQty, GoodsDesc } = first
  const draft = await openDraft(page, 'Out', own.StockNO, [first], { Number: [StockQty] })
  const other = { ...draft, UpdateFlag: 'I', Number: [StockQty - 2] }
  // The inner post saves the second paper, and its reply, which holds the paper's number, is what
  // the outer post approves. That leaves 2 in stock, while the open draft still asks for all.
  await post(page, 'APP_StockOutCheck', await post(page, 'APP_StockOutModify', other))
  await approve(page)
  await expect(toast(page, `${GoodsDesc}: only 2 in stock.`)).toBeVisible()
  await expect(card(page, GoodsDesc).getByRole('definition')).toHaveText('2')
})

/** The user wants 2 less than there were, and a colleague has booked 5 less in the meantime. */
async function approveAfterCorrection(
  page: Page,
  goods: { RowID: string; GoodsDesc: string; StockQty: number },
  stockOf: (goods: { RowID: string }) => Promise<number>,
) {
  // This first approval must only report the change. With 20 at the start, the colleague has
  // booked 15 and the user wants 18, so the line turns to +3.
  await approve(page)
  await expect(page.getByRole('alertdialog')).toContainText('changed elsewhere')
  await answer(page)
  await expect(card(page, goods.GoodsDesc)).toContainText('+3')
  // Still the colleague's figure, which proves that the refused approval booked nothing. Only the
  // second one moves the stock from 15 to 18.
  expect(await stockOf(goods)).toBe(goods.StockQty - 5)
  await approve(page)
  await expectClosed(page, 'stock_adjust_detail')
  expect(await stockOf(goods)).toBe(goods.StockQty - 2)
}

test('a difference that a colleague has corrected meanwhile is shown anew before it is booked', async ({ page }) => {
  const { own, goods, stockOf } = await stockroom(page)
  const [first] = goods
  const { StockQty } = first
  const draft = await openDraft(page, 'Adjust', own.StockNO, [first], { Qty: [StockQty - 2] })
  // A separate paper for the same batch, flagged as new, so the open draft itself stays as it was.
  const other = { ...draft, UpdateFlag: 'I', Qty: [StockQty - 5] }
  await post(page, 'APP_StockAdjustCheck', await post(page, 'APP_StockAdjustModify', other))
  await approveAfterCorrection(page, first, stockOf)
})

test('a new adjustment is not booked before it shows what a colleague has corrected since it was begun', async ({
  page,
}) => {
  const { own, goods, stockOf } = await stockroom(page)
  const [first] = goods
  const { StockQty, GoodsDesc, GoodsID, BatchNO, ProduceDate, ExpireDate } = first
  await open(page, 'stock_adjust_detail')
  await chooseWarehouse(page, 'Warehouse', own.StockDesc)
  await scanWithGun(page, first.Barcode)
  await enter(page, StockQty - 2)
  const batch = { GoodsID: [GoodsID], BatchNO: [BatchNO], ProduceDate: [ProduceDate], ExpireDate: [ExpireDate] }
  const other = { UpdateFlag: 'I', StockNO: own.StockNO, ...batch, Qty: [StockQty - 5] }
  await post(page, 'APP_StockAdjustCheck', await post(page, 'APP_StockAdjustModify', other))
  // The screen still shows the difference from the old stock. The page hasn't noticed the
  // correction, so the approval has to find it.
  await expect(card(page, GoodsDesc)).toContainText('-2')
  await approveAfterCorrection(page, first, stockOf)
})

test('a draft that another phone has approved is shown as booked, and not booked again', async ({ page }) => {
  const { own, goods, stockOf } = await stockroom(page)
  const [first] = goods
  const { PaperNO } = await openDraft(page, 'Out', own.StockNO, [first], { Number: [1] })
  // Approves the paper directly, while the open window still takes it for a draft.
  await post(page, 'APP_StockOutCheck', { PaperNO })
  await approve(page)
  await expect(front(page).getByText('Completed')).toBeVisible()
  // One piece has gone, not two, although the approval was tapped here as well.
  expect(await stockOf(first)).toBe(first.StockQty - 1)
})

test('two people count together, and neither save nor approval drops what the other has counted', async ({ page }) => {
  const { own, goods, stockOf } = await stockroom(page)
  const [first, second, third] = goods
  const { PaperNO } = await openDraft(page, 'Check', own.StockNO, [first], { Number: [first.StockQty - 1] })
  const other = await colleague(page, accounts.shop.manager)
  const reopen = (phone: Page) => open(phone, 'stock_check_detail', { UpdateFlag: 'U', PaperNO })
  async function count(phone: Page, { Barcode, GoodsDesc }: Record<string, string>, counted: number) {
    // The lines must be loaded before the gun types, as the paper may have just been opened.
    await expect(front(phone).getByRole('article').first()).toBeVisible()
    await scanWithGun(phone, Barcode!)
    await enter(phone, counted)
    await expect(card(phone, GoodsDesc!)).toBeVisible()
  }

  await reopen(other)
  await count(other, second, second.StockQty - 2)
  await fromMenu(other, 'Save draft')
  await expectClosed(other, 'stock_check_detail')
  // This page opened the paper before the colleague saved, so it knows nothing of the second
  // product. Its save must add the third line without dropping that one, which makes three.
  await count(page, third, third.StockQty - 3)
  await fromMenu(page, 'Save draft')
  await expectClosed(page, 'stock_check_detail')

  await reopen(page)
  await expect(front(page).getByRole('article')).toHaveCount(3)
  // Now the colleague removes the first line and changes the second, while `page` still shows all
  // three as they were.
  await reopen(other)
  await card(other, first.GoodsDesc).getByRole('button', { name: 'Delete' }).click()
  await quantity(other, second.GoodsDesc).click()
  await front(other).locator('.backspace').click({ clickCount: 3 })
  await enter(other, second.StockQty + 1)
  await fromMenu(other, 'Save draft')
  await expectClosed(other, 'stock_check_detail')

  await approve(page)
  // The approval stops and takes over the colleague's version, including the removed line. It
  // takes a second approval to book it.
  await expect(page.getByRole('alertdialog')).toContainText('changed elsewhere')
  await answer(page)
  await expect(card(page, first.GoodsDesc)).toHaveCount(0)
  await expect(quantity(page, second.GoodsDesc)).toHaveText(String(second.StockQty + 1))
  await approve(page)
  await expectClosed(page, 'stock_check_detail')
  // The first product keeps its old stock, because its line, counted one short, was deleted before
  // booking.
  expect([await stockOf(first), await stockOf(second), await stockOf(third)]).toEqual([
    first.StockQty,
    second.StockQty + 1,
    third.StockQty - 3,
  ])
  expect(await audit(page)).toEqual([])
  await other.context().close()
})

test('goods that two people have counted in two places are added up, and nothing is lost when a colleague is first', async ({
  page,
}) => {
  const { own, goods, stockOf } = await stockroom(page)
  const [first, second, third] = goods
  const draft = await openDraft(page, 'Check', own.StockNO, [first], { Number: [first.StockQty] })
  const { PaperNO } = draft
  async function count({ Barcode, GoodsDesc }: Record<string, string>, counted: number) {
    await scanWithGun(page, Barcode!)
    await enter(page, counted)
    await expect(card(page, GoodsDesc!)).toBeVisible()
  }
  // Gives the same columns as `openDraft`. Spread after the draft, they replace its lines, so a
  // product left out here is taken off the paper.
  const columnsOf = (batches: Array<Record<string, string>>) =>
    Object.fromEntries(
      ['GoodsID', 'BatchNO', 'ProduceDate', 'ExpireDate'].map((field) => [field, batches.map((batch) => batch[field])]),
    )

  // The colleague's count stands in this very document, so it locks nobody out of it.
  await post(page, 'APP_StockCheckModify', { ...draft, ...columnsOf([first, second]), Number: [first.StockQty, 3] })
  await count(second, 5)
  await fromMenu(page, 'Save draft')
  // The escapes are invisible Unicode direction marks. U+2069 ends the isolated stretch around the
  // product name, and U+2066 starts a left-to-right one that keeps "5 → 3" in order.
  await expect(page.getByRole('alertdialog')).toContainText(`${second.GoodsDesc}\u2069: \u20665 → 3`)
  await answer(page)
  await quantity(page, second.GoodsDesc).click()
  await front(page).locator('.backspace').click()
  // The sum of both places, 5 here and 3 at the colleague's. The test types it itself, after the
  // dialog has shown both figures.
  await enter(page, 8)
  await fromMenu(page, 'Save draft')
  await expectClosed(page, 'stock_check_detail')

  await open(page, 'stock_check_detail', { UpdateFlag: 'U', PaperNO })
  await expect(quantity(page, second.GoodsDesc)).toHaveText('8')
  await count(third, third.StockQty - 1)
  // The colleague takes the first product out before he approves the rest. Only the third is on this phone alone.
  await post(page, 'APP_StockCheckModify', { ...draft, ...columnsOf([second]), Number: [8] })
  // Closes the paper while the third product is only on this phone. Its count has to move to a new
  // paper, which therefore has a single line.
  await post(page, 'APP_StockCheckCheck', { PaperNO })
  await approve(page)
  await expect(page.getByRole('alertdialog')).toContainText(`Only this phone has: ${third.GoodsDesc}`)
  await answer(page)
  await expect(front(page).getByRole('main').getByRole('article')).toHaveCount(1)
  await approve(page)
  await expectClosed(page, 'stock_check_detail')
  // The second product stands at the 8 that the colleague approved, and the third at what the new
  // paper booked.
  expect([await stockOf(second), await stockOf(third)]).toEqual([8, third.StockQty - 1])
  expect(await audit(page)).toEqual([])
})

test('a count is offered for a new document if a colleague approves the old one while it is typed', async ({
  page,
}) => {
  const { own, goods, stockOf } = await stockroom(page)
  const [first, second] = goods
  // Hides the global `Number` inside this test, because the backend's column has that name.
  const Number = [first.StockQty, second.StockQty]
  const { PaperNO } = await openDraft(page, 'Check', own.StockNO, [first, second], { Number })
  const other = await colleague(page, accounts.shop.manager)
  await open(other, 'stock_check_detail', { UpdateFlag: 'U', PaperNO })
  // Both phones have the same paper open, and each retypes a different line without saving it.
  for (const [phone, { GoodsDesc, StockQty }] of [
    [page, first],
    [other, second],
  ] as const) {
    await quantity(phone, GoodsDesc).click()
    await front(phone).locator('.backspace').click({ clickCount: 3 })
    await enter(phone, StockQty - 2)
  }
  await approve(other)
  await expectClosed(other, 'stock_check_detail')

  await approve(page)
  // The colleague's approval booked the first product as the draft had it. The newer count from
  // this phone is offered for a new paper and must not be dropped.
  await expect(page.getByRole('alertdialog')).toContainText(`${first.GoodsDesc} × ${first.StockQty - 2}. Put them`)
  await answer(page)
  await expect(front(page).getByRole('main').getByRole('article')).toHaveCount(1)
  await approve(page)
  await expectClosed(page, 'stock_check_detail')
  // Each product ends at the count typed last, though they were booked through two papers.
  expect([await stockOf(first), await stockOf(second)]).toEqual([first.StockQty - 2, second.StockQty - 2])
  expect(await audit(page)).toEqual([])
  await other.context().close()
})

test('two codes without Enter stay apart when the page is too busy to notice the pause', async ({ page }) => {
  const { own, goods } = await stockroom(page)
  await openDraft(page, 'Check', own.StockNO, [goods[0]], { Number: [1] })
  await front(page)
    .locator('body')
    .evaluate(
      (body, codes: string[]) =>
        codes.forEach((code, index) => {
          // All keys are sent in one go, with no real pause between the codes. Only the time
          // stamps, 1000 for the first code and 2000 for the second, tell them apart.
          for (const key of code) {
            const event = new KeyboardEvent('keydown', { key, bubbles: true })
            // `timeStamp` can't be set through the constructor, so a property on the event itself
            // covers the built-in one.
            body.dispatchEvent(Object.defineProperty(event, 'timeStamp', { value: 1000 * (index + 1) }))
          }
        }),
      [goods[0].Barcode, goods[1].Barcode],
    )
  // One code in the panel and one waiting. Had they run together, there would be a single scan and
  // nothing waiting.
  await expect(panel(page)).toContainText('More scans waiting: 1')
})

test('lost answers make one stock-out, with the lines added since, and book it once', async ({ page }) => {
  const { StoreID, own, goods, stockOf } = await stockroom(page)
  const [first, second] = goods
  const countPapers = async () => (await ask(page, 'APP_StockOutStd', { StoreID })).length
  const before = await countPapers()
  // On a screen this small, a line added at the end can fall outside the view, which gives the
  // viewport check below its point.
  await page.setViewportSize({ width: 320, height: 568 })
  await open(page, 'stock_out_detail')
  await tap(page, 'Add products')
  await expect(toast(page, 'Select a warehouse first')).toBeVisible()
  await chooseWarehouse(page, 'Warehouse', own.StockDesc)
  await tap(page, 'Add products')
  await sheet(page).getByRole('searchbox').fill(first.Barcode)
  await sheet(page).getByRole('searchbox').press('Enter')
  await expect(sheet(page).locator('[aria-pressed]')).toHaveCount(1)
  await sheet(page).getByText(first.GoodsDesc).click()
  await sheet(page).getByRole('button', { name: 'Close' }).click()

  // Expects a dialog with a single button, as a click on more than one match fails.
  const acknowledge = () => page.getByRole('alertdialog').getByRole('button').click()
  await loseAnswer(page, 'APP_StockOutModify')
  await fromMenu(page, 'Save draft')
  await acknowledge()

  await quantity(page, first.GoodsDesc).click()
  // Scans while the keyboard is still open for the first line. The 2 typed next must go to the
  // second product.
  await scanWithGun(page, second.Barcode)
  await enter(page, 2)
  await expect(card(page, second.GoodsDesc)).toBeInViewport({ ratio: 0.99 })
  await loseAnswer(page, 'APP_StockOutCheck')
  await loseRequest(page, 'APP_StockOutDos') // so the page can't find out by itself
  await tap(page, 'Approve')
  // Set up before the confirmation that sends the request, or the failure could pass unnoticed.
  const lost = page.waitForEvent('requestfailed')
  await answer(page)
  await lost
  await acknowledge()
  // Waits until no part of the window is blocked any more, so that the second approval can be
  // tapped.
  await expect(front(page).locator('[inert]')).toHaveCount(0)
  await approve(page)
  await expectClosed(page, 'stock_out_detail')

  // Saving and approving were both repeated, yet there may be only one more paper, and each
  // quantity may come off only once.
  expect(await countPapers()).toBe(before + 1)
  expect([await stockOf(first), await stockOf(second)]).toEqual([first.StockQty - 1, second.StockQty - 2])
})

test.describe('on a touch screen', () => {
  // Playwright's `tap()` needs a context with touch turned on.
  test.use({ hasTouch: true })

  test('an adjustment by camera is saved, survives a failed load, and is deleted', async ({ page }) => {
    const { StoreID, own, goods } = await stockroom(page)
    const [first, second] = goods
    await open(page, 'stock_adjust_detail')
    await chooseWarehouse(page, 'Warehouse', own.StockDesc)
    await tap(page, 'Scan')
    // The empty entry accepts the stock as offered, a difference of 0. The '0' says that nothing
    // is left, so the line shows the whole stock as missing.
    for (const [{ Barcode }, digits] of [
      [first, ''],
      [second, '0'],
    ]) {
      // The camera view has to be back before the next code is sent.
      await expect(front(page).locator('.scan-box')).toBeVisible()
      await page.evaluate(`window.shellTest.scan('${Barcode}')`)
      await enter(page, digits)
    }
    await expect(front(page).locator('.scan-box')).toBeVisible()
    await pressBack(page)
    await expect(quantity(page, first.GoodsDesc)).toHaveText(String(first.StockQty))
    await expect(card(page, second.GoodsDesc)).toContainText(`-${second.StockQty}`)

    // The keyboard stays with its line when one above goes. Lifting the finger from "Done" taps nothing below it.
    await quantity(page, second.GoodsDesc).click()
    // Removes the line above while the keyboard is open for the second one. The 7 must still reach
    // that second line.
    await card(page, first.GoodsDesc).getByRole('button', { name: 'Delete' }).click()
    await answer(page)
    for (const name of ['7', 'Done']) await front(page).getByRole('button', { name, exact: true }).tap()
    await card(page, second.GoodsDesc).getByLabel('Notes').fill(' broken ')
    await fromMenu(page, 'Save draft')
    await expectClosed(page, 'stock_adjust_detail')

    const { PaperNO } = (await ask(page, 'APP_StockAdjustStd', { StoreID }))[0]
    const { $1: lines } = await askRecord(page, 'APP_StockAdjustDos', { PaperNO })
    // An array is matched by its length too, so the deleted line must be gone. The note comes back
    // without the spaces typed around it.
    expect(lines).toMatchObject([{ GoodsID: second.GoodsID, Qty: 7, Memo: 'broken' }])

    await loseRequest(page, 'APP_StockAdjustDos')
    await open(page, 'stock_adjust_detail', { UpdateFlag: 'U', PaperNO })
    // After the failed load the menu has to stay hidden, so there is no saving or deleting a draft
    // that never arrived.
    await expect(front(page).getByRole('button', { name: 'Try again' })).toBeVisible()
    await expect(page.getByRole('button', { name: 'More', exact: true })).toBeHidden()
    await tap(page, 'Try again')
    await expect(quantity(page, second.GoodsDesc)).toHaveText('7')
    await pressBack(page)
    await expect(page.getByText(/Unsaved changes to/)).toBeVisible()
    // Cancel keeps the window open, which the menu entry in the next step needs.
    await answer(page, 'Cancel')
    await fromMenu(page, 'Delete draft')
    await answer(page)
    await expectClosed(page, 'stock_adjust_detail')
    // A closed window alone wouldn't prove the deletion, so the backend is asked for the paper and
    // must refuse.
    await expect(askRecord(page, 'APP_StockAdjustDos', { PaperNO })).rejects.toThrow('does not exist')
  })
})
