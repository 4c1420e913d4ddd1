/*
 * Plays whole working days through the app's own screens and then checks that the books agree. The
 * two day tests read figures from the home tab, sell, refund and take a repayment, then restart
 * the app and compare the same figures with sums kept in the test, ending with an audit that must
 * come back empty. The last test loses the answer to a sale and checks that neither a second tap
 * nor a restart books it again. Most flows must be back at the root window before the next one
 * opens.
 */
import { accounts } from '../demo-backend/accounts'
import {
  answer,
  ask,
  audit,
  cardOwner,
  control,
  expect,
  front,
  logInAs,
  loseAnswer,
  open,
  openTab,
  pickMember,
  postsOf,
  restart,
  shown,
  tabPage,
  tap,
  test,
  windows,
  WORKING_HOURS,
  type Page,
} from './support'

test.use({ moment: WORKING_HOURS })

const beauty = accounts.beauty
const abroad = accounts.shop

const isHome = (page: Page) => expect.poll(() => windows(page)).toEqual(['root'])

/**
 * The label must stand at the start of the button's name, and it goes into the pattern unescaped,
 * so pass plain words. The locator is resolved again at each use and therefore still works after a
 * restart.
 */
const figure = (page: Page, label: string) =>
  tabPage(page)
    .getByRole('button', { name: new RegExp(`^${label}`) })
    .locator('.price, strong')

/** What the home tab shows under these labels. */
async function readFigures(page: Page, ...labels: string[]) {
  // Waits for a digit from 1 to 9, so that a 0.00 shown before loading is not taken for the
  // starting figure. Only the first label is waited for, so put one first that cannot be zero.
  await expect(figure(page, labels[0]!)).toHaveText(/[1-9]/)
  const texts = await Promise.all(labels.map((label) => figure(page, label).textContent()))
  // Keeps digits and dots only: "$1,234.50" becomes 1234.5.
  return texts.map((text) => Number(text!.replace(/[^\d.]/g, '')))
}

async function expectFigures(page: Page, figures: Record<string, number>) {
  await restart(page)
  for (const [label, amount] of Object.entries(figures)) {
    // Formats the sum the way the tab shows it, so 1234.5 is looked for as "1,234.50"; a currency
    // sign around it does no harm.
    const text = amount.toLocaleString('en-US', { minimumFractionDigits: 2, maximumFractionDigits: 2 })
    await expect(figure(page, label)).toContainText(text)
  }
}

/** Picks a service and goods and goes on to the payment. Answers what is due. */
async function fillCart(page: Page) {
  const sale = front(page)
  await sale.getByRole('button', { name: '+' }).nth(1).click()
  await sale.getByRole('tab', { name: 'Products' }).click()
  await sale.getByRole('checkbox').first().click()
  await tap(page, 'Next')
  await tap(page, 'Next')
  // The payment page has filled in the whole amount due as cash. It has to be read here, before a
  // caller splits the payment or adds a tip.
  return Number(await sale.getByLabel('Cash').inputValue())
}

/** Somebody pays back 20 in cash. */
async function repay(page: Page) {
  const { storeID: StoreID } = await page.evaluate(() => JSON.parse(localStorage.getItem('session')!))
  // Each order carries its goods as JSON text; this makes one flat list of the goods lines of all
  // orders.
  const lines = (await ask(page, 'App_OrderStd_v3', { StoreID })).flatMap(({ GoodsJSON }) => JSON.parse(GoodsJSON))
  // The line must still owe at least the 20 that is paid below. If there is none, the
  // destructuring throws and the test fails here.
  const { PaperNO, Idx } = lines.find(({ Arrears }) => Arrears >= 20)
  await open(page, 'order_arrears_pay_index', { PaperNO, Idx })
  const pay = front(page)
  await pay.getByLabel('Payment amount').fill('20')
  await tap(page, 'Next')
  await pay.getByLabel('Cash').fill('20')
  // Not every shop offers this field. Where it exists it is set to 0, so that the 20 in cash is
  // the whole payment. The count does not wait, but filling in the cash has already waited for the
  // form.
  const byPhone = pay.getByLabel('QR payment')
  if (await byPhone.count()) await byPhone.fill('0')
  await tap(page, 'Submit')
  await expect(page.getByText('Payment received')).toBeVisible()
  await answer(page)
  await isHome(page)
}

