/*
 * Follows newly registered stores through their first hours: one works through the checklist to
 * its first sale and first booking, one adds a product in the middle of a sale, and one opens its
 * lists while they are still empty. What a step creates is used by later ones, such as the service
 * that goes into a package, then into a sale and a booking. The helpers pass the app on in a known
 * place: setUp and payInCash end on the home page, add in the list it started from.
 */
import { addDays } from '@/demo-backend/storeTime'
import { answer, ask, audit, expect, front, lastCode, open, openTab, pressBack, tabPage, tap, test } from '../support'
import { toast, today, windows, WORKING_HOURS, type Page } from '../support'
import { chooseCountry, fillStore, openRegistration, register } from '../account/registrationForm'
import { registerGermanShop, registration } from '../account/registrationForm'
import { expectInFront, field, save } from '../catalogue/steps'
import { backHome, figure, openEntry } from './steps'

test.use({ moment: WORKING_HOURS })

/** Follows the current step of the checklist to its page, fills it in and ticks the step. */
async function setUp(page: Page, step: string, fill: () => Promise<void>) {
  // The locator is looked up again at each use, so it means whichever step is current at that
  // moment. It stays the same step until Done is pressed, and then moves on. The check on the next
  // line thus also waits for the step before to be ticked, and fixes the order of the steps.
  const current = tabPage(page).locator('[aria-current=step]')
  await expect(current).toContainText(step)
  await current.getByRole('button', { name: 'Set up' }).click()
  // The callback starts on the page that Set up has opened, and may stop on any page above the
  // home page.
  await fill()
  await backHome(page)
  await current.getByRole('button', { name: 'Done' }).click()
  await answer(page)
}

/** The plus in the navigation bar of a list. */
const plus = (page: Page) => page.getByRole('button', { name: /^Add/ }).click()

/** Adds a product from the list in front. */
async function add(page: Page, fields: Record<string, string>) {
  // The last window is the one in front. Its name is kept to make sure that saving leads back to
  // it, which lets the same helper serve services, products and cards.
  const list = (await windows(page)).at(-1)!
  await plus(page)
  for (const [name, text] of Object.entries(fields)) await field(page, name).fill(text)
  await save(page)
  await answer(page, 'Cancel') // no other one
  await expectInFront(page, list)
  // The first field has to be the name, as its text is looked for in the list: for the service at
  // 168 that is 基础护理, not the price. It must match as a whole, so a longer name that contains it
  // doesn't count.
  await expect(front(page).getByText(Object.values(fields)[0]!, { exact: true })).toBeVisible()
}

async function enterCustomer(page: Page, name: string, mobile: string) {
  // Without the exact match, any placeholder with "name" in it would fit too.
  await front(page).getByPlaceholder('Name', { exact: true }).fill(name)
  await front(page).getByPlaceholder('Mobile number').fill(mobile)
  await tap(page, 'Next')
}

async function payInCash(page: Page, amount: string) {
  await tap(page, 'Next')
  await tap(page, 'Next')
  // The amount is what the till has worked out from the chosen goods; nothing is typed into the
  // field.
  await expect(front(page).getByLabel('Cash')).toHaveValue(amount)
  await tap(page, 'Submit')
  await answer(page)
  await expect(toast(page, 'Walk-in order created')).toBeVisible()
  await answer(page)
  // All windows of the sale have to be closed, as findSale goes on from the home page. The list is
  // read at one moment, so it is polled until it fits.
  await expect.poll(() => windows(page)).toEqual(['root'])
}

/** The first sale stands in the home's figures, in the order list and in the report behind the figures. */
async function findSale(page: Page, customer: string, amount: string) {
  const revenue = figure(page, 'Store revenue')
  await expect(revenue).toContainText(amount)
  await openTab(page, 'Orders')
  await expect(tabPage(page).getByText(customer)).toBeVisible()
  await openTab(page, 'Home')
  // The locator was made before the change of tabs and is looked up anew, but the figure can only
  // be tapped once the home tab is back.
  await revenue.click()
  await expect(front(page).getByText(customer)).toBeVisible()
  await expect(front(page).getByText(amount).first()).toBeVisible()
}

