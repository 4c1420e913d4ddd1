/*
 * Tests ordering, direct buying and receiving of goods in the purchase editors. Purchases are made
 * on the screen or posted straight to the backend where only their later life matters. Quantities,
 * prices, batches and dates are typed on the app's own number keyboard, into a line's card or into
 * the panel that a scan opens. Each test then compares stock, batches or purchases with what they
 * were, which shows lost and doubled bookings. Several tests bring in a colleague, a second phone
 * or a lost answer to see how the editor deals with data that changed behind it.
 */
import { accounts } from '@/demo-backend/accounts'
import { CATEGORY } from '@/demo-backend/model'
import { registerGermanShop } from '../account/registrationForm'
import { answer, ask, askRecord, audit, colleague, currentSession, expect, front, logInAs } from '../support'
import {
  loseAnswer,
  loseRequest,
  open,
  post,
  postsOf,
  pressBack,
  scanWithGun,
  tap,
  test,
  toast,
  windows,
  type Page,
} from '../support'

const ORDER = 'purchase_purchase_in_detail'

/** Signs in, and finds products with a barcode that nobody is counting: one tracked by batch and expiry, two not. */
async function stockroom(page: Page, account: string) {
  await logInAs(page, account)
  // The session exists only after signing in, and its store decides which warehouse is the
  // default.
  const { storeID: StoreID } = await currentSession(page)
  const { StockNO, StockDesc } = (await ask(page, 'APP_StockStorageStd', { StoreID })).find((row) => row.IsDefault)
  const all = await ask(page, 'APP_PurchaseInSelectGoodsStd', { StockNO })
  // A product without a barcode couldn't be scanned.
  const free = all.filter(({ Barcode, HasStockCheck }) => Barcode && !HasStockCheck)
  const [plain, other] = free.filter(({ ExpireManageTag }) => !ExpireManageTag)
  // The barcode goes in as the search text, which gives one row for each batch in stock.
  const batchesOf = ({ Barcode }: { Barcode: string }) =>
    ask(page, 'APP_StockCheckSelectGoodsLikeStd', { StockNO, GoodsDesc: Barcode })
  // Adds up the batches, so 7 in one and 3 in another give 10. A product without any batch gives
  // 0.
  const stockOf = async (goods: { Barcode: string }) =>
    (await batchesOf(goods)).reduce((total, { StockQty }) => total + StockQty, 0)
  return { StockNO, StockDesc, tracked: free.find((goods) => goods.ExpireManageTag), plain, other, batchesOf, stockOf }
}

/**
 * Warehouses, suppliers and products are all chosen in a sheet whose name begins with 'Select', so
 * this matches whichever is open.
 */
const sheet = (page: Page) => front(page).getByRole('dialog', { name: /^Select/ })
const panel = (page: Page) => front(page).getByRole('dialog', { name: 'Scanned code' })
/**
 * One card stands for one line. A product received in two batches has two cards, and `nth` tells
 * them apart.
 */
const cards = (page: Page, { GoodsDesc }: { GoodsDesc: string }) =>
  front(page).getByRole('main').getByRole('article').filter({ hasText: GoodsDesc })
/**
 * The label is matched as a part of the name. It works on the panel and on a card alike, but a
 * click needs a single match, so a product with two cards has to be narrowed down first.
 */
const field = (place: ReturnType<typeof panel>, label: string) => place.getByRole('button', { name: label })
const expectClosed = (page: Page, name: string) => expect.poll(() => windows(page)).not.toContain(name)

/** Types on the number keyboard. "<" is backspace. */
async function press(page: Page, keys: string) {
  // The keys are tapped one after another, because their order makes the number. Typing adds to
  // what is there: '<6' turns 1 into 6, and '<<6' turns 10 into 6.
  for (const key of keys) await (key === '<' ? front(page).locator('.backspace').click() : tap(page, key))
}

async function enter(page: Page, keys: string) {
  await press(page, keys)
  await tap(page, 'Done')
}

async function choose(page: Page, label: string, name: string) {
  await front(page).getByLabel(label, { exact: true }).click()
  await sheet(page).getByText(name, { exact: true }).click()
}