test('a day in a beauty shop adds up', async ({ page }) => {
  test.slow() // a whole day, with several restarts
  await logInAs(page, beauty.owner)
  const { member, card } = await cardOwner(page)
  // These are the figures before any sale, in the order of the labels. All later sums are added to
  // them.
  const [revenue, fromCards, work] = await readFigures(
    page,
    ...['Store revenue', 'Savings card consumed', 'Labor performance'],
  )

  await open(page, 'order_quickOrder_index')
  const sale = front(page)
  await sale.getByText('Customer name').click()
  await pickMember(page, member)
  await sale.getByRole('switch').click()
  // Asks for 50 more than the card holds. With 200 on the card, 250 is due: the card gives 200 and
  // ends at 0, and 50 is left to pay as new money.
  await sale.getByLabel('Payment amount').fill(String(card.Amount + 50))
  await tap(page, 'Submit')
  await answer(page)
  await isHome(page)
  expect(await ask(page, 'PC_TradeMemberDebitCard', { MemberID: member.MemberID })).toMatchObject([{ Amount: 0 }])

  // Li Lei pays 100 in cash and the rest by phone. Before he shows his code the app restarts, and his money comes late.
  await page.request.post('/demo/acquirer', { data: { answer: 'waiting' } })
  await open(page, 'order_outsider_add_index')
  await sale.getByPlaceholder('Name', { exact: true }).fill('Li Lei')
  await sale.getByPlaceholder('Mobile number').fill('13911112222')
  await tap(page, 'Next')
  const due = await fillCart(page)
  await sale.getByLabel('Cash').fill('100')
  // Both parts must add up to what is due: of 300, 100 is cash and 200 goes by phone.
  await sale.getByLabel('QR payment').fill(String(due - 100))
  await tap(page, 'Submit')
  await answer(page)
  const scanner = page.getByRole('button', { name: 'Type the code' })
  await expect(scanner).toBeVisible()
  await restart(page)
  await openTab(page, 'Orders')
  await tabPage(page).locator('section', { hasText: 'Li Lei' }).getByRole('button', { name: 'Walk-in' }).click()
  await front(page).getByRole('button', { name: 'Collect payment' }).click()
  await expect(scanner).toBeVisible()
  // The wait is set up before the scan, because the response could otherwise arrive before anyone
  // listens for it.
  const charged = page.waitForResponse('**/reverseScan*')
  await control(page, (controls) => controls.scan('134567890123456789'))
  await charged
  // The acquirer turns to paid only after the charge was answered as waiting, so the app has to
  // learn of the payment later by itself.
  await page.request.post('/demo/acquirer', { data: { answer: 'paid' } })
  await expect(page.getByText('Payment received')).toBeVisible()
  await answer(page)

  await tap(page, 'Void order')
  await answer(page)
  await expect(page.getByText('Approve the refund')).toBeVisible()
  await answer(page)
  await isHome(page)
  await openTab(page, 'Home')
  await tabPage(page).getByRole('button', { name: 'Refund review' }).click()
  const request = front(page).getByRole('article').filter({ hasText: 'Li Lei' })
  // The phone payment is refunded first and the request approved after it. Each button must be
  // gone before the loop goes on, so no step runs on an old state.
  for (const name of ['Refund QR payment', 'Approve']) {
    await request.getByRole('button', { name }).click()
    await answer(page)
    await expect(request.getByRole('button', { name })).toHaveCount(0)
  }
  await expect(request).toHaveCount(0)
  await control(page, (controls) => controls.back())

  await repay(page)
  // Li Lei's voided order adds nothing. Revenue grows by the 50 paid on top of the card and the 20
  // repaid; money taken from the card counts as card use and as labor performance, but not as
  // revenue again.
  await expectFigures(page, {
    'Store revenue': revenue! + 50 + 20,
    'Savings card consumed': fromCards! + card.Amount,
    'Labor performance': work! + card.Amount + 50,
  })
  expect(await audit(page)).toEqual([])
})

