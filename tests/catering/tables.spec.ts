/*
 * Plays the life of a restaurant table through the app's pages: seating, voids, moves and merges,
 * discounts, payment and history. Taps drive the page under test, while post and ask go to the
 * backend directly, so that a test can also play a colleague who changes the same order. The
 * arrays from postsOf keep filling while a test runs, so they are set up before the taps whose
 * requests they count. Results are read both from the page and from the backend's records, such as
 * its orders and its print log.
 */
import { accounts } from '@/demo-backend/accounts'
import {
  answer,
  ask,
  audit,
  control,
  currentSession,
  expect,
  front,
  HOME,
  inPage,
  logInAs,
  loseAnswer,
  loseRequest,
  nextAnswer,
  open,
  pickMember,
  post,
  postsOf,
  pressBack,
  tap,
  tapUntilAsked,
  tellAcquirer,
  test,
  toast,
  windows,
  type Page,
} from '../support'
import {
  chooseAction,
  clearTables,
  orderAt,
  seatGuests,
  tableCard,
  tablesWith,
  takeOff,
  ticketsOf,
  voidOne,
} from './tables'

const DETAIL = 'order_catering_table_detail'
const BREAD = 'Bread and butter'

/** Opens the order of a new table. In the bistro, its four guests owe 6.00 for bread. */
async function openOrder(page: Page, account = accounts.bistro.owner) {
  await logInAs(page, account)
  // The table has to be taken before the page opens, since its numbers are the page's parameters.
  const table = await seatGuests(page)
  await open(page, DETAIL, table)
  // A dish in the list shows that the order has loaded, so callers can tap straight away.
  await expect(front(page).getByRole('listitem').first()).toBeVisible()
  return table
}

test('the map filters by area and state, checks the number of guests, and follows other phones', async ({ page }) => {
  // The clock is replaced before the pages load, so that their timers run on it and fastForward
  // can set off a refresh without real waiting.
  await page.clock.install()
  await logInAs(page, accounts.bistro.employee)
  await clearTables(page)
  const map = await open(page, 'order_catering_table_index')
  await map.getByRole('tab', { name: 'Dining room' }).click()
  // Playwright has no swipe, so the touch events go through the Chrome DevTools protocol, which
  // ties this test to Chromium. The finger travels 200 pixels to the left, and that turns to the
  // next area.
  const finger = await page.context().newCDPSession(page)
  await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: 300, y: 300 }] })
  await finger.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: [{ x: 100, y: 300 }] })
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  await expect(map.getByRole('tab', { selected: true })).toHaveText('Private rooms')
  await tap(page, 'Available (3)')
  await tableCard(page, 'Birch').click()
  // A fraction of a guest is refused: 2.5 leads to a message, and the table is still free when it
  // is looked up below.
  await page.getByRole('alertdialog').getByRole('textbox').fill('2.5')
  await answer(page)
  await expect(page.getByRole('alertdialog')).toContainText('Use numbers only')
  await answer(page)

  const { TableNO } = (await tablesWith(page, '0')).find(({ TableDesc }) => TableDesc === 'Birch')!
  await post(page, 'APP_UseTable', { TableNO, People: 7 })
  // Five seconds on the page's clock bring the next refresh. The filter for available tables is
  // still on, so Birch has to drop out of the list.
  await page.clock.fastForward(5000)
  await expect(tableCard(page, 'Birch')).toHaveCount(0)
  await tap(page, 'Ready to checkout (1)')
  await expect(tableCard(page, 'Birch')).toContainText('7 / 10 guests')

  // A backend may send no result sets for a store without tables.
  await page.route('**/APP_TableDos?*', (route) => route.fulfill({ json: { success: true, data: { $1: null } } }))
  await page.clock.fastForward(5000)
  // The area that was selected has gone with the tables, so the selection must fall back to the
  // one tab that is left.
  await expect(map.getByRole('tab')).toHaveText(['All'])
  await expect(map.getByRole('tab', { selected: true })).toHaveText('All')
  await expect(map.getByText('The owner or a manager can add tables under “Tables”.')).toBeVisible()
})

