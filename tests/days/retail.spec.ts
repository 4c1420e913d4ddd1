/*
 * Plays three shop stories through the app's pages: a stock alert that ends in a delivery, a sale
 * and a partial refund; one parked order open on two phones; and the first sale of a newly
 * registered store. The first two read the figures and counts on the home before they act, and
 * compare them with the same places at the end. Pages open as windows over the home, so a test has
 * to leave them with `backHome` or `pressBack` before it uses the next entry of the home. All
 * three finish with an `audit` that must come back empty.
 */
import { accounts } from '@/demo-backend/accounts'
import { fillStore, openRegistration, register } from '../account/registrationForm'
import { acknowledge } from '../cards/steps'
import { expectInFront, field, pick, save } from '../catalogue/steps'
import { answer, audit, colleague, control, expect, front, logInAs, openTab } from '../support'
import { pressBack, scanWithGun, tabPage, tap, test, toast, windows, WORKING_HOURS, type Page } from '../support'
import { amountIn, backHome, entry, figure, fromWorkbench, money, openEntry } from './steps'

test.use({ moment: WORKING_HOURS })

const shop = accounts.shop

const mug = { name: 'Speckled stoneware mug Sand', barcode: '2000050000287' }
const jar = { name: 'Glass storage jar, 1 l', barcode: '2000050000348' }
/**
 * No product carries this barcode, so scanning it leads to the form for a new product instead of
 * adding a row to the sale.
 */
const UNKNOWN = '9990001112223'

/**
 * Polls, because a window may still be closing when the step before has returned. Only the root
 * may be left.
 */
const isHome = (page: Page) => expect.poll(() => windows(page)).toEqual(['root'])
/**
 * The header tells an order from other sections of the tab. This is a lazy locator, so
 * `orders(page).first()` means whichever order stands first at the moment it is used.
 */
const orders = (page: Page) => tabPage(page).locator('main section', { has: page.locator('header') })

async function choose(page: Page, label: string, option: string) {
  await front(page).getByLabel(label, { exact: true }).click()
  await front(page).getByRole('dialog').getByText(option, { exact: true }).click()
  // The next step must not click while the dialog still covers the page, so this waits until it
  // has gone.
  await expect(front(page).getByRole('dialog')).toBeHidden()
}

/** Buys what the alert suggests, and takes it in at once. */
async function restock(page: Page, { barcode }: typeof mug) {
  await fromWorkbench(page, 'Purchase receipts')
  await answer(page, 'New purchase')
  await page.getByRole('menuitem', { name: 'Direct purchase' }).click()
  await choose(page, 'Warehouse', 'Harbor Lane – Old Port stockroom')
  await choose(page, 'Supplier', 'Pine & Co')
  await scanWithGun(page, barcode)
  // The scan leaves a number pad in front, and the quantity is typed key by key: 2, then 0, gives
  // 20 pieces.
  for (const key of ['2', '0', 'Done']) await tap(page, key)
  await tap(page, 'Receive into stock')
  await answer(page)
  await expect(front(page).getByRole('article').first()).toContainText('Received')
  await backHome(page)
}

