/*
 * Runs a restaurant from several sides at once: the owner changes tables, dishes and prices on one
 * phone while a waiter or the counter sells on another, and the books are read before and after a
 * sale with a refund. The first two tests depend on the order in which the two phones act, because
 * one of them has to work with a menu that has just become outdated. The last compares two
 * readings of the same reports, so it holds whatever the store sold before.
 */
import { accounts } from '@/demo-backend/accounts'
import { chooseInMenu, expectInFront, field, save } from '../catalogue/steps'
import { cartButton, mainButton, tapIn, tile } from '../catering/menu'
import { tableCard, ticketsOf } from '../catering/tables'
import { answer, askRecord, audit, colleague, control, expect, front, logInAs, openTab, pressBack } from '../support'
import { scanWithGun, tabPage, tap, test, toast, WORKING_HOURS, type Page } from '../support'
import { amountIn, backHome, figure, fromWorkbench, money, openEntry } from './steps'

test.use({ moment: WORKING_HOURS })

const { bistro, restaurant } = accounts

/**
 * Scanned where a customer pays. The till has to tell it from the barcode of a dish, as both come
 * from the same scanner.
 */
const WALLET = '134567890123456789'

/**
 * The whole text has to match, so a dish isn't mixed up with a longer name that contains it.
 */
const choose = (page: Page, text: string) => front(page).getByText(text, { exact: true }).first().click()

async function openSetting(page: Page, name: string) {
  // Starts from the tabs of the home page, so other windows have to be closed first.
  await openTab(page, 'Me')
  await openEntry(page, 'Data settings')
  await tap(page, name)
}

async function placeOrder(page: Page) {
  await tap(page, 'Place order')
  await answer(page)
}

test('a new table gets its first guests, a dish sells out while they order, and they pay in two ways', async ({
  page,
}) => {
  test.slow() // two phones
  await logInAs(page, restaurant.owner)
  const waiter = await colleague(page, restaurant.employee)
  const menu = front(waiter)

  await openSetting(page, 'Tables')
  await choose(page, '巷口小灶·老街店')
  await expect(front(page).getByRole('tab').first()).toBeVisible() // the editor takes what the list has loaded
  await chooseInMenu(page, 'Add table')
  await field(page, 'Table name').fill('A9')
  await front(page).getByRole('radio', { name: 'Pay after dining' }).click()
  await save(page)
  await expect(front(page).getByText('#A9')).toBeVisible()
  await pressBack(page)
  await expect(front(page).getByText('13 tables')).toBeVisible()
  await pressBack(page)

  await openEntry(waiter, 'Table order')
  await tableCard(waiter, 'A9').click()
  // Two guests. Cutlery and tea are charged for each of them, so this number is part of the ¥36.00
  // on the bill.
  await waiter.getByRole('alertdialog').getByRole('textbox').fill('2')
  await answer(waiter)
  await tile(menu, '麻婆豆腐').click()
  // This dish asks for a choice before it goes into the cart, while the soup is added by a single
  // tap.
  await tapIn(menu, '麻婆豆腐', '特辣', 'Add and close')
  await tile(menu, '酸辣汤').click()

  // The dish already lies in the waiter's cart when the owner takes it off sale. The owner's list
  // has to be without it before the waiter orders, or the order might still go through.
  await tap(page, 'Products')
  await choose(page, '麻婆豆腐')
  await chooseInMenu(page, 'Take off sale')
  await answer(page)
  await expectInFront(page, 'data_setting_goods_goods_list')
  await expect(front(page).getByText('麻婆豆腐')).toHaveCount(0)

  // The first tap leads from the menu to the order, the second, in placeOrder, sends it.
  await tap(waiter, 'Place order')
  await placeOrder(waiter)
  await expect(toast(waiter, '麻婆豆腐 is not on sale any more.')).toBeVisible()
  await expect(mainButton(menu)).toHaveText('Place order') // and spins no longer
  await pressBack(waiter)
  await expect(tile(menu, '酸辣汤')).toBeVisible()
  await expect(tile(menu, '麻婆豆腐')).toHaveCount(0)
  await cartButton(menu).click()
  // The refused dish has left the menu but not the cart. It was added first, so the first button
  // is its own, and taking away the last piece has to be confirmed.
  await menu.getByRole('button', { name: 'Decrease' }).first().click()
  await answer(waiter, 'Yes')
  await tap(waiter, 'Place order')
  await placeOrder(waiter)
  await expect(waiter.getByRole('alertdialog')).toContainText('Order created')
  await answer(waiter)

  // Two sets of cutlery, two teas and the soup.
  await tableCard(waiter, 'A9').click()
  await expect(menu.getByText('¥36.00Amount due')).toBeVisible()
  await tap(waiter, 'Settle bill')
  await menu.getByLabel('Cash').fill('6')
  // 6 in cash and 30 by code make up the 36 that are due. The second part is only paid once a code
  // has been scanned.
  await menu.getByLabel('Scan to pay').fill('30')
  await tap(waiter, 'Confirm payment')
  await answer(waiter)
  await expect(waiter.getByRole('button', { name: 'Type the code' })).toBeVisible()
  await control(waiter, (controls) => controls.scan('134567890123456789'))
  await expect(waiter.getByRole('alertdialog')).toContainText('Payment received')
  await answer(waiter)
  await expect(tableCard(waiter, 'A9')).toContainText('Available')
  await backHome(waiter)
  await openTab(waiter, 'Orders')
  await expect(tabPage(waiter).locator('section', { hasText: '大厅#A9' }).first()).toContainText('¥36.00')

  // Tickets are polled, as they may come after the payment. The list has to match in full: one for
  // the kitchen, with the soup alone, and one for the front desk with both payments. A ticket for
  // the refused order would make it too long.
  await expect
    .poll(() => ticketsOf(page, /A9/))
    .toEqual([
      expect.stringMatching(/^后厨打印机: .*酸辣汤 × 1/),
      expect.stringMatching(/^前台小票机: .*¥6\.00.*¥30\.00/),
    ])
  expect(await audit(page)).toEqual([])
  await waiter.context().close()
})