test('a void is booked and printed once, whether its request or its answer is lost', async ({ page }) => {
  const table = await openOrder(page)
  // Counts what the page sends, so the request that gets lost on its way is in here too.
  const voids = postsOf(page, 'APP_TableOrderChangeQty')
  await loseRequest(page, 'APP_TableOrderChangeQty')
  await voidOne(page, BREAD)
  // The wait starts before OK is tapped, because the order might otherwise be read again before
  // anybody listens.
  const reloaded = nextAnswer(page, 'APP_TradeTableOrder')
  await answer(page, 'OK')
  await reloaded
  await tap(page, 'Done')

  await loseAnswer(page, 'APP_TableOrderChangeQty')
  await voidOne(page, BREAD)
  await answer(page, 'OK')
  await expect(toast(page, 'It was saved.')).toBeVisible()
  // Four servings less one are three. Had the lost request been booked as well, there would be
  // two.
  await expect(front(page).getByText('3 servings')).toBeVisible()
  // Two posts with the same content: the first never arrived, and the second was booked although
  // its answer was lost. A third would mean that the page had repeated a void that was already
  // saved.
  expect(voids).toEqual([voids[0], voids[0]])
  await expect
    .poll(() => ticketsOf(page, /Cancelled/))
    .toEqual([`Kitchen printer: ${table.TableDesc} | Cancelled | ${BREAD} × 1`])
})

// A move goes to a free table and prints one ticket, while a merge needs a second party and prints
// none.
for (const { entry, name, tickets } of [
  { entry: 'Move table', name: 'APP_ChangeTable', tickets: 1 },
  { entry: 'Merge tables', name: 'APP_MergeTable', tickets: 0 },
]) {
  test(`${entry} stays open if its request is lost, and is finished if only its answer is`, async ({ page }) => {
    await openOrder(page)
    // The number of tickets also picks the target: 1 takes the first free table, 0 seats another
    // party whose order can be merged.
    const { TableDesc } = tickets ? (await tablesWith(page, '0'))[0]! : await seatGuests(page)
    await chooseAction(page, entry)
    // The order of the two matters. A lost request changes nothing, so the same table can be
    // tapped again in the second round. A lost answer means that the change is booked, after which
    // the page closes.
    for (const lose of [loseRequest, loseAnswer]) {
      await lose(page, name)
      await tapUntilAsked(page, tableCard(page, TableDesc))
      await answer(page)
      await answer(page, 'OK')
      await expect(page.getByRole('alertdialog')).toBeHidden()
    }
    await expect.poll(() => windows(page)).toEqual(['root'])
    await expect.poll(() => ticketsOf(page, /Table change/)).toHaveLength(tickets)
    expect(await audit(page)).toEqual([])
  })
}

test('a bill that the backend leaves unpaid is not posted again, and is printed once it is paid', async ({ page }) => {
  const bills = postsOf(page, 'APP_TableAddOrder')
  const receipts = postsOf(page, 'printOrder')
  // The request does reach the backend, so the bill is booked there. In the reply just the
  // OrderTag is replaced, which makes the page treat the bill as unpaid.
  await page.route('**/APP_TableAddOrder', async (route) => {
    const reply = await (await route.fetch()).json()
    await route.fulfill({ json: { ...reply, data: { ...reply.data, OrderTag: '20' } } })
  })
  async function settle() {
    await tap(page, 'Settle bill')
    await tap(page, 'Confirm payment')
    await answer(page)
    await expect(page.getByRole('alertdialog')).toBeHidden()
  }

  await openOrder(page)
  await settle()
  // The page is still open after the first round. Confirming again must lead to a message and
  // close the page instead of posting a second bill.
  await tapUntilAsked(page, front(page).getByRole('button', { name: 'Confirm payment' }))
  await expect(page.getByRole('alertdialog')).toContainText('Payment has already been started')
  await answer(page)
  await expect.poll(() => windows(page)).toEqual(['root'])
  // One bill for two confirmations, and no receipt as long as it counts as unpaid.
  expect([bills.length, receipts.length]).toEqual([1, 0])

  // A new party starts the second half, in which an event reports the payment. The counts
  // therefore go on from 1 and 0.
  await open(page, DETAIL, await seatGuests(page))
  await settle()
  // The page listens only once it has its answer.
  await expect(async () => {
    // Both lines are repeated until they hold, so an event that was sent too early is followed by
    // another one.
    await inPage(page, HOME, (shell) => shell.events.send('event_pay_success'))
    expect(await windows(page)).toEqual(['root'])
  }).toPass()
  // However many events it took, there is one more bill and just one receipt.
  await expect.poll(() => [bills.length, receipts.length]).toEqual([2, 1])
})