test('an alert leads to a delivery, the till sells it with something new, and one piece comes back', async ({
  page,
}) => {
  test.slow() // a whole day, on two phones
  await logInAs(page, shop.manager)
  const till = await colleague(page, shop.employee)
  // Has to be read before the till sells anything, since the last check adds this test's own sale
  // and refund to it.
  const revenue = await amountIn(figure(page, 'Store revenue'))

  await openEntry(page, 'Stock alerts')
  const alerts = front(page).getByRole('article')
  await expect(alerts.filter({ hasText: mug.name })).toContainText('Low stock')
  // `count()` does not wait for the list to load. The check on the mug's alert just before makes
  // sure that the alerts are there.
  const count = await alerts.count()
  await backHome(page)
  await restock(page, mug)
  // The 20 pieces received lift the mug out of the low stock, so its alert drops out: with 3
  // alerts before, the badge has to contain 2.
  await expect(entry(page, 'Stock alerts')).toContainText(String(count - 1))

  // The queue is long, and the network slow: no piece gets lost.
  await openEntry(till, 'Scan products')
  await expect(front(till).getByText('No products yet')).toBeVisible()
  // Holds back each barcode lookup of the till by 400 ms, so that the next scan can arrive before
  // the last one is answered. A till that kept just the latest lookup would come out below 3
  // items.
  await till.route('**/APP_GoodsByBarcode*', async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 400))
    await route.continue()
  })
  for (const { barcode } of [mug, jar, mug]) await scanWithGun(till, barcode)
  await expect(front(till).getByText('3 items').first()).toBeVisible()
  await scanWithGun(till, UNKNOWN)
  await field(till, 'Product name').fill('Beach stone')
  await field(till, 'Sale price').fill('3.1')
  await field(till, 'Category').click()
  await pick(till, 'Home')
  await save(till)
  // Four pieces make three rows: the mug was scanned twice and shares one row, then come the jar
  // and the new beach stone.
  await expect(front(till).getByRole('listitem')).toHaveCount(3)
  await tap(till, 'Checkout')
  // Two mugs at 14, the jar at 11.90 and the stone at 3.10 make 43. With 20 in cash, 23 is left
  // for the card, and the two parts have to add up to the whole sum. The order shows the same
  // split later on.
  const due = 2 * 14 + 11.9 + 3.1
  await front(till).getByLabel('Cash').fill('20')
  await front(till)
    .getByLabel('Card terminal')
    .fill(String(due - 20))
  await tap(till, 'Confirm payment')
  await answer(till)
  await expect(front(till).getByText('No products yet')).toBeVisible()

  await openTab(page, 'Orders')
  const order = orders(page).first()
  await order.getByRole('button', { name: 'More details' }).click()
  await expect(order).toContainText('Cash$20.00')
  await expect(order).toContainText('Card terminal$23.00')
  await order.getByRole('button', { name: 'Refund' }).click()
  await expectInFront(page, 'order_refund_index')
  await front(page).getByRole('checkbox', { name: mug.name }).click()
  await front(page).getByRole('button', { name: 'Increase' }).first().click()
  // One of the two mugs comes back, so both the amount of the row and the amount of this refund
  // are set to 14, the price of one piece.
  await front(page).getByLabel('Refund amount', { exact: true }).first().fill('14')
  await front(page).getByLabel('Current refund amount').first().fill('14')
  await tap(page, 'Confirm refund')
  await answer(page)
  // The first answer confirms the refund, and this second one goes on to the page where refund
  // requests are approved.
  await answer(page, 'Yes')
  await expectInFront(page, 'order_return_review_index')
  const requests = front(page).getByRole('article')
  await expect(requests.first()).toContainText('Refund amount$14.00')
  // Taken after the first request has been checked, so the list has loaded. Other requests may be
  // waiting too, which is why the approval is measured as one fewer and not as an empty list.
  const waiting = await requests.count()
  await requests.first().getByRole('button', { name: 'Approve' }).click()
  await answer(page)
  await expect(requests).toHaveCount(waiting - 1)
  await pressBack(page)
  await isHome(page)
  await expect(order).toContainText('Amount refunded$14.00')

  await openTab(page, 'Home')
  // The sale of 43 less the refund of 14 has to leave the revenue 29 higher than in the morning.
  await expect(figure(page, 'Store revenue')).toContainText(money(revenue + due - 14))
  expect(await audit(page)).toEqual([])
  await till.context().close()
})