async function start(page: Page, route: string, warehouse: string, supplier: string) {
  await answer(page, 'New purchase')
  await page.getByRole('menuitem', { name: route }).click()
  await choose(page, 'Warehouse', warehouse)
  // Both sheets match the same locator. Without this wait, the supplier could be looked for in the
  // warehouse sheet while it is still closing.
  await expect(sheet(page)).toBeHidden()
  await choose(page, 'Supplier', supplier)
  await expect(sheet(page)).toBeHidden()
}

async function fromMenu(page: Page, name: string) {
  await answer(page, 'More')
  await page.getByRole('menuitem', { name }).click()
}

test('two drafts at a supplier’s price are merged, sent, and received in two batches', async ({ page }) => {
  test.slow()
  const { StockNO, StockDesc, tracked, plain, other, batchesOf, stockOf } = await stockroom(page, accounts.shop.owner)
  // The demo stock isn't empty, so the end of the test checks the increase and not a fixed amount.
  const before = [await stockOf(tracked), await stockOf(plain)]
  await post(page, 'APP_SupplierModify', { UpdateFlag: 'I', SupplierDesc: 'North Mill' })
  // The new supplier's number is looked up by name. As nobody else buys from North Mill, it also
  // singles out the purchase at the end.
  const [{ SupplierNO }] = await ask(page, 'APP_SupplierStd', { SupplierDesc: 'North Mill' })
  await post(page, 'APP_SupplierGoodsBatch', { GoodsID: [tracked.GoodsID], SupplierNO: [SupplierNO] })
  await open(page, 'purchase_supplier_goods_detail', { GoodsID: tracked.GoodsID })
  const terms = front(page).locator('section').filter({ hasText: 'North Mill' })
  await terms.getByRole('textbox', { name: 'Purchase price' }).fill('2.5')
  await tap(page, 'Save')
  await expectClosed(page, 'purchase_supplier_goods_detail')

  const list = await open(page, 'purchase_purchase_in_list')
  await start(page, 'Purchase order', StockDesc, 'North Mill')
  await tap(page, 'Add products')
  await sheet(page).getByRole('searchbox').fill(tracked.Barcode)
  await sheet(page).getByRole('searchbox').press('Enter')
  // The price agreed with this supplier must already be offered here, before the product is added.
  await expect(sheet(page).locator('[aria-pressed]')).toHaveText([/Purchase price\s2\.5/])
  await sheet(page).getByText(tracked.GoodsDesc).click()
  await sheet(page).getByRole('button', { name: 'Close' }).click()
  await field(cards(page, tracked), 'Purchased').click()
  // The first draft orders 6 of the tracked product.
  await enter(page, '<6')
  await fromMenu(page, 'Save draft')
  await expectClosed(page, ORDER)

  // Three codes arrive before the first lookup is answered. A product that is scanned again keeps its one line.
  await start(page, 'Purchase order', StockDesc, 'North Mill')
  // A placeholder until the promise below hands over its real `resolve`, which happens at once,
  // before the route can need it.
  let letAnswer = () => {}
  const answered = new Promise<void>((resolve) => (letAnswer = resolve))
  // Only the first lookup is held back; with `times: 1` the later ones pass untouched.
  await page.route(/SelectGoodsStd/, (route) => answered.then(() => route.continue()), { times: 1 })
  for (const { Barcode } of [tracked, plain, tracked]) await scanWithGun(page, Barcode)
  letAnswer()
  await expect(panel(page)).toContainText('More scans waiting: 2')
  await enter(page, '3')
  await expect(panel(page)).toContainText(plain.GoodsDesc)
  await enter(page, '2')
  await expect(panel(page)).toContainText('is already on the list')
  // The third scan leads back to the first product, whose 3 becomes 4. This draft thus holds 4 of
  // the tracked product and 2 of the plain one.
  await enter(page, '<4')
  await fromMenu(page, 'Save draft')
  await expectClosed(page, ORDER)

  const drafts = list.getByRole('article').filter({ hasText: 'North Mill' })
  await expect(drafts).toHaveCount(2)
  await tap(page, 'Merge drafts')
  for (const index of [0, 1]) await drafts.nth(index).getByRole('checkbox').click()
  await tap(page, 'Merge (2)')
  await answer(page)
  // The merged draft takes the place of both: 6 + 4 = 10 of the tracked product, and 2 of the
  // plain one.
  await expect(drafts).toHaveCount(1)
  await drafts.getByRole('button').first().click()
  await tap(page, 'Send order')
  await answer(page)
  await expectClosed(page, ORDER)
  await expect(drafts).toContainText('Sent')

  await drafts.getByRole('button').first().click()
  // Before anything is entered, the ordered quantity is shown as received.
  await expect(field(cards(page, tracked), 'Received')).toContainText('10')
  await scanWithGun(page, other.Barcode)
  await expect(front(page).getByText('is not part of this purchase')).toBeVisible()
  await scanWithGun(page, tracked.Barcode)
  await press(page, '7')
  await field(panel(page), 'Batch number').click()
  await enter(page, '71')
  // A tracked product needs its expiry date, so Done refuses to finish. The next digits go to the
  // date without a tap on it, which shows that the keyboard has moved there.
  await expect(toast(page, 'Enter the expiry date with 8 digits')).toBeVisible()
  await enter(page, '20990301')
  await field(cards(page, plain), 'Received').click()
  // Empties the quantity, as if none of the plain product had come. It is left out of the stock
  // and named in a question later.
  await enter(page, '<')
  await field(cards(page, tracked), 'Add batch').click()
  const second = cards(page, tracked).nth(1)
  await field(second, 'Received').click()
  // The second batch makes the delivery complete: 7 + 3 = 10.
  await enter(page, '<3')
  await field(second, 'Batch number').click()
  await enter(page, '72')
  // Saving accepts the missing expiry date of the second batch; only receiving insists on it.
  await fromMenu(page, 'Save')
  await expectClosed(page, ORDER)

  await drafts.getByRole('button').first().click()
  await expect(field(second, 'Delete batch')).toBeVisible()
  await tap(page, 'Receive into stock')
  // Instead of receiving, the editor opens the field that is missing, so the date can be typed
  // without choosing it.
  await expect(field(second, 'Expiry date')).toHaveAttribute('aria-pressed', 'true')
  await enter(page, '20990401')
  await tap(page, 'Receive into stock')
  // Two questions follow each other: first the product of which nothing came, then the receipt
  // itself.
  await expect(page.getByRole('alertdialog')).toContainText(plain.GoodsDesc)
  await answer(page)
  await expect(page.getByText('Receive these products into stock?')).toBeVisible()
  await answer(page)
  await expectClosed(page, ORDER)

  await drafts.getByRole('button').first().click()
  // Three pieces at 2.5 make 7.50.
  await expect(second).toContainText(/Received subtotal\s*7\.50/)
  expect([await stockOf(tracked), await stockOf(plain)]).toEqual([before[0] + 10, before[1]])
  // The pattern picks the batches 71 and 72 and leaves out others that the product may have had in
  // stock.
  expect((await batchesOf(tracked)).filter(({ BatchNO }) => /^7\d$/.test(BatchNO))).toMatchObject([
    { BatchNO: '71', StockQty: 7, ExpireDate: '2099-03-01' },
    { BatchNO: '72', StockQty: 3, ExpireDate: '2099-04-01' },
  ])
  const purchase = (await ask(page, 'APP_PurchaseStd', { StockNO })).find((row) => row.SupplierNO === SupplierNO)
  // Ordered are 10 + 2 = 12, received only 10, and these cost 10 × 2.5 = 25.
  expect(purchase).toMatchObject({ GoodsQty: 12, ReceiveQty: 10 })
  expect(purchase.TotalAmount).toBe(25) // the two pieces that never came cost nothing
  expect(await audit(page)).toEqual([])
})

