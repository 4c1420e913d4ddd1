import { accounts } from '@/demo-backend/accounts'
import { ticketsOf } from '../catering/tables'
import {
  answer,
  ask,
  control,
  currentSession,
  expect,
  HOME,
  homePage,
  inPage,
  logInAs,
  now,
  open,
  openTab,
  post,
  pressBack,
  tabPage,
  test,
  type Page,
} from '../support'

const { beauty, restaurant } = accounts

const cards = (page: Page) => tabPage(page).locator('main section', { has: page.locator('header') })

const requestsOf = (page: Page, name: string) => {
  const seen: URL[] = []
  page.on('request', (request) => request.url().includes(name) && seen.push(new URL(request.url())))
  return seen
}

/** Customers at other tills pay; whoever looks at the orders is not told. */
async function receivePayments(page: Page) {
  const session = await inPage(page, 'homeTabs2_index', (shell) => JSON.parse(shell.prefs.get('session')!))
  const headers = { Authorization: session.token }
  const params = { StoreID: session.storeID, PayTag: 20, DistributionType: -1 }
  const reply = await page.request.get('/fastApi/apiGet/query/APP_TradGoodsStd', { headers, params })
  const rows: Array<{ PaperNO: string }> = (await reply.json()).data.StdQuery
  const papers = [...new Set(rows.map(({ PaperNO }) => PaperNO))]
  for (const PaperNO of papers) {
    const options = { headers, params: { PaperNO, AuthCode: '134567890123456789' } }
    await page.request.post('/suixingpay/reverseScan', options)
    await page.request.post('/suixingpay/queryTag', options)
  }
  return papers
}

test('orders that are paid while the list is open appear once, also when they shift its pages', async ({ page }) => {
  await logInAs(page, restaurant.owner)
  await openTab(page, 'Orders')
  const orders = () => cards(page).allTextContents()
  await expect(cards(page)).toHaveCount(10)
  const before = await orders()

  const paid = await receivePayments(page)
  expect(paid.length).toBeGreaterThan(0)
  await cards(page).last().scrollIntoViewIfNeeded()
  await expect.poll(async () => (await orders()).length).toBeGreaterThan(10)
  const scrolled = await orders()
  expect(new Set(scrolled).size).toBe(scrolled.length)

  await cards(page).first().scrollIntoViewIfNeeded()
  await page.keyboard.press('F5')
  await expect(cards(page)).toHaveCount(10)
  expect(await orders()).not.toEqual(before)
})

test('a customer who was here yesterday came a day ago, at any hour', async ({ page }) => {
  await page.route('**/App_OrderStd_v3*', async (route) => {
    const reply = await route.fetch()
    const answer = await reply.json()
    const yesterday = new Date(+(await now(page)) - 24 * 3_600_000).toLocaleDateString('sv', {
      timeZone: 'Asia/Shanghai',
    })
    answer.data.StdQuery[0].PrevChargeDay = yesterday
    await route.fulfill({ response: reply, json: answer })
  })
  await logInAs(page, beauty.owner)
  await openTab(page, 'Orders')
  await expect(cards(page).first()).toContainText('a day ago')
})

test('a change to an order far down the list leaves the user his place', async ({ page }) => {
  await logInAs(page, beauty.owner)
  await openTab(page, 'Orders')
  await cards(page).last().scrollIntoViewIfNeeded()
  await expect(cards(page)).toHaveCount(20)
  await cards(page).nth(12).scrollIntoViewIfNeeded()
  const place = () =>
    tabPage(page)
      .locator('html')
      .evaluate(() => scrollY)
  const before = await place()
  const reloaded = page.waitForResponse(/App_OrderStd_v3/)
  await inPage(page, 'homeTabs2_index', (shell) => shell.events.send('event_reload_OrderList'))
  await reloaded
  await expect(cards(page)).toHaveCount(20)
  expect(await place()).toBe(before)
})

test('sales at a till load the orders behind it again once, when the user comes back', async ({ page }) => {
  await logInAs(page, beauty.owner)
  await openTab(page, 'Orders')
  await expect(cards(page)).toHaveCount(10)
  await open(page, 'order_outsider_add_index')
  const requests = requestsOf(page, 'App_OrderStd_v3')
  for (let sales = 0; sales < 3; sales++) {
    await inPage(page, HOME, (shell) => shell.events.send('event_reload_OrderList'))
  }
  await pressBack(page)
  await expect.poll(() => requests.length).toBeGreaterThan(0)
  await openTab(page, 'Orders')
  await expect(cards(page)).toHaveCount(10)
  expect(requests).toHaveLength(1)
})

test('a restaurant hands over an order that was to be fetched', async ({ page }) => {
  await logInAs(page, restaurant.owner)
  await openTab(page, 'Orders')
  const tab = tabPage(page)
  await tab.getByRole('button', { name: 'All orders' }).click()
  await tab.getByRole('menuitem', { name: 'Pickup' }).click()
  const waiting = tab.getByRole('button', { name: 'Confirm pickup' })
  await expect(waiting).not.toHaveCount(0)
  const count = await waiting.count()
  await waiting.first().click()
  await page.getByRole('button', { name: 'Confirm', exact: true }).click()
  await expect(waiting).toHaveCount(count - 1)
  await expect(tab.getByText('Picked up').first()).toBeVisible()
})