test('a sale that was parked at one till and paid at the other is gone from both, and a debt is no payment', async ({
  page,
}) => {
  await logInAs(page, shop.employee)
  const other = await colleague(page, shop.manager)
  await openEntry(page, 'Walk-in sale')
  await front(page).getByRole('tab', { name: 'Products' }).click()
  await front(page).getByRole('checkbox', { name: jar.name }).click()
  await tap(page, 'Park order')
  await front(page).getByRole('textbox', { name: 'Service number' }).fill('7')
  await tap(page, 'Save')
  await answer(page)
  await isHome(page)

  // Both phones take up the same parked order before either of them pays. This is the state in
  // which it could be sold twice.
  for (const phone of [page, other]) {
    await openEntry(phone, 'Parked orders')
    await tap(phone, 'Resume')
    await expect(front(phone).getByText('$11.90')).toBeVisible()
  }
  for (const step of ['Next', 'Next', 'Submit']) await tap(other, step)
  await answer(other)
  await expect(toast(other, 'Walk-in order created')).toBeVisible()
  await answer(other)
  await expect(front(other).getByText('No parked orders')).toBeVisible()
  // The first phone still shows the sale that the other one has paid. Leaving it asks a question,
  // and the answer must not put the order back among the parked ones.
  await pressBack(page)
  await answer(page)
  await expect(front(page).getByText('No parked orders')).toBeVisible()
  await backHome(page)

  // Without a badge the text starts with a letter and `parseInt` gives NaN, which counts as 0. "3
  // Arrears orders" gives 3.
  const debts = parseInt(await entry(page, 'Arrears orders').innerText()) || 0
  await openEntry(page, 'Member sale')
  const member = front(page).getByRole('article').first()
  const name = (await member.locator('b').textContent())!
  await member.getByRole('button', { name: 'Savings Card Top-up' }).click()
  const title = await page.getByRole('heading', { level: 1 }).textContent()
  await front(page).getByRole('checkbox', { name: '$50.00' }).click()
  await tap(page, 'Next')
  // Back goes one step back within the sale and does not close its window, so the heading noted
  // above has to return.
  await pressBack(page)
  await expect(page.getByRole('heading', { level: 1 })).toHaveText(title!)
  await tap(page, 'Next')
  await tap(page, 'Amount owed')
  await front(page).getByRole('textbox', { name: 'Amount owed' }).fill('20')
  // Back leaves the entry of the amount owed and keeps what was typed: of the $50.00 top-up 20
  // stays owed, so the order lists $30.00 as paid and the arrears grow by one.
  await pressBack(page)
  await tap(page, 'Next')
  await tap(page, 'Submit')
  await acknowledge(page, 'Top-up completed')
  await backHome(page)
  await expect(entry(page, 'Arrears orders')).toContainText(String(debts + 1))
  await openTab(page, 'Orders')
  const topUp = orders(page).filter({ hasText: name }).filter({ hasText: 'Card top-up' }).first()
  await expect(topUp).toContainText('Order amount$50.00')
  await expect(topUp).toContainText('Amount paid$30.00')
  expect(await audit(page)).toEqual([])
  await other.context().close()
})

test('a new shop in China has no printer, and takes its first money by phone', async ({ page }) => {
  await openRegistration(page)
  await fillStore(page, { industry: 'Retail', type: 'Convenience store', name: '街角小铺', owner: 'Ann' })
  await register(page, '13900001234')
  await openEntry(page, 'Scan products')
  await expect(front(page).getByText('No products yet')).toBeVisible()
  await scanWithGun(page, UNKNOWN)
  await field(page, 'Sale price').fill('2.5')
  await save(page)
  await expect(front(page).getByRole('listitem')).toHaveCount(1)
  await tap(page, 'Checkout')
  // Cash is set to 0 explicitly, so that the QR payment carries the full 2.50.
  await front(page).getByLabel('Cash').fill('0')
  await front(page).getByLabel('QR payment').fill('2.5')
  await tap(page, 'Confirm payment')
  await answer(page)
  await expect(page.getByRole('button', { name: 'Type the code' })).toBeVisible()
  // Stands in for the camera: the app is waiting for the customer's payment code, and gets this
  // one as scanned.
  await control(page, (controls) => controls.scan('134567890123456789'))
  await expect(toast(page, 'Payment received')).toBeVisible()
  await answer(page)
  await expect(front(page).getByText('No products yet')).toBeVisible()
  // An absence is true at once, so it is checked after the payment has gone through and the till
  // is empty again. Earlier it would prove nothing.
  await expect(toast(page, /no printer/)).toHaveCount(0)
  await backHome(page)
  await expect(figure(page, 'Store revenue')).toContainText('¥2.50')
  await openTab(page, 'Orders')
  await orders(page).first().getByRole('button', { name: 'More details' }).click()
  await expect(orders(page).first()).toContainText('WeChat Pay (QR)¥2.50')
  expect(await audit(page)).toEqual([])
})
