/*
 * Playwright tests of what can be done with recorded orders and cards: collecting a payment by
 * phone, crediting staff, voiding an order and choosing a card to redeem. A test typically signs
 * in, picks a fitting order or member from the backend's own lists, opens a window for it and
 * checks the dialogs and texts there. The acquirer's state is set from the test, and has to be set
 * before the app asks the next time. Where timing or unusual data matter, requests are routed
 * through the test, which delays, drops or rewrites the answers.
 */
import { accounts } from '@/demo-backend/accounts'
import { LINE } from '@/demo-backend/model'
import type { ShellTest } from '@/shell/testControls'
import { ask, audit, expect, inPage, logInAs, open, pressBack, shown, tellAcquirer, test, type Page } from '../support'

const { beauty } = accounts
const abroad = accounts.shop
const CODE = '134567890123456789'

/**
 * Returns a locator and not a boolean, so callers check for a count of 0, and that check waits
 * until the window has closed. A frame with the class gone doesn't count as open.
 */
const isOpen = (page: Page, url: string) => page.locator(`iframe[title="${url}"]:not(.gone)`)
const answerDialog = (page: Page, button: string) =>
  page.getByRole('alertdialog').getByRole('button', { name: button, exact: true }).click()

/**
 * The button shows that the scanner is up, so the code is handed over after that and not before.
 * The function given to evaluate runs in the browser, which is why the code goes in as an
 * argument.
 */
async function scan(page: Page, code: string) {
  await expect(page.getByRole('button', { name: 'Type the code' })).toBeVisible()
  await page.evaluate((code) => (window as unknown as { shellTest: ShellTest }).shellTest.scan(code), code)
}

/**
 * Asks for the visits of the store in the session, so the sign-in has to come first. GoodsJSON is
 * still text in each visit, and callers parse it to get at the lines.
 */
const visitsOf = async (page: Page) => {
  const StoreID = await page.evaluate(() => JSON.parse(localStorage.getItem('session')!).storeID)
  return ask(page, 'App_OrderStd_v3', { StoreID })
}

test('collects a payment once, however late and often the acquirer tells of it', async ({ page }) => {
  test.setTimeout(60_000) // the page asks every 3 seconds
  const printed: string[] = []
  // Notes the body of each print request as it leaves the page, so a request that is aborted below
  // is counted too.
  page.on('request', (request) => request.url().includes('/cloudPrint/') && printed.push(request.postData()!))
  await logInAs(page, beauty!.owner)
  const visit = (await visitsOf(page)).find(({ OrderTag }) => OrderTag === 20)
  const { ChargeDay, MemberID, GoodsJSON } = visit
  const { PaperNO } = JSON.parse(GoodsJSON).find(({ Tag }: { Tag: number }) => Tag === 20)
  const detail = await open(page, 'order_detail_index', { ChargeDay, MemberID })
  const order = detail.getByRole('article', { name: PaperNO })
  await expect(order).toContainText('Collect payment')

  await tellAcquirer(page, 'refused')
  // Only the first question about the payment fails. The window has to survive that and offer to
  // scan again.
  await page.route('**/queryTag*', (route) => route.abort(), { times: 1 })
  const pay = await open(page, 'order_qrcode_pay_reverseScan', { PaperNO, isPrint: true, printGoods: 1 })
  await expect(page.getByText('Network error')).toBeVisible()
  await pay.getByRole('button', { name: 'Scan again' }).click()
  await scan(page, CODE)
  await expect(page.getByText('The acquirer refused the payment.')).toBeVisible()
  await expect(pay.getByText('Payment check 1')).toBeVisible()

  await tellAcquirer(page, 'waiting')
  await pay.getByRole('button', { name: 'Scan again' }).click()
  await scan(page, CODE)
  // From now on each answer takes longer than the time to the next question.
  await page.route('**/queryTag*', async (route) => {
    // The backend is asked at once, but its answer is held for 3.2 seconds. As the page asks every
    // 3 seconds, the next question is out before this answer is in, and several answers can report
    // the same payment.
    const response = await route.fetch()
    await new Promise((resolve) => setTimeout(resolve, 3200))
    await route.fulfill({ response }).catch(() => {}) // the window is closed
  })
  await tellAcquirer(page, 'paid')
  await expect(page.getByRole('alertdialog')).toContainText('Payment received', { timeout: 15_000 })
  // Longer than the 3.2 seconds of delay, so answers that were still under way arrive while the
  // dialog is open. The later check for no dialog shows that none of them announced the payment
  // again.
  await page.waitForTimeout(3500)
  // The first receipt is lost on its way to the printer. The window must stay open with Try again,
  // and close after the second attempt.
  await page.route('**/cloudPrint/printOrder', (route) => route.abort(), { times: 1 })
  await answerDialog(page, 'Confirm')
  await expect(pay.getByRole('heading', { name: 'Payment received' })).toBeVisible()
  await pay.getByRole('button', { name: 'Try again' }).click()
  await expect(isOpen(page, 'order_qrcode_pay_reverseScan')).toHaveCount(0)
  await expect(page.getByRole('alertdialog')).toHaveCount(0)
  const receipt = { PaperNO, Title: 'Payment received', PrintGoods: 1, IsAutomatic: true }
  expect(printed.map((text) => JSON.parse(text))).toEqual([receipt, receipt]) // the first was lost
  await expect(order).not.toContainText('Collect payment')
  await expect(order).toContainText('WeChat')
})