test('the counter takes one order after the other at the latest price, and hands over what was ordered online', async ({
  page,
}) => {
  test.slow() // two phones
  await logInAs(page, restaurant.manager)
  const { $1: dishes } = await askRecord(page, 'APP_TradeGoodsDos')
  // The record is needed for its barcode, which the scanner is given in place of a tap on the
  // tile.
  const rice = dishes.find(({ GoodsDesc }: { GoodsDesc: string }) => GoodsDesc === '白米饭')
  const owner = await colleague(page, restaurant.owner)

  // The list of orders is open already, and has to follow what the board of numbers does.
  await openTab(page, 'Orders')
  await tabPage(page).getByRole('button', { name: 'All orders' }).click()
  await tabPage(page).getByRole('menuitem', { name: 'Pickup' }).click()
  const online = tabPage(page).locator('section', { hasText: 'Awaiting pickup' }).first()
  // Only the digits behind the # are kept: the board of numbers shows them bare, the list of
  // orders with the sign.
  const number = /#(\d+)/.exec((await online.locator('h2').textContent())!)![1]!
  await openTab(page, 'Home')

  // Not tied to one window: it means whatever is in front when it is used, first the menu and
  // later the board of numbers.
  const counter = front(page)
  await openEntry(page, 'Product order')
  await tile(counter, '白米饭').waitFor()
  async function sell(price: string) {
    await scanWithGun(page, String(rice.Barcode))
    await expect(cartButton(counter)).toContainText(price)
    await scanWithGun(page, WALLET)
    // The empty cart shows that the payment is through. Without this wait, the next scan could
    // fall into the order before.
    await expect(cartButton(counter)).toContainText('0 items')
  }
  await sell('3.00')
  await openSetting(owner, 'Products')
  await choose(owner, '白米饭')
  await field(owner, 'Sale price').fill('4')
  await save(owner)
  await expectInFront(owner, 'data_setting_goods_goods_list')
  // The counter still has the old menu and sells at 3.00 once more. That order brings the new
  // price to the tile, and the wait for 4.00 makes sure that the third sale comes after it.
  await sell('3.00')
  await expect(tile(counter, '白米饭')).toContainText('4.00')
  await sell('4.00')
  await backHome(page)

  await openEntry(page, 'Pickup calls')
  // The number has to match as a whole, or 12 would also find 112.
  const card = counter.locator('section', { has: counter.getByRole('heading', { name: number, exact: true }) })
  await card.getByRole('button', { name: 'Picked up' }).click()
  await answer(page)
  await expect(card).toHaveCount(0)
  await backHome(page)
  await openTab(page, 'Orders')
  await expect(
    tabPage(page)
      .locator('section', { hasText: `#${number}` })
      .first(),
  ).toContainText('Picked up')
  expect(await audit(page)).toEqual([])
  await owner.context().close()
})