test('a card pays first, the split must add up, and what comes by phone is not collected again', async ({ page }) => {
  const { TableNO } = await openOrder(page, accounts.restaurant.owner)
  const due = Number((await orderAt(page, { TableNO })).Amount)
  // A member whose card is empty, so that the 5.00 added below is exactly what the card can pay.
  const [member] = (await ask(page, 'App_V2AllMember')).filter(({ DebitCard_Balance }) => !Number(DebitCard_Balance))
  const { storeID: StoreID } = await currentSession(page)
  await post(page, 'App_V2QuickDebitCardAdd', { StoreID, MemberID: member.MemberID, Amount: 5, xianjin: 5 })
  const bills = postsOf(page, 'APP_TableAddOrder')
  await tap(page, 'Settle bill')
  await tap(page, 'Customer')
  await pickMember(page, member)
  await front(page).getByLabel('Cash').fill('1')
  // Cash and scan make 2.00, which is not what the card leaves open. If 20.00 were due, the page
  // would ask for 15.00.
  await front(page).getByLabel('Scan to pay').fill('1')
  await tap(page, 'Confirm payment')
  await expect(toast(page, `Payment amount must equal ${(due - 5).toFixed(2)}`)).toBeVisible()

  // The 1.00 in cash stays, so the scan has to bring the rest: 5 + 1 + (due - 6) = due.
  await front(page)
    .getByLabel('Scan to pay')
    .fill(String(due - 6))
  // While the acquirer answers like this, the payment stays open: the page for the code comes up,
  // and the table is listed in state 20 instead of being free.
  await tellAcquirer(page, 'waiting')
  await tap(page, 'Confirm payment')
  await answer(page)
  await expect.poll(() => windows(page)).toContain('order_qrcode_pay_reverseScan')
  await expect.poll(() => windows(page)).not.toContain(DETAIL)
  expect(bills).toMatchObject([{ ConsumeAmount: 5, XianJin: 1, QRCode: due - 6, MemberID: member.MemberID }])
  expect((await tablesWith(page, '20')).map((table) => table.TableNO)).toContain(TableNO)
  expect(await audit(page)).toEqual([])

  // While the customer types a password, the cashier comes back to the table. The card has what the bill holds of it, and
  // the 1.00 in cash is in the till.
  await expect(page.getByRole('button', { name: 'Type the code' })).toBeVisible()
  await control(page, (controls) => controls.scan('134567890123456789'))
  await expect(front(page).getByText('Payment check 1')).toBeVisible()
  await pressBack(page)
  await open(page, DETAIL, { TableNO })
  await tap(page, 'Settle bill')
  await tap(page, 'Customer')
  await pickMember(page, member)
  // The part that is still open is proposed as cash. With 20.00 due, that is 20 - 5 - 1 = 14.00.
  await expect(front(page).getByLabel('Cash')).toHaveValue(String(due - 6))
  // The phone pays after the cashier's page has worked out its amount. Confirming must notice this
  // before it posts anything.
  await tellAcquirer(page, 'paid')
  await tap(page, 'Confirm payment')
  await answer(page)
  await expect(page.getByRole('alertdialog')).toContainText('already paid this order by phone')
  await answer(page)
  await expect.poll(() => windows(page)).not.toContain(DETAIL)
  // Still the first bill. The payment by phone has completed it, so the table is free again
  // without a second one.
  expect(bills).toHaveLength(1)
  expect((await tablesWith(page, '0')).map((table) => table.TableNO)).toContain(TableNO)
  expect(await audit(page)).toEqual([])
})

