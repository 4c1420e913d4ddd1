/*
 * Browser tests that begin at a summary figure and follow it through the lists behind it to the
 * order or member it came from. The first test makes its own sale and refund through backend posts
 * and compares the totals on the screens before and after the refund. The second takes whatever
 * top-ups last month holds in the demo data, so it reads amounts from the screen instead of
 * expecting fixed ones. The last one replaces the backend's answer to have exact control over the
 * rows.
 */
import { accounts } from '@/demo-backend/accounts'
import {
  ask,
  askRecord,
  currentSession,
  expect,
  front,
  logInAs,
  loseRequest,
  open,
  post,
  pressBack,
  restart,
  setClock,
  tabPage,
  tap,
  test,
  windows,
  WORKING_HOURS,
} from '../support'

test.use({ moment: WORKING_HOURS })

test('a sale and its refund are followed from the home down to the order', async ({ page }) => {
  await logInAs(page, accounts.shop.owner)
  const { storeID: StoreID } = await currentSession(page)
  const [{ GoodsID }] = (await askRecord(page, 'App_V2OutsiderSG', { StoreID })).$2
  // The arrays run in parallel, one entry per order line. Two pieces for 987.6 together make 493.8
  // each, which is the sum that the refund of one piece takes off below.
  const line = { GoodsID: [GoodsID], GoodsQty: [2], GoodsTotal: [987.6], GoodsOrigPrice: [987.6], GoodsOrderIdx: [1] }
  const { OrderPaperNO: PaperNO } = await post(page, 'APP_TradeGoodsOrderAdd_v2', { ...line, StoreID, XianJin: 987.6 })
  const orders = await ask(page, 'APP_ReportOutsiderVisitList', {
    StoreID,
    BegDate: '2000-01-01',
    EndDate: '2999-01-01',
    length: 20,
  })
  const { ChargeDay } = orders.find((order) => order.PaperNO === PaperNO)
  // The home opens on this month by the phone's clock, which must not be a month away from the store's business day.
  await setClock(page.context(), `${ChargeDay}T12:00:00Z`)
  await restart(page)

  const day = front(page).locator('article', { hasText: new RegExp(`^${ChargeDay}`) })
  // Matches the order by its amount before the refund (987.60) as well as after it (493.80), so
  // that one locator serves both visits to the list.
  const order = front(page).locator('article', { hasText: /\$(987\.60|493\.80)/ })
  // Has to start from the home. It reads the day's amount before tapping it, checks that the list
  // behind repeats it, and returns it as a number: "$1,234.50" becomes 1234.5.
  async function openDay() {
    await tabPage(page)
      .getByRole('button', { name: /^Walk-in \d/ })
      .click()
    const spent = day.getByRole('button', { name: /^Spent/ })
    const amount = await spent.locator('strong').innerText()
    await spent.click()
    await expect(front(page).getByText('Walk-in sales').locator('..')).toContainText(amount)
    return Number(amount.replace(/[^\d.]/g, ''))
  }

  const before = await openDay()
  await expect(order).toContainText(/Qty: 2.*Received: \$987\.60/)
  // Two steps back lead from the list over the report to the home, where the second openDay
  // begins.
  await pressBack(page)
  await pressBack(page)

  const returned = { OrderIdx: [1], ReturnQty: [1], ReturnAmount: [493.8], StockHandleType: [1] }
  const refund = await post(page, 'APP_OrderRefundSubmit', { PaperNO, XianJin: 493.8, ...returned })
  // The answer to the submission is passed on whole as the parameters of the check, so the two
  // posts cannot change places.
  await post(page, 'PC_V2OrderReturnCheck', refund)
  // Compared with the earlier total because the day may hold other sales too, and with a tolerance
  // because the subtraction is done in floating point.
  expect(await openDay()).toBeCloseTo(before - 493.8, 2)
  await expect(order).toContainText(/Qty: 1.*Received: \$493\.80/)
  await order.getByRole('button', { name: 'View order' }).click()
  await expect(front(page).getByText(PaperNO).first()).toBeVisible()
})

test('a day’s top-ups lead to their card, their member and their order', async ({ page }) => {
  await logInAs(page, accounts.salon.owner)
  await open(page, 'report_member_visit_index')
  await tap(page, 'Last month')
  const topUps = front(page).getByRole('button', { name: /^Top-ups/ })
  const amount = await topUps.first().locator('strong').innerText()
  await topUps.first().click()
  await expect(front(page).locator('.summary')).toContainText(`Prepaid card sales${amount}`)

  // Set up before the tap, since the tap is what sends the request.
  await loseRequest(page, 'APP_ReportMemberDebitcardBuyList')
  await front(page).locator('article').first().click()
  await expect(front(page).getByText('Could not load the prepaid card sales')).toBeVisible()
  await tap(page, 'Try again')
  const sale = front(page).locator('article').first()
  await sale.getByRole('button', { name: /Member details/ }).click()
  await expect
    .poll(async () => (await windows(page)).slice(-2))
    .toEqual(['report_member_debitcard_buy_list_index', 'member_detail_index'])
  await pressBack(page)
  await sale.getByRole('button', { name: 'View order' }).click()
  await expect.poll(async () => (await windows(page)).at(-1)).toBe('order_detail_index')
})

test('a ranking goes on past a page of rows without sales, and numbers only those it shows', async ({ page }) => {
  await logInAs(page, accounts.shop.owner)
  // Ten rows without sales come first, so the one row worth showing is the eleventh and arrives
  // only if the screen asks again after a page that gave it nothing to show.
  const unsold = Array.from({ length: 10 }, (_, GoodsID) => ({ GoodsID, Qtys: 0, SumPrice: 0 }))
  const sold = [{ GoodsID: 10, GoodsDesc: 'Tea', Qtys: 4, SumPrice: 100 }]
  await page.route('**/APP_ReportSalesRankGoods?*', (route) => {
    const $1 = route.request().url().includes('start=0') ? unsold : sold
    return route.fulfill({ json: { success: true, data: { TotalSalePrice: 300, RowsCount: 11, $1 } } })
  })
  await open(page, 'report_sales_rank_goods_index')
  // The list form also demands that there is exactly one article. It is ranked 1 although it is
  // the eleventh row; its average is 100 / 4 = 25.00 and its share 100 / 300 = 33.3%.
  await expect(front(page).locator('article')).toHaveText([
    /^1TeaUncategorized\$100.00Sold4Avg. price\$25.00Share33.3%$/,
  ])
})
