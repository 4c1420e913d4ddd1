/*
 * Tests purchases that are read from photographed delivery notes, with a demo backend that can be
 * told how the recognition turns out. A shared start leads to an unsaved purchase with one photo,
 * a warehouse and a supplier. From there the tests correct and receive what was read, lose the
 * answer to a save, or let the reading outlast its request. Afterwards they ask the backend what
 * was really stored, since the screen alone can't show a double booking.
 */
import { accounts } from '@/demo-backend/accounts'
import {
  answer,
  ask,
  askRecord,
  audit,
  expect,
  front,
  logInAs,
  loseAnswer,
  open,
  tap,
  test,
  toast,
  windows,
  type Page,
} from '../support'

const tellRecognition = (page: Page, answer: string) => page.request.post('/demo/recognition', { data: { answer } })

async function choose(page: Page, label: string, entry: string) {
  await front(page).getByRole('textbox', { name: label, exact: true }).click()
  await front(page).getByRole('dialog').getByText(entry).click()
}

async function startPurchase(page: Page) {
  await logInAs(page, accounts.shop.owner)
  await open(page, 'purchase_purchase_in_list')
  await answer(page, 'New purchase')
  await page.getByRole('menuitem', { name: 'Purchase from photos' }).click()
  // Reading is tried too early on purpose, to see that it is refused without a warehouse.
  await tap(page, 'Read photos')
  await expect(toast(page, 'Select a warehouse first')).toBeVisible()
  await choose(page, 'Warehouse', 'Main warehouse')
  await choose(page, 'Supplier', 'Pine & Co')
  await tap(page, 'Add image')
  await answer(page, 'Smart album')
  await tap(page, '采购入库单 1')
  await answer(page)
  await expect(front(page).getByText('Photos not read yet')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Back', exact: true })).toHaveCount(1) // the album has slid away
}

test('a photographed note is read, corrected and received once, although the answer is lost', async ({ page }) => {
  await startPurchase(page)
  const screen = front(page)
  await tellRecognition(page, 'failed')
  await tap(page, 'Read photos')
  await expect(screen.getByText('Photos not read', { exact: true })).toBeVisible()
  await tellRecognition(page, 'read')
  await tap(page, 'Read photos')
  await expect(screen.getByText('Products: 4')).toBeVisible()

  const PaperNO = await screen.getByRole('heading', { name: /^\d+$/ }).innerText()
  // Fetched before anything is corrected, because the stock log is compared with the product name
  // of the first line at the end.
  const { StockNO, $1: lines } = await askRecord(page, 'APP_PurchasePhotoDos', { PaperNO })

  await choose(page, 'Supplier', 'Harbor Goods')
  // Another supplier raises a question once products have been read. Cancelling it leaves the list
  // of suppliers open, so that is closed separately.
  await answer(page, 'Cancel')
  await screen.getByRole('dialog').getByRole('button', { name: 'Close' }).click()

  // Without `exact`, 'Name' would also match longer labels. The locator is evaluated anew at each
  // use, so an index counts the lines shown at that moment.
  const field = (name: string, index: number) => screen.getByRole('textbox', { name, exact: true }).nth(index)
  await field('Purchase price', 0).fill('2')
  await field('Purchase price', 3).fill('3')
  await field('Received', 1).fill('0')
  // From here only the unmatched product is listed, so index 0 no longer means the first line of
  // the note.
  await tap(page, 'Unmatched 1')
  await field('Name', 0).fill('')
  await tap(page, 'Receive into stock')
  await expect(toast(page, 'Every product needs a name and a quantity above 0')).toBeVisible()
  await field('Name', 0).pressSequentially('Paper bag')
  await field('Received', 0).fill('48')

  await loseAnswer(page, 'APP_PurchasePhotoStockIn')
  await tap(page, 'Receive into stock')
  await answer(page)
  await page.getByRole('alertdialog').getByRole('button', { name: 'OK' }).click()
  // The stock was booked although the phone never heard of it. After the error the purchase must
  // show as received, without a button that could book it again.
  await expect(screen.getByRole('button', { name: 'Receive into stock' })).toHaveCount(0)
  await answer(page, 'Back')
  await answer(page)
  await expect(screen.getByRole('article').filter({ hasText: PaperNO })).toContainText('Received by')

  // 12 pieces at 2 and 6 at 3 cost 42 together, whatever their average is.
  await screen.getByRole('article').filter({ hasText: PaperNO }).getByRole('button').first().click()
  await expect(field('Purchase price', 0)).toHaveValue('2.3333')
  await expect(screen.getByText('Subtotal').first()).toContainText('42.00')

  const moves = (await ask(page, 'APP_StockLogStd', { StockNO })).filter(({ RelPaperNO }) => RelPaperNO === PaperNO)
  // A second booking would list these moves twice. The line received as 0 makes no move, and the
  // two lines of 12 and 6 appear as one of 18.
  expect(moves.map(({ GoodsDesc, Qty }) => [GoodsDesc, Qty])).toEqual([
    ['Paper bag', 48],
    [lines[0].GoodsDesc, 18],
  ])
  // Four lines were read and three remain, as the first and the last are the same product. Ordered
  // and received quantities stay apart: 50 paper bags were on the note, 48 came in.
  expect((await askRecord(page, 'APP_PurchasePhotoDos', { PaperNO })).$1).toMatchObject([
    { Qty: 18, Price: 42 / 18 },
    { Qty: 12, ReceiveQty: 0 },
    { Qty: 50, Price: 0.4 },
  ])
  expect(await audit(page)).toEqual([])
})

test('a first save whose answer is lost makes one purchase, with what was typed afterwards', async ({ page }) => {
  await startPurchase(page)
  // The shop already has purchases, so the new one is recognised by a paper number that isn't in
  // this snapshot.
  const before = await ask(page, 'APP_PurchaseStd')
  await loseAnswer(page, 'APP_PurchasePhotoModify')
  await tap(page, 'Save draft')
  await page.getByRole('alertdialog').getByRole('button', { name: 'OK' }).click()
  await front(page).getByRole('textbox', { name: 'Notes' }).fill('Second pallet')
  await tap(page, 'Save draft')
  await expect.poll(() => windows(page)).not.toContain('purchase_purchase_in_photo')

  const isNew = ({ PaperNO }: { PaperNO: string }) => !before.some((row) => row.PaperNO === PaperNO)
  // An array must also match in length here, so a second purchase made by the repeated save would
  // fail the test.
  expect((await ask(page, 'APP_PurchaseStd')).filter(isNew)).toMatchObject([{ Memo: 'Second pallet' }])
})

test('a recognition that outlasts its request locks the purchase', async ({ page }) => {
  await startPurchase(page)
  await tellRecognition(page, 'slow')
  let giveUp: (() => Promise<void>) | undefined
  await page.route('**/ai_goods/stock_in', (route) => {
    // The request does reach the backend, but its answer is never passed to the page, which keeps
    // waiting until `giveUp` is called.
    route.fetch().catch(() => {}) // the test ends before the backend answers
    giveUp = () => route.abort('timedout')
  })
  await tap(page, 'Read photos')
  await expect.poll(async () => (await ask(page, 'APP_PurchaseStd'))[0].AIStatus).toBe(1)
  // `giveUp` is set only when the route is hit, so it can't be called before this poll has
  // succeeded.
  await expect.poll(() => giveUp).toBeDefined()
  await answer(page, 'Back')
  await expect(toast(page, 'Please wait until this is finished')).toBeVisible()

  // To the page this looks like a timeout, while the backend is still reading. Saving now could
  // collide with its result, so only viewing is left.
  await giveUp!()
  await expect(front(page).getByText('You can only view this purchase for now.')).toBeVisible()
  await expect(front(page).getByRole('button', { name: 'Save draft' })).toHaveCount(0)
  await expect(page.getByRole('button', { name: 'More' })).toHaveCount(0)
})