test('a bill that a colleague changes is not charged any more, nor asked for without end', async ({ page }) => {
  const table = await openOrder(page, accounts.restaurant.owner)
  const { $1, Amount } = await orderAt(page, table)
  await tap(page, 'Settle bill')
  // Cash goes to 0 so that the whole amount is left for the scan.
  await front(page).getByLabel('Cash').fill('0')
  await front(page).getByLabel('Scan to pay').fill(String(Amount))
  await tellAcquirer(page, 'waiting')
  const charges: string[] = []
  // Listens before a code is scanned, so that charges which the page starts by itself are counted
  // as well.
  page.on('request', (request) => request.url().includes('/reverseScan') && charges.push(request.url()))
  const scanCode = () => control(page, (controls) => controls.scan('134567890123456789'))
  await tap(page, 'Confirm payment')
  await answer(page)
  await expect(page.getByRole('button', { name: 'Type the code' })).toBeVisible()
  await scanCode()
  await expect(front(page).getByText('Payment check 1')).toBeVisible()
  await loseRequest(page, 'queryTag') // the next question is asked without a tap
  await expect(front(page).getByText('Payment check 2')).toBeVisible()
  // This count looks once and doesn't wait. The second check is already on the screen, so an error
  // from the lost question would have had its chance to appear.
  expect(await page.getByText('Network error').count()).toBe(0)
  await post(page, 'APP_TableOrderChangeQty', { ...$1[0], Qty: 1 })
  await expect(page.getByRole('alertdialog')).toContainText('This bill has changed meanwhile')
  await answer(page)
  await expect.poll(() => windows(page)).toEqual(['root'])

  // The next bill changes before the guest shows a code.
  const { PaperNO, Amount: OrderAmount } = await orderAt(page, table)
  // The bill is posted directly, for the amount after the first change, so the test can go
  // straight to the page for the code.
  const bill = await post(page, 'APP_TableAddOrder', { PaperNO, OrderAmount, QRCode: OrderAmount })
  await open(page, 'order_qrcode_pay_reverseScan', { PaperNO: bill.OrderPaperNO })
  await expect(page.getByRole('button', { name: 'Type the code' })).toBeVisible()
  await post(page, 'APP_TableOrderChangeQty', { ...$1[0], Qty: 1 })
  await scanCode()
  await expect(page.getByRole('alertdialog')).toContainText('This bill has changed meanwhile')
  // Still the charge of the first bill: the code shown for the second one was scanned but not
  // charged.
  expect(charges).toHaveLength(1)
  expect((await tablesWith(page, '1')).map(({ TableNO }) => TableNO)).toContain(table.TableNO)
})

test('the preliminary bill of an order that is given away does not settle it', async ({ page }) => {
  const table = await openOrder(page)
  await chooseAction(page, 'Order discount')
  // The bread for four guests comes to 6.00, so this brings the total down to exactly 0.00.
  await takeOff(page, '6')
  await expect(front(page).getByText('Order discount$6.00')).toBeVisible()
  await chooseAction(page, 'Print preliminary bill')
  await answer(page)
  await expect.poll(() => ticketsOf(page, /To pay: \$0\.00/)).toHaveLength(1)
  // Nothing is left to pay, yet the order must still be open at the table under the same number.
  expect(await orderAt(page, table)).toMatchObject({ PaperNO: table.PaperNO })

  await front(page).getByRole('button', { name: 'Cancel order' }).click()
  await answer(page)
  await expect.poll(() => windows(page)).toEqual(['root'])
  // Once the order is cancelled, the table has none, and the backend answers with an empty record.
  expect(await orderAt(page, table)).toEqual({})
})