test('a beauty salon in China registers, follows the checklist to its end and makes its first sale', async ({
  page,
}) => {
  test.slow()
  await openRegistration(page)
  await fillStore(page, { industry: 'Beauty & Wellness', type: 'Beauty salon', name: '晨曦美容', owner: '林晓' })
  await register(page, '13900001111')

  await setUp(page, 'Brand', async () => {
    await field(page, 'Brand name').fill('晨曦')
    await save(page)
  })
  await setUp(page, 'Stores', async () => {
    await front(page).getByText('晨曦美容').click()
    await field(page, 'Branch name').fill('晨曦一店')
    await save(page)
    await expect(front(page).getByText('晨曦一店')).toBeVisible()
  })
  await setUp(page, 'Employees', async () => {
    await plus(page)
    for (const [placeholder, text] of [
      ['Enter name', '张敏'],
      ['Enter display name', '小敏'],
      ['Enter mobile number', '13900002222'],
      ['Enter login password', 'secret2'],
    ] as const) {
      await front(page).getByPlaceholder(placeholder).fill(text)
    }
    await tap(page, 'Send code')
    // The timer appears once the code has been asked for. Reading the last code before that could
    // come too early.
    await expect(front(page).getByRole('timer')).toBeVisible()
    await front(page)
      .getByPlaceholder('Enter verification code')
      .fill(await lastCode(page))
    await save(page)
    await expect(front(page).getByText('张敏')).toBeVisible()
  })
  await setUp(page, 'Services', () => add(page, { 'Service name': '基础护理', 'Sale price': '168' }))
  await setUp(page, 'Products', () => add(page, { 'Product name': '玫瑰精油', 'Sale price': '88' }))
  // This step needs the service from the step before last, which is ticked in the contents of the
  // package.
  await setUp(page, 'Session packages', async () => {
    await plus(page)
    await field(page, 'Session package name').fill('护理卡')
    await field(page, 'Sale price').fill('1280')
    await tap(page, 'Edit package contents')
    await tap(page, 'Add')
    await front(page).getByRole('checkbox', { name: '基础护理' }).click()
    // Going back keeps the choice: the first step leaves the list of services, the second the
    // contents, and only then is the form of the package in front to be saved.
    await pressBack(page)
    await pressBack(page)
    await save(page)
    await answer(page, 'Cancel')
    await expect(front(page).getByText('护理卡')).toBeVisible()
  })
  await setUp(page, 'Prepaid cards', () => add(page, { 'Stored-value card name': '储值卡', 'Top-up amount': '1000' }))
  // With the last step ticked, the whole checklist has to be gone, not just its steps.
  await expect(tabPage(page).getByText('Set up your store')).toHaveCount(0)

  await openEntry(page, 'Walk-in sale')
  await enterCustomer(page, '王女士', '13700001111')
  // This tap must not survive the visit to the catalogue. If it did, the tap after the return
  // would make two of them, and the till would ask for 336 instead of 168.
  await tap(page, '+')
  // A service is missing. After a change in the catalogue, the till starts anew.
  await tap(page, 'Add')
  await expectInFront(page, 'data_setting_goods_service_list')
  await add(page, { 'Service name': '头皮护理', 'Sale price': '60' })
  await pressBack(page)
  // The customer is entered a second time because the till has forgotten them along with the
  // goods.
  await enterCustomer(page, '王女士', '13700001111')
  await expect(front(page).getByText('头皮护理')).toBeVisible()
  await front(page).getByRole('button', { name: '+' }).first().click()
  await payInCash(page, '168')
  await findSale(page, '王女士', '¥168.00')
  const pay = await open(page, 'report_employee_bonus_index')
  // The sale was made by the owner, who counts as staff: 16.80 is a tenth of the 168 just taken.
  await expect(pay.getByRole('article').filter({ hasText: '林晓' })).toContainText('16.80')
  expect(await audit(page)).toEqual([])

  // Its services are not offered to customers online yet, but staff can book each of them.
  const [employee] = await ask(page, 'App_ReserveEmployee')
  // Counted from the store's own day, and one day ahead, so that ten o'clock has not passed yet.
  const ReserveDate = `${addDays(await today(page), 1)} 10:00`
  // The window wants the name as EmployeeName, while the answer carries it as UserName.
  const { EmployeeID, UserName: EmployeeName } = employee!
  await open(page, 'worker_role1_reserve_outsider_reserve', { EmployeeID, EmployeeName, ReserveDate })
  await field(page, 'Customer name').fill('陈女士')
  await front(page).locator('input[type=tel]').fill('13700002222')
  await field(page, 'Services').click()
  await front(page).getByRole('checkbox', { name: '基础护理' }).click()
  await pressBack(page)
  await field(page, 'Estimated duration').fill('1')
  await save(page)
  // A successful save closes the booking window, so its absence is the sign that the booking was
  // taken.
  await expect.poll(() => windows(page)).not.toContain('worker_role1_reserve_outsider_reserve')
})

test('a shop abroad adds its first product at the till and sells it', async ({ page }) => {
  test.slow()
  await registerGermanShop(page)

  await openEntry(page, 'Walk-in sale')
  await enterCustomer(page, 'Otto', '15112345678')
  // The tab is chosen before Add, which here leads to the list of products and not to that of
  // services. It has to be chosen again after the return.
  await front(page).getByRole('tab', { name: 'Products' }).click()
  await tap(page, 'Add')
  await expectInFront(page, 'data_setting_goods_goods_list')
  await add(page, { 'Product name': 'Apple juice', 'Sale price': '2.8' })
  await pressBack(page)
  await enterCustomer(page, 'Otto', '15112345678')
  await front(page).getByRole('tab', { name: 'Products' }).click()
  await front(page).getByRole('checkbox', { name: 'Apple juice' }).click()
  // The field holds the bare number 2.8, while the figures checked next show it as €2.80.
  await payInCash(page, '2.8')
  await findSale(page, 'Otto', '€2.80')
  expect(await audit(page)).toEqual([])

  const stockCount = await open(page, 'stock_check_detail')
  await expect(stockCount.getByLabel('Warehouse', { exact: true })).toHaveValue('Hofladen')
})

test('without any data, no heading and no total stands above nothing', async ({ page }) => {
  await openRegistration(page)
  await chooseCountry(page, 'France')
  await fillStore(page, { industry: 'Apparel', type: 'Clothing store', name: 'Maille', owner: 'Léa Petit' })
  await registration(page).getByRole('button', { name: 'Email' }).click()
  await register(page, 'lea@maille.example')

  // Each entry names a window, the text it shows when empty, and the heading or total that must
  // not stand above that text.
  for (const [list, empty, above] of [
    ['worker_role1_opportunity_report_index', 'No data', 'Staff member'],
    ['stock_check_list', 'No stock counts in this period', 'Documents'],
    [
      'stock_inventory_warning_list',
      'No products are running low',
      'Products in this store with low or negative stock',
    ],
    ['deposit_list_index', 'No members with stored items', '0 members'],
  ] as const) {
    const screen = await open(page, list)
    // This has to come first. A page that is still loading has no heading either, so the check for
    // its absence would pass too early.
    await expect(screen.getByText(empty)).toBeVisible()
    await expect(screen.getByText(above)).toHaveCount(0)
  }
})