test('a counter order that is paid later is cooked then, and its receipt names the number to call', async ({
  page,
}) => {
  await logInAs(page, restaurant.owner)
  const { storeID: StoreID } = await currentSession(page)
  const [{ GoodsID, GoodsDesc, Price }] = await ask(page, 'APP_V2MGoods', { Tag: 0 })
  const lines = { GoodsID: [GoodsID], GoodsQty: [1], GoodsTotal: [Price], GoodsOrigPrice: [Price] }
  const order = { StoreID, ...lines, Amount: Price, QRCode: Price, Memo: '打包' }
  const { OrderPaperNO } = await post(page, 'APP_TradeGoodsOrderAdd_v2', order)
  const unpaid = await ask(page, 'APP_TradGoodsStd', { StoreID, PayTag: 20, DistributionType: -1 })
  const number = `#${unpaid.find(({ PaperNO }) => PaperNO === OrderPaperNO).SeqOrderNO}`
  await openTab(page, 'Orders')
  await tabPage(page).getByRole('button', { name: 'Paid' }).click()
  await tabPage(page).getByRole('menuitem', { name: 'Unpaid' }).click()
  expect(await ticketsOf(page, /打包|Payment received/)).toEqual([])

  await cards(page).filter({ hasText: number }).getByRole('button', { name: 'Collect payment' }).click()
  await expect(page.getByRole('button', { name: 'Type the code' })).toBeVisible()
  await control(page, (controls) => controls.scan('134567890123456789'))
  await expect(page.getByRole('alertdialog')).toContainText('Payment received')
  await answer(page)
  await expect
    .poll(() => ticketsOf(page, /打包|Payment received/))
    .toEqual([
      expect.stringMatching(new RegExp(`^后厨.*${number} .*${GoodsDesc}`)),
      expect.stringMatching(new RegExp(`Payment received.*${number} .*${GoodsDesc}`)),
    ])
})

test('who may not refund is told so, and prints all the same', async ({ page }) => {
  await page.route('**/App_EmpPower*', async (route) => {
    const reply = await (await route.fetch()).json()
    await route.fulfill({ json: { ...reply, data: { ...reply.data, ReturnOrder: 0 } } })
  })
  await logInAs(page, restaurant.employee)
  await openTab(page, 'Orders')
  const card = cards(page).first()
  await card.getByRole('button', { name: 'More details' }).click()
  await card.getByRole('button', { name: 'Refund' }).click()
  await expect(page.getByRole('alertdialog')).toContainText(/refund/i)
  await page.getByRole('alertdialog').getByRole('button').click()
  await card.getByRole('button', { name: 'Print' }).click()
  await page.getByRole('button', { name: 'Confirm', exact: true }).click()
  await expect(page.getByText('Print submitted')).toBeVisible()
})

test('a section of the figures is loaded once, and keeps its period', async ({ page }) => {
  const asked = requestsOf(page, 'APP_V2Data')
  await logInAs(page, beauty.owner)
  await openTab(page, 'Analytics')
  const tab = tabPage(page)
  const show = (section: string) => homePage(page).getByRole('button', { name: section }).click()
  await expect(tab.getByText('Business overview')).toBeVisible()
  await show('Customers')
  await expect(tab.getByText('Customer overview')).toBeVisible()
  await show('Employees')
  await expect(tab.getByText('Sales stats')).toBeVisible()
  await show('Customers')
  await expect(tab.getByText('Customer overview')).toBeVisible()
  expect(asked.map(({ pathname }) => pathname.split('/').at(-1))).toEqual([
    'APP_V2DataStore',
    'APP_V2DataCustomer',
    'APP_V2DataEmployee',
  ])
})

test('after midnight the figures of the new day stand under its date', async ({ page }) => {
  const asked = requestsOf(page, 'APP_V2DataStore')
  await logInAs(page, beauty.owner)
  await openTab(page, 'Analytics')
  const bar = tabPage(page).getByRole('button', { name: 'Today' })
  await expect.poll(() => asked.length).toBe(1)
  await expect(bar).toContainText(asked[0]!.searchParams.get('BegDate')!)

  await page.clock.setFixedTime((await now(page)).getTime() + 24 * 3600_000)
  await bar.press('F5')
  await expect.poll(() => asked.length).toBe(2)
  const [firstDay, nextDay] = asked.map(({ searchParams }) => searchParams.get('BegDate')!)
  expect(nextDay).not.toBe(firstDay)
  await expect(bar).toContainText(nextDay!)
})

test('a line of an unknown kind without a card has no label', async ({ page }) => {
  await page.route('**/App_OrderStd_v3*', async (route) => {
    const reply = await (await route.fetch()).json()
    const GoodsJSON = JSON.stringify([{ PaperID: '1', RelContentName: 'Odd line', nType: 99 }])
    reply.data.StdQuery = [{ ...reply.data.StdQuery[0], GoodsJSON }]
    await route.fulfill({ json: reply })
  })
  await logInAs(page, beauty.owner)
  await openTab(page, 'Orders')
  await expect(tabPage(page).getByText('Odd line')).toHaveText('Odd line')
})

test('the back key closes an open filter', async ({ page }) => {
  await logInAs(page, restaurant.owner)
  await openTab(page, 'Orders')
  await tabPage(page).getByRole('button', { name: 'All orders' }).click()
  const option = tabPage(page).getByText('Express', { exact: true }).first()
  await expect(option).toBeVisible()
  await pressBack(page)
  await expect(option).toBeHidden()
  await expect(page.getByText('Press back again')).toBeHidden()
})