test('a product that is scanned again in another batch gets a line for it, and the last question says what is missing', async ({
  page,
}) => {
  const { StockNO, tracked, batchesOf } = await stockroom(page, accounts.shop.owner)
  const [{ SupplierNO }] = await ask(page, 'APP_SupplierStd')
  const undated = { BatchNO: [''], ProduceDate: ['1900-01-01'], ExpireDate: ['9999-12-31'] }
  // The lists run in parallel: the same index in each describes the same line. The purchase is
  // posted directly, because making it isn't what is tested here.
  const { PaperNO } = await post(page, 'APP_PurchaseModify', {
    ...{ UpdateFlag: 'I', StockNO, SupplierNO, ChargeDay: '2026-03-02', Memo: '' },
    ...{ GoodsID: [tracked.GoodsID], Qty: [12], ReceiveQty: [12], Price: [2], ...undated },
  })
  await post(page, 'APP_PurchaseSend', { PaperNO })
  await open(page, ORDER, { UpdateFlag: 'U', PaperNO })
  // Scanning waits until the lines have loaded, since a code is looked up among them.
  await expect(field(cards(page, tracked), 'Received')).toContainText('12')
  // The third delivery belongs to the batch of the first, so it must be added there: 6 + 1 = 7 in
  // batch 71 and 3 in batch 72. A line for each scan would give three cards instead of two.
  for (const [quantity, batch] of [
    ['6', '71'],
    ['3', '72'],
    ['1', '71'],
  ] as const) {
    await scanWithGun(page, tracked.Barcode)
    await press(page, quantity)
    await field(panel(page), 'Batch number').click()
    await press(page, batch)
    await field(panel(page), 'Expiry date').click()
    await enter(page, '20990301')
  }
  await expect(cards(page, tracked)).toHaveCount(2)
  await tap(page, 'Receive into stock')
  // The question compares the sum of both lines with the order: 7 + 3 = 10 of 12.
  await expect(page.getByRole('alertdialog')).toContainText(/Purchased\s12 · Received\s10/)
  await answer(page)
  await expectClosed(page, ORDER)
  expect((await batchesOf(tracked)).filter(({ BatchNO }) => /^7\d$/.test(BatchNO))).toMatchObject([
    { BatchNO: '71', StockQty: 7 },
    { BatchNO: '72', StockQty: 3 },
  ])
  expect(await audit(page)).toEqual([])
})