test('the total with an order discount is asked again if a colleague has changed the order meanwhile', async ({
  page,
}) => {
  const table = await openOrder(page)
  const { $1 } = await orderAt(page, table)
  await chooseAction(page, 'Order discount')
  const dialog = front(page).getByRole('dialog', { name: 'Order discount' })
  await dialog.getByRole('button', { name: '% to pay' }).click()
  await dialog.getByRole('button', { name: '90%' }).click()
  await tap(page, 'Confirm')
  const question = page.getByRole('alertdialog')
  // 90% of the 6.00 for bread.
  await expect(question).toContainText('$5.40')
  // Changes the order behind the open question. It is worth 3.00 afterwards, and 90% of that is
  // 2.70, so the first answer must bring a new question instead of saving 5.40.
  await post(page, 'APP_TableOrderChangeQty', { ...$1[0], Qty: 2 })
  await answer(page)
  await expect(question).toContainText('$2.70')

  // Without the order as it is now, the total can't be checked, so nothing is saved.
  const discounts = postsOf(page, 'APP_TableOrderChangeOrderPrice')
  // Reading the order fails from here until unroute, which has to come before the next attempt or
  // that would fail too.
  const reads = '**/APP_TradeTableOrder?*'
  await page.route(reads, (route) => route.abort())
  await answer(page)
  await expect(toast(page, 'Network error. Please retry later.')).toBeVisible()
  await page.unroute(reads)
  await chooseAction(page, 'Order discount')
  expect(discounts).toEqual([])
  await dialog.getByRole('button', { name: '% to pay' }).click()
  await dialog.getByRole('button', { name: '90%' }).click()
  await tap(page, 'Confirm')
  await answer(page)
  // The order is worth 3.00 by now, and 10% of it is taken off.
  await expect(front(page).getByText('Order discount$0.30')).toBeVisible()
})

test('the discount pages work a rate into an amount, and save it', async ({ page }) => {
  await logInAs(page, accounts.bistro.owner)
  const table = await seatGuests(page)
  const { Idx, RelContentID } = (await orderAt(page, table)).$1[0]!
  // The order of the pages matters, because the second rate applies to what the first has left. A
  // piece of bread costs 1.50, and 20% of that is 0.30. Four pieces then cost 4.80, and 20% of
  // that is 0.96.
  for (const [name, off] of [
    ['order_catering_table_goods_discount', '0.3'],
    ['order_catering_table_order_discount', '0.96'],
  ] as const) {
    const form = await open(page, name, { ...table, Idx, RelContentID })
    await expect(form.getByLabel('Discount amount')).toBeFocused()
    await form.getByLabel('Discount amount').click()
    // The promise's resolve is the callback of requestAnimationFrame, so this waits for one frame.
    // The digit typed next must replace what the field held, not be added to it.
    await form.locator('body').evaluate(() => new Promise(requestAnimationFrame))
    await page.keyboard.type('1')
    await expect(form.getByLabel('Discount amount')).toHaveValue('1')
    await form.getByLabel('Share to pay').fill('80')
    await expect(form.getByLabel('Discount amount')).toHaveValue(off)
    await tap(page, 'Confirm')
    await answer(page)
    await expect.poll(() => windows(page)).toEqual(['root'])
  }
  // GoodsDiscount is 4 × 0.30. Amount has it taken off already, but not the 0.96 of the order
  // discount.
  expect(await orderAt(page, table)).toMatchObject({ Amount: 4.8, GoodsDiscount: 1.2, Discount: 0.96 })
})

test('the history turns pages, searches, and opens an order', async ({ page }) => {
  await logInAs(page, accounts.bistro.owner)
  // Each party is sent home before the next one sits down, so the free tables don't run out. With
  // the open order below, there are at least twelve orders, more than the ten of one page.
  for (let party = 0; party < 11; party++) await post(page, 'APP_CancelTable', await seatGuests(page))
  const { TableDesc, PaperNO } = await seatGuests(page)
  const list = await open(page, 'order_catering_table_order_list')
  const cards = list.getByRole('button', { name: 'View details' })
  await expect(cards).toHaveCount(10)
  await list.getByRole('button', { name: 'Next' }).click()
  // The open order is the newest, so it must not turn up on the second page.
  await expect(list.getByText(PaperNO)).toHaveCount(0)

  // The search has to ignore the spaces around the name. Cancelled orders may belong to the same
  // table, so the state is needed to get down to one card.
  await list.getByRole('searchbox').fill(` ${TableDesc} `)
  await tap(page, 'Table open')
  await expect(cards).toHaveCount(1)
  await cards.click()
  await expect(front(page).getByRole('listitem')).toHaveText(/Bread and butter\s*x4\s*\$6\.00/)
})