test('shows a code that the customer scans, and closes when the money is there', async ({ page }) => {
  await logInAs(page, beauty!.owner)
  // Looks through the lines of all visits and takes the first with Tag 20, whichever visit it is
  // in.
  const [line] = (await visitsOf(page)).flatMap(({ GoodsJSON }) =>
    JSON.parse(GoodsJSON).filter(({ Tag }: { Tag: number }) => Tag === 20),
  )
  await tellAcquirer(page, 'waiting')
  const pay = await open(page, 'order_arrears_pay_qrcode_pay', { PaperNO: line.PaperNO })
  await expect(pay.getByRole('img', { name: 'Collect payment' })).toBeVisible()
  // Set after the code is visible, so the window has been waiting and must notice the change by
  // itself.
  await tellAcquirer(page, 'paid')
  await answerDialog(page, 'Confirm')
  await expect(isOpen(page, 'order_arrears_pay_qrcode_pay')).toHaveCount(0)
})

test('takes payments by phone in mainland China only', async ({ page }) => {
  await logInAs(page, abroad.owner)
  const asked: string[] = []
  // Listens before the first window opens, so a request sent during opening would be noted as
  // well. Each window has to close by itself without having asked the acquirer.
  page.on('request', (request) => request.url().includes('/suixingpay/') && asked.push(request.url()))
  for (const name of ['order_qrcode_pay_reverseScan', 'order_arrears_pay_qrcode_pay', 'order_qrcode_pay_index']) {
    await open(page, name, { PaperNO: '1' })
    await expect(isOpen(page, name)).toHaveCount(0)
  }
  expect(asked).toEqual([])
})

test('credits a line to others, then cancels its order', async ({ page }) => {
  await logInAs(page, beauty!.owner)
  // The counts below need a paid visit with one line and one credit: they go from 1 to 2 when a
  // colleague is added, and back to 1 after the deletion.
  const visit = (await visitsOf(page)).find(({ GoodsJSON, OrderTag }) => {
    const lines = JSON.parse(GoodsJSON)
    const credits = JSON.parse(lines[0].EmployeeCommissionJSON)
    return OrderTag === 0 && lines.length === 1 && credits.length === 1 && credits[0].WorkCommission > 0
  })
  const { ChargeDay, MemberID, NonMember } = visit
  const detail = await open(page, 'order_detail_index', { ChargeDay, MemberID, NonMember })
  await detail.getByRole('button', { name: 'Edit performance credit' }).click()

  const editor = shown(page, 'Edit performance credit')
  const credits = editor.getByRole('group')
  await expect(credits).toHaveCount(1)
  await editor.getByRole('button', { name: 'Add another staff member' }).click()
  const picker = shown(page, 'Select staff member')
  // A locator is looked up anew at each use, so the same one finds 1 checked box here and 2 after
  // the click.
  const chosen = picker.getByRole('checkbox', { checked: true })
  await expect(chosen).toHaveCount(1)
  await picker.getByRole('checkbox', { checked: false }).first().click()
  await expect(chosen).toHaveCount(2)
  await page.getByRole('button', { name: 'Back' }).click()
  await expect(credits).toHaveCount(2)
  await credits.first().getByRole('button', { name: 'Delete' }).click()
  await answerDialog(page, 'Confirm')
  await expect(credits).toHaveCount(1)
  await credits.getByRole('radio', { name: 'Cash commission' }).first().click()
  await credits.getByLabel('Value').first().fill('12.34')
  await editor.getByRole('button', { name: 'Save changes' }).click()
  await answerDialog(page, 'Confirm')
  await expect(detail.getByRole('article')).toContainText('Service commission: 12.34')

  // Voiding takes two dialogs: the first confirms the void, the second says that the refund has to
  // be approved. The window closes after that.
  await detail.getByRole('button', { name: 'Void order' }).click()
  await answerDialog(page, 'Confirm')
  await expect(page.getByRole('alertdialog')).toContainText('Approve the refund')
  await answerDialog(page, 'Confirm')
  await expect(isOpen(page, 'order_detail_index')).toHaveCount(0)
})