test('what is scanned of a delivery after a break is added to what was scanned before', async ({ page }) => {
  const { StockNO, plain } = await stockroom(page, accounts.shop.owner)
  // The product is switched to batches first, so that a batch can be added to it further down.
  await post(page, 'APP_GoodsBatchManageModify', { GoodsID: [plain.GoodsID], BatchManageTag: 1 })
  const [{ SupplierNO }] = await ask(page, 'APP_SupplierStd')
  const batch = { BatchNO: [''], ProduceDate: ['1900-01-01'], ExpireDate: ['9999-12-31'] }
  const { PaperNO } = await post(page, 'APP_PurchaseModify', {
    ...{ UpdateFlag: 'I', StockNO, SupplierNO, ChargeDay: '2026-03-02', Memo: '' },
    ...{ GoodsID: [plain.GoodsID], Qty: [12], ReceiveQty: [12], Price: [2], ...batch },
  })
  await post(page, 'APP_PurchaseSend', { PaperNO })
  const received = (index: number) => field(cards(page, plain).nth(index), 'Received')
  for (const [before, scanned, after] of [
    ['12', '6', '6'], // nothing has been entered yet, although the order expects 12
    ['6', '4', '10'],
  ] as const) {
    // Each round opens the purchase afresh, so the editor has to learn from what was saved whether
    // the quantity was entered or only expected. The first 6 replaces the expected 12, while the 4
    // is added to make 10.
    await open(page, ORDER, { UpdateFlag: 'U', PaperNO })
    await expect(received(0)).toContainText(before)
    await scanWithGun(page, plain.Barcode)
    await enter(page, scanned)
    await expect(received(0)).toContainText(after)
    await fromMenu(page, 'Save')
    await expectClosed(page, ORDER)
  }

  await open(page, ORDER, { UpdateFlag: 'U', PaperNO })
  await field(cards(page, plain), 'Add batch').click()
  // A new batch starts with what is still missing: 12 - 10 = 2.
  await expect(received(1)).toContainText('2')
  await scanWithGun(page, plain.Barcode)
  await press(page, '1')
  await field(panel(page), 'Batch number').click()
  await enter(page, '71')
  // The scan of batch 71 fills the line that is still without a batch number, so its proposed 2
  // becomes 1 and no third card appears.
  await expect(received(1)).toContainText('1')
  await expect(cards(page, plain)).toHaveCount(2)
})