/** A figure of the report in front; 0 if the report has nothing to tell. */
async function reported(page: Page, label: string) {
  const report = front(page)
  const shown = report.locator('.figure', { has: report.getByText(label, { exact: true }) }).locator('strong')
  // Counting doesn't wait, so the report first has to show either the figure or its note that
  // there are no sales. Otherwise a slow report would be read as 0.
  await expect(shown.or(report.getByText('No sales in this period')).first()).toBeVisible()
  return (await shown.count()) ? amountIn(shown) : 0
}

/** What the owner reads in the evening. */
async function readBooks(page: Page) {
  const revenue = figure(page, 'Store revenue')
  // Only revenue stands on the home page. The others start at 0 and are filled in one by one, with
  // a return home after each report.
  const books = { revenue: await amountIn(revenue), cash: 0, sales: 0, tips: 0, stock: 0 }
  await revenue.click()
  books.cash = await reported(page, 'Cash')
  await backHome(page)

  await fromWorkbench(page, 'Sales ranking')
  await choose(page, 'Product ranking')
  await tap(page, 'This month')
  books.sales = await reported(page, 'Product sales')
  await backHome(page)

  await fromWorkbench(page, 'Business report')
  await choose(page, 'Store tips')
  books.tips = await reported(page, 'Tips in this period')
  await backHome(page)

  await fromWorkbench(page, 'Product stock')
  const beer = front(page).getByRole('row', { name: /^Ginger beer/ })
  // The stock is taken from the last cell of the row.
  books.stock = await amountIn(beer.getByRole('cell').last())
  await backHome(page)
  return books
}

test('in the evening the home, the reports and the stock agree on what was sold and what came back', async ({
  page,
}) => {
  test.slow() // reads five reports twice
  await logInAs(page, bistro.owner)
  const before = await readBooks(page)

  const counter = front(page)
  await openEntry(page, 'Product order')
  // Two clicks make two beers. With the tip of 1 they cost 9.5, so one beer is 4.25.
  await tile(counter, 'Ginger beer').click({ clickCount: 2 })
  await tap(page, 'Next')
  await tap(page, 'Checkout')
  await tap(page, 'Add tip')
  await counter.getByLabel('Tip', { exact: true }).fill('1')
  await counter.getByLabel('Cash').fill('9.5')
  await tap(page, 'Submit')
  await answer(page)
  await expect(page.getByRole('alertdialog')).toContainText('Order created')
  await answer(page)

  await openTab(page, 'Orders')
  const order = tabPage(page).locator('section', { hasText: 'Ginger beer' }).first()
  await order.getByRole('button', { name: 'More details' }).click()
  await order.getByRole('button', { name: 'Refund' }).click()
  await expectInFront(page, 'order_refund_index')
  await counter.getByRole('checkbox').click()
  await counter.locator('.van-stepper__plus').click()
  // One beer goes back, for 4.25. The amount paid out is larger, as 0.50 of the tip goes with it:
  // 4.75.
  await counter.getByLabel('Refund amount', { exact: true }).fill('4.25')
  await counter.getByLabel('Current refund amount').fill('4.75') // with half of the tip
  await tap(page, 'Confirm refund')
  await answer(page)
  await answer(page, 'Yes')
  const request = counter.getByRole('article').filter({ hasText: 'Ginger beer' }).first()
  // The refund is only a request so far, and has to be approved before the books are read again.
  await request.getByRole('button', { name: 'Approve' }).click()
  await answer(page)
  await expect(toast(page, 'Done')).toBeVisible()
  await backHome(page)

  await openTab(page, 'Home')
  const { revenue, cash, sales, tips, stock } = before
  // Waits until the home page has the new revenue, so that the second reading doesn't start from
  // the old one.
  await expect(figure(page, 'Store revenue')).toContainText(money(revenue + 4.25))
  // What remains is one beer and half a tip: 8.50 - 4.25 in revenue and sales, 9.50 - 4.75 in
  // cash, 1 - 0.50 in tips, and two beers out with one back in stock. Sums of decimals are rarely
  // exact, hence the tolerance for the amounts with cents.
  expect(await readBooks(page)).toEqual({
    revenue: expect.closeTo(revenue + 4.25),
    cash: expect.closeTo(cash + 4.75),
    sales: expect.closeTo(sales + 4.25),
    tips: tips + 0.5,
    stock: stock - 1,
  })
  expect(await audit(page)).toEqual([])
})