test('a day in a shop abroad adds up', async ({ page }) => {
  test.slow() // a whole day, with several restarts
  await logInAs(page, abroad.owner)
  const [revenue] = await readFigures(page, 'Store revenue')
  const [member] = await ask(page, 'App_V2AllMember', { start: 0, length: 1 })

  await open(page, 'order_outsider_add_index', member)
  const ofMember = await fillCart(page)
  await tap(page, 'Submit')
  await answer(page)
  await expect(page.getByText(`Single purchase created for ${member.UserName}`)).toBeVisible()
  await answer(page)
  await isHome(page)

  await open(page, 'order_outsider_add_index')
  const ofWalkIn = await fillCart(page)
  const sale = front(page)
  await sale.getByText('Add tip').click()
  await tap(page, '$2.00')
  // The cash must cover the tip too, yet the revenue expected at the end leaves it out: for a sale
  // of 100, 102 is paid and 100 is counted.
  await sale.getByLabel('Cash').fill(String(ofWalkIn + 2))
  await tap(page, 'Submit')
  await answer(page)
  await expect(page.getByText('Walk-in order created')).toBeVisible()
  await answer(page)
  await isHome(page)

  // The latest order is on top; its goods come back for a part of their price.
  await openTab(page, 'Orders')
  const order = tabPage(page)
    .locator('main section', { has: page.locator('header') })
    .first()
  await order.getByRole('button', { name: 'More details' }).click()
  await order.getByRole('button', { name: 'Refund' }).click()
  const refund = shown(page, 'Refund')
  await refund.getByRole('checkbox').click()
  await refund.locator('.van-stepper__plus').click()
  // Without the exact match this label would also fit "Current refund amount", and the locator
  // would find two fields.
  await refund.getByLabel('Refund amount', { exact: true }).fill('5')
  await refund.getByLabel('Current refund amount').fill('5')
  await refund.getByRole('button', { name: 'Confirm refund' }).click()
  await answer(page)
  await answer(page, 'Yes')
  const review = shown(page, 'Refund review')
  const approve = review.getByRole('button', { name: 'Approve' })
  // Counting does not wait, so the list must have loaded before its requests are counted below.
  await expect(approve).not.toHaveCount(0)
  const requests = review.getByRole('article')
  const waiting = await requests.count()
  await approve.first().click()
  await answer(page)
  await expect(requests).toHaveCount(waiting - 1)
  await control(page, (controls) => controls.back())
  await isHome(page)

  await repay(page)
  // With sales of 100 and 80, the revenue must rise by 100 + 80 - 5 + 20 = 195.
  await expectFigures(page, { 'Store revenue': revenue! + ofMember + ofWalkIn - 5 + 20 })
  expect(await audit(page)).toEqual([])
})

test('a sale whose answer was lost is not sold again, by a second tap or after a restart', async ({ page }) => {
  await logInAs(page, abroad.owner)
  const posts = postsOf(page, 'App_V2OSOrderAdd')
  const sale = front(page)
  await open(page, 'order_outsider_add_index')
  await fillCart(page)
  await loseAnswer(page, 'App_V2OSOrderAdd')
  // Both clicks happen inside one call in the page, so no answer from the network can come in
  // between. Two separate Playwright clicks would leave the app time to block the second.
  await sale.getByRole('button', { name: 'Submit' }).evaluate((button: HTMLElement) => {
    button.click()
    button.click()
  })
  await answer(page)
  await expect(page.getByText('Check whether it was saved')).toBeVisible()
  await answer(page, 'OK')
  expect(posts).toHaveLength(1)

  await control(page, (controls) => controls.back())
  // Parking keeps the unsettled sale across the restart, so that the same sale can be resumed and
  // submitted once more.
  await tap(page, 'Park order')
  await sale.getByLabel('Service number', { exact: true }).fill('7')
  await tap(page, 'Save')
  await answer(page)
  await isHome(page)
  await restart(page)
  await open(page, 'order_makeOrder_index')
  await tap(page, 'Resume')
  await tap(page, 'Next')
  await tap(page, 'Next')
  await tap(page, 'Submit')
  await answer(page)
  // Even when the warning is overridden, the earlier sale has to be recognized as recorded.
  await answer(page, 'Submit anyway')
  await expect(page.getByText('The earlier version is recorded already')).toBeVisible()
})