test('ten pieces that are bought directly and come in two batches are ten in the list', async ({ page }) => {
  const { StockNO, StockDesc, tracked, stockOf } = await stockroom(page, accounts.shop.owner)
  const [{ SupplierDesc }] = await ask(page, 'APP_SupplierStd')
  const before = await stockOf(tracked)
  const list = await open(page, 'purchase_purchase_in_list')
  await start(page, 'Direct purchase', StockDesc, SupplierDesc)
  await scanWithGun(page, tracked.Barcode)
  await press(page, '10')
  await field(panel(page), 'Purchase price').click()
  // The backspaces remove a proposed price of up to seven characters, as its length depends on the
  // product.
  await enter(page, '<<<<<<<2.5')

  const card = cards(page, tracked)
  await field(card, 'Received').click()
  // Two backspaces remove the 10, and the added batch then gets the other 4.
  await enter(page, '<<6')
  await field(card, 'Add batch').click()
  await expect(field(card.nth(1), 'Received')).toContainText('4')
  // Nothing was ordered beforehand in a direct purchase, so the line has no ordered quantity
  // beside the received one.
  await expect(field(card.nth(1), 'Purchased')).toHaveCount(0)
  for (const [index, batch] of ['81', '82'].entries()) {
    await field(card.nth(index), 'Batch number').click()
    await enter(page, batch)
    await field(card.nth(index), 'Expiry date').click()
    await enter(page, '20990301')
  }
  await tap(page, 'Receive into stock')
  await answer(page)
  await expectClosed(page, 'purchase_purchase_in_direct')
  await expect(list.getByRole('article').first()).toContainText('25.00')
  const [purchase] = await ask(page, 'APP_PurchaseStd', { StockNO })
  // Both batches count together: 6 + 4 = 10 pieces at 2.5 make 25. Counting the original 10 for
  // each line would give 20.
  expect(purchase).toMatchObject({ GoodsQty: 10, ReceiveQty: 10, TotalAmount: 25 })
  expect(await stockOf(tracked)).toBe(before + 10)
  expect(await audit(page)).toEqual([])
})