test('says in which store the void of another store’s order is approved', async ({ page }) => {
  await logInAs(page, beauty.owner)
  // Skips the first store and takes the second. The session stays where it was, so the order found
  // there belongs to another store than the current one.
  const [, branch] = await ask(page, 'AppV2EmployeeStore')
  const sold = await ask(page, 'App_OrderStd_v3', { StoreID: branch.StoreID })
  const { ChargeDay, MemberID, GoodsJSON } = sold.find(({ GoodsJSON, OrderTag }) => {
    const lines = JSON.parse(GoodsJSON)
    return OrderTag === 0 && lines.length === 1 && lines[0].nType === LINE.service
  })
  const detail = await open(page, 'order_detail_index', { ChargeDay, MemberID })
  const order = detail.getByRole('article', { name: JSON.parse(GoodsJSON)[0].PaperNO })
  await order.getByRole('button', { name: 'Void order' }).click()
  await answerDialog(page, 'Confirm')
  await expect(page.getByRole('alertdialog')).toContainText(`First switch to the order’s store, [${branch.StoreDesc}]`)
})

test('asks for a refund of what the customer has paid by phone just before the void', async ({ page }) => {
  await logInAs(page, beauty.owner)
  const { ChargeDay, MemberID, GoodsJSON } = (await visitsOf(page)).find(({ OrderTag }) => OrderTag === 20)
  const { PaperNO } = JSON.parse(GoodsJSON).find(({ Tag }: { Tag: number }) => Tag === 20)
  // The code has to be shown while the acquirer still waits, so that a payment is under way. Going
  // back then leaves it open, with no window watching it.
  await tellAcquirer(page, 'waiting')
  const pay = await open(page, 'order_arrears_pay_qrcode_pay', { PaperNO })
  await expect(pay.getByRole('img', { name: 'Collect payment' })).toBeVisible()
  await pressBack(page)

  const detail = await open(page, 'order_detail_index', { ChargeDay, MemberID })
  const order = detail.getByRole('article', { name: PaperNO })
  await expect(order).toContainText('Collect payment')
  // The detail window already shows the order as unpaid when the money comes in. The void
  // therefore has to find the payment out by itself, and ask for a refund instead of just dropping
  // the order.
  await tellAcquirer(page, 'paid')
  await order.getByRole('button', { name: 'Void order' }).click()
  await answerDialog(page, 'Confirm')
  await expect(page.getByRole('alertdialog')).toContainText('Approve the refund')
  expect(await audit(page)).toEqual([])
})

test('offers to void only orders that are paid or wait for their payment', async ({ page }) => {
  await logInAs(page, beauty.owner)
  const [{ ChargeDay, MemberID, NonMember }] = await visitsOf(page)
  await page.route('**/dataObject/AppV2MemberOrderDtl*', async (route) => {
    const json = await (await route.fetch()).json()
    // Makes four copies of the first line that differ in Tag and number, for example Tag 20 under
    // the heading State 20. One page then shows all four states side by side.
    json.data.$1 = ['0', '1', '2', '20'].map((Tag) => ({ ...json.data.$1[0], Tag, PaperNO: `State ${Tag}` }))
    await route.fulfill({ json })
  })
  // No answer about a payment can come through, so the line with Tag 20 keeps the state given to
  // it above.
  await page.route('**/queryTag*', (route) => route.abort())
  const detail = await open(page, 'order_detail_index', { ChargeDay, MemberID, NonMember })
  const voidable = detail.getByRole('article').filter({ hasText: 'Void order' })
  // A list of texts fixes number and order too, so a void button at State 1 or State 2 would fail
  // the test.
  await expect(voidable.getByRole('heading')).toHaveText(['State 0', 'State 20'])
})

test('offers a member’s cards and packages to redeem', async ({ page }) => {
  await logInAs(page, beauty!.owner)
  const members = await ask(page, 'App_V2AllMember')
  // Picks by the number of usable cards, first a member with 2 and then one with 0. The chooser
  // must have as many buttons as the first has cards.
  const [rich, poor] = [2, 0].map((count) => members.find(({ CardsUsableTotal }) => CardsUsableTotal === count))
  const chooser = await open(page, 'order_card_consume_select_index', rich)
  await expect(chooser.getByRole('button')).toHaveCount(2)
  // The same window is opened three times in this test. Closing it each time keeps the next look
  // from meeting the old content.
  await inPage(page, 'order_card_consume_select_index', (shell) => shell.windows.close())
  const none = await open(page, 'order_card_consume_select_index', poor)
  await expect(none.getByText('No cards or packages')).toBeVisible()

  // The member's top-up option was taken off the card.
  await inPage(page, 'order_card_consume_select_index', (shell) => shell.windows.close())
  await page.route('**/App_V2MemberCardSelectDos*', async (route) => {
    const json = await (await route.fetch()).json()
    const card = {
      CardID: 'C',
      CardIdx: 2,
      CardDesc: 'Gold',
      CreateDate: '2026-01-01 10:00:00',
      Amount: 5,
      LastDay: '',
    }
    // The price is 0 here, and the card must be listed without a sale price rather than with one
    // of zero.
    json.data.$1 = [{ ...card, SalePrice: 0 }]
    await route.fulfill({ json })
  })
  const old = await open(page, 'order_card_consume_select_index', poor)
  await expect(old.getByText('Gold')).toBeVisible()
  await expect(old.getByText('Sale price')).toHaveCount(0)
})