test('a new shop books in its first delivery, though its supplier is missing at first', async ({ page }) => {
  test.slow()
  // A newly registered shop has neither products nor suppliers, so the product is created in one
  // of its goods categories, and the supplier later from within the purchase.
  await registerGermanShop(page)
  const [{ CateNO }] = await ask(page, 'APP_V2MCate', { Type: CATEGORY.goods })
  const GoodsDesc = 'Apple juice'
  await post(page, 'APP_V2MGoodsModify', { UpdateFlag: 'I', GoodsDesc, CateNO, Price: 2.8 })

  await open(page, 'purchase_purchase_in_list')
  await answer(page, 'New purchase')
  await page.getByRole('menuitem', { name: 'Direct purchase' }).click()
  const header = (label: string) => front(page).getByLabel(label, { exact: true })
  // The only warehouse is filled in without being chosen.
  await expect(header('Warehouse')).toHaveValue('Hofladen')
  await tap(page, 'Add products')
  await sheet(page).getByText(GoodsDesc).click()
  await sheet(page).getByRole('button', { name: 'Close' }).click()
  await field(cards(page, { GoodsDesc }), 'Purchase price').click()
  await enter(page, '<1.5')
  await tap(page, 'Receive into stock')
  // The missing supplier is noticed on receiving, and the line entered so far must survive the
  // detour of creating one.
  await expect(toast(page, 'Select a supplier first')).toBeVisible()

  // The second half of a double tap meets what the first has opened.
  await header('Supplier').evaluate(async (field: HTMLElement) => {
    const { left, top, width, height } = field.getBoundingClientRect()
    field.click()
    // The pause gives the sheet time to appear, so the second click lands on whatever then lies
    // over the middle of the field.
    await new Promise((resolve) => setTimeout(resolve, 100))
    const met = document.elementFromPoint(left + width / 2, top + height / 2)
    if (met instanceof HTMLElement) met.click()
  })
  // If the second click had closed the sheet or pressed something in it, this wouldn't be there.
  await expect(sheet(page)).toContainText('No suppliers')
  await sheet(page).getByRole('button', { name: 'Add supplier' }).click()
  await front(page).getByRole('textbox', { name: 'Supplier name' }).fill('North Mill')
  await tap(page, 'Save')
  // The new supplier is taken over into the purchase, and the sheet closes without another choice.
  await expect(header('Supplier')).toHaveValue('North Mill')
  await expect(sheet(page)).toBeHidden()
  await tap(page, 'Receive into stock')
  await answer(page)
  await expectClosed(page, 'purchase_purchase_in_direct')
  const purchases = await ask(page, 'APP_PurchaseStd')
  // Exactly one purchase may exist: one piece at 1.5.
  expect(purchases).toMatchObject([{ SupplierDesc: 'North Mill', ReceiveQty: 1, TotalAmount: 1.5 }])
  expect(await audit(page)).toEqual([])

  // Who has searched for another supplier doesn't get the only one unasked.
  await open(page, 'purchase_purchase_in_direct')
  await header('Supplier').click()
  await sheet(page).getByRole('searchbox').fill('South Mill')
  await sheet(page).getByRole('searchbox').press('Enter')
  await sheet(page).getByRole('button', { name: 'Add supplier' }).click()
  await expect(front(page).getByRole('textbox', { name: 'Supplier name' })).toBeVisible()
  await pressBack(page)
  await expect(sheet(page).getByText('North Mill')).toBeVisible()
  // Leaving the form without saving brings back the list, and although North Mill is the only one
  // in it, the field stays empty.
  await expect(header('Supplier')).toHaveValue('')
})

test('an employee buys directly by camera without seeing prices, and a lost answer books once', async ({ page }) => {
  const { StockNO, StockDesc, plain, other, stockOf } = await stockroom(page, accounts.shop.employee)
  // Two suppliers are needed, as one is exchanged for the other below.
  const [first, second] = await ask(page, 'APP_SupplierStd')
  const before = await stockOf(plain)
  const list = await open(page, 'purchase_purchase_in_list')
  await expect(list.getByRole('article').first()).toBeVisible()
  await answer(page, 'New purchase')
  await page.getByRole('menuitem', { name: 'Purchase order' }).click()
  // An order would reveal purchase prices, so the employee is turned away and can only buy
  // directly.
  await expect(toast(page, 'You need permission to view purchase prices')).toBeVisible()
  await start(page, 'Direct purchase', StockDesc, first.SupplierDesc)
  await scanWithGun(page, other.Barcode)
  await enter(page, '1')
  await choose(page, 'Supplier', second.SupplierDesc)
  await answer(page)
  // Another supplier clears the lines once the question is answered, so the piece scanned above
  // isn't received later.
  await expect(cards(page, other)).toHaveCount(0)

  await tap(page, 'Scan')
  await expect(front(page).locator('.scan-box')).toBeVisible()
  await page.evaluate(`window.shellTest.scan('${plain.Barcode}')`)
  await press(page, '5')
  await expect(front(page).getByText(/Purchase price|Subtotal/)).toHaveCount(0)
  await tap(page, 'Done')
  // The camera comes back after Done, ready for the next product.
  await expect(front(page).locator('.scan-box')).toBeVisible()

  // Counting has to begin before the first attempt, or that one would be missing from the two
  // expected below.
  const posts = postsOf(page, 'APP_PurchaseDirectStockIn')
  await loseAnswer(page, 'APP_PurchaseDirectStockIn')
  await tap(page, 'Receive into stock')
  // The listener is set up before the answer that sends the request; afterwards the event could
  // already have passed.
  const lost = page.waitForEvent('requestfailed')
  await answer(page)
  await lost
  await page.getByRole('alertdialog').getByRole('button').click()
  // While a part of the page is inert, taps on it have no effect, so the second attempt waits
  // until it is released.
  await expect(front(page).locator('[inert]')).toHaveCount(0)
  await tap(page, 'Receive into stock')
  await answer(page)
  await expectClosed(page, 'purchase_purchase_in_direct')
  // Two requests went out, yet the stock grows by 5 and not by 10, so the backend must have
  // recognised the repeated one.
  expect(posts).toHaveLength(2)
  expect(await stockOf(plain)).toBe(before + 5)

  const { PaperNO } = (await ask(page, 'APP_PurchaseStd', { StockNO })).find(({ Tag, Status }) => !Tag && Status)
  // The first attempt to load the purchase fails, and without its data there is no menu, only the
  // offer to try again.
  await loseRequest(page, 'APP_PurchaseDos')
  await open(page, ORDER, { UpdateFlag: 'U', PaperNO })
  await expect(front(page).getByRole('button', { name: 'Try again' })).toBeVisible()
  await expect(page.getByRole('button', { name: 'More', exact: true })).toBeHidden()
  await tap(page, 'Try again')
  const { $1: lines } = await askRecord(page, 'APP_PurchaseDos', { PaperNO })
  await expect(cards(page, lines[0])).toBeVisible()
  // Prices stay hidden in a loaded order as well, not just in a direct purchase.
  await expect(front(page).getByText('Purchase price')).toHaveCount(0)
  expect(await audit(page)).toEqual([])
})

test('what another phone has entered of a delivery is shown before it is received, and then received', async ({
  page,
}) => {
  const { StockNO, tracked, stockOf } = await stockroom(page, accounts.shop.owner)
  const before = await stockOf(tracked)
  const [{ SupplierNO }] = await ask(page, 'APP_SupplierStd')
  const undated = { BatchNO: [''], ProduceDate: ['1900-01-01'], ExpireDate: ['9999-12-31'] }
  const { PaperNO } = await post(page, 'APP_PurchaseModify', {
    ...{ UpdateFlag: 'I', StockNO, SupplierNO, ChargeDay: '2026-03-02', Memo: '' },
    ...{ GoodsID: [tracked.GoodsID], Qty: [10], ReceiveQty: [10], Price: [2], ...undated },
  })
  await post(page, 'APP_PurchaseSend', { PaperNO })
  const other = await colleague(page, accounts.shop.manager)
  // Both phones must have loaded the same state before either changes it, otherwise the later save
  // would meet no conflict.
  for (const phone of [page, other]) {
    await open(phone, ORDER, { UpdateFlag: 'U', PaperNO })
    await expect(field(cards(phone, tracked), 'Received')).toContainText('10')
  }

  await field(cards(other, tracked), 'Received').click()
  // Only 4 of the 10 came according to the other phone, which saves them with batch 71.
  await enter(other, '<<4')
  await field(cards(other, tracked), 'Batch number').click()
  await enter(other, '71')
  await field(cards(other, tracked), 'Expiry date').click()
  await enter(other, '20990301')
  await fromMenu(other, 'Save')
  await expectClosed(other, ORDER)

  await field(cards(page, tracked), 'Expiry date').click()
  await enter(page, '20990301')
  await tap(page, 'Receive into stock')
  await answer(page)
  // This phone still shows 10 and no batch number. Receiving that would overwrite the colleague's
  // entry, so the attempt stops and the stored values are shown first.
  await expect(page.getByRole('alertdialog')).toContainText('changed elsewhere')
  await answer(page)
  await expect(field(cards(page, tracked), 'Received')).toContainText('4')
  await expect(field(cards(page, tracked), 'Batch number')).toContainText('71')
  await tap(page, 'Receive into stock')
  await answer(page)
  await expectClosed(page, ORDER)
  // The colleague's 4 count, not the 10 that this phone had on its screen.
  expect(await stockOf(tracked)).toBe(before + 4)
  expect(await audit(page)).toEqual([])
  // The second phone has a browser context of its own, which the test closes itself.
  await other.context().close()
})

test('an order that a colleague has raised is not cut unasked, and what it lacks when sent is ordered anew', async ({
  page,
}) => {
  const { StockNO, plain, other, tracked } = await stockroom(page, accounts.shop.owner)
  const [{ SupplierNO }] = await ask(page, 'APP_SupplierStd')
  const batch = { BatchNO: [''], ProduceDate: ['1900-01-01'], ExpireDate: ['9999-12-31'] }
  const draft = {
    ...{ UpdateFlag: 'I', StockNO, SupplierNO, ChargeDay: '2026-03-02', Memo: '' },
    ...{ GoodsID: [plain.GoodsID], Qty: [7], ReceiveQty: [0], Price: [2], ...batch },
  }
  const { PaperNO } = await post(page, 'APP_PurchaseModify', draft)
  await open(page, ORDER, { UpdateFlag: 'U', PaperNO })
  await field(cards(page, plain), 'Purchased').click()
  await enter(page, '<8')
  // The colleague's change goes straight to the backend, while 8 is typed here but not saved. The
  // fields after the spread replace those of the draft, so the same purchase is updated.
  await post(page, 'APP_PurchaseModify', { ...draft, UpdateFlag: 'U', PaperNO, Qty: [18] })
  await fromMenu(page, 'Save draft')
  // The escapes are invisible Unicode marks that isolate the direction of the text around them.
  // Leaving them out would make the comparison fail.
  await expect(page.getByRole('alertdialog')).toContainText(`${plain.GoodsDesc}\u2069: \u20668 → 18`)
  await answer(page)
  await expect(field(cards(page, plain), 'Purchased')).toContainText('18')

  await scanWithGun(page, other.Barcode)
  await enter(page, '3')
  // The colleague has also chosen another product in the place of the first, which is not to come back.
  await post(page, 'APP_PurchaseModify', { ...draft, UpdateFlag: 'U', PaperNO, GoodsID: [tracked.GoodsID], Qty: [18] })
  // Once sent, the order can no longer take up the 3 pieces that are only on this phone.
  await post(page, 'APP_PurchaseSend', { PaperNO })
  await fromMenu(page, 'Save draft')
  await expect(page.getByRole('alertdialog')).toContainText(`Only this phone has: ${other.GoodsDesc}`)
  await answer(page)
  // Only the product scanned here is left, as the start of a new draft. The first product, which
  // the colleague has replaced, must not be ordered again.
  await expect(front(page).getByRole('main').getByRole('article')).toHaveCount(1)
  await fromMenu(page, 'Save draft')
  await expectClosed(page, ORDER)
  const orders = (await ask(page, 'APP_PurchaseStd', { StockNO })).filter((row) => row.ChargeDay === draft.ChargeDay)
  // The day picks out the two purchases of this test: the new draft of 3 and the sent order of 18.
  // Sorting makes the result independent of the order in which they are listed.
  expect(orders.map(({ Status, GoodsQty }) => [Status, GoodsQty]).sort()).toEqual([
    [0, 3],
    [1, 18],
  ])
})

test('a draft that was sent from another phone is shown as sent once its save is refused', async ({ page }) => {
  await logInAs(page, accounts.shop.owner)
  const { PaperNO } = (await ask(page, 'APP_PurchaseStd')).find(
    (row) => !row.Tag && !row.Status && !row.IsPhotoPurchase,
  )
  const editor = await open(page, ORDER, { UpdateFlag: 'U', PaperNO })
  // The editor must have loaded the purchase as a draft before it is sent behind its back.
  await expect(editor.getByRole('button', { name: 'Send order' })).toBeVisible()
  await post(page, 'APP_PurchaseSend', { PaperNO })
  await fromMenu(page, 'Save draft')
  await expect(toast(page, 'This purchase is no longer a draft.')).toBeVisible()
  // The refusal makes the editor show the stored state, in which the next step is receiving and no
  // longer sending.
  await expect(editor.getByRole('button', { name: 'Receive into stock' })).toBeVisible()
})
