import { accounts } from '@/demo-backend/accounts'
import {
  answer,
  ask,
  askRecord,
  audit,
  control,
  currentSession,
  expect,
  front,
  logInAs,
  loseAnswer,
  loseRequest,
  open,
  post,
  pressBack,
  shown,
  tabPage,
  tap,
  test,
  toast,
  windows,
  type Page,
} from '../support'

/** The value of a figure in the summary of a list. */
const figure = (page: Page, label: string) => front(page).locator('.figure', { hasText: label }).locator('strong')

async function goBack(page: Page) {
  const { length } = await windows(page)
  await pressBack(page)
  await expect.poll(() => windows(page)).toHaveLength(length - 1)
}

test('an unpaid order is collected from its list, once, although the answer to the charge is lost', async ({
  page,
}) => {
  await logInAs(page, accounts.beauty.owner)
  const { storeID: StoreID } = await currentSession(page)
  const { PayOrderCount } = await askRecord(page, 'App_V2WorkRole1', { StoreID })
  await tabPage(page).getByRole('button', { name: 'Pending orders' }).click()
  await expect(figure(page, 'Pending orders')).toHaveText(String(PayOrderCount))
  await expect(front(page).getByText('(Collect payment)').first()).toBeVisible()

  await front(page).getByRole('button').first().click()
  await front(page).getByRole('button', { name: 'Collect payment' }).first().click()
  await loseAnswer(page, 'reverseScan')
  await expect(page.getByRole('button', { name: 'Type the code' })).toBeVisible()
  await control(page, (controls) => controls.scan('134567890123456789'))
  await expect(page.getByRole('alertdialog')).toContainText('Payment received', { timeout: 15_000 })
  await answer(page)
  await expect(front(page).getByText('WeChat').first()).toBeVisible()
  await goBack(page)
  await expect(figure(page, 'Pending orders')).toHaveText(String(PayOrderCount - 1))
  expect(await audit(page)).toEqual([])
})

test('arrears are repaid through the order, and the list and the badge fall', async ({ page }) => {
  await logInAs(page, accounts.salon.owner)
  const { length: count, 0: line } = await ask(page, 'App_V2ArrearOrder')
  await loseRequest(page, 'App_V2ArrearOrder')
  await tabPage(page)
    .getByRole('button', { name: `${count} Arrears orders` })
    .click()
  await expect(figure(page, 'Remaining arrears total')).toHaveText('–')
  await tap(page, 'Try again')
  await expect(figure(page, 'Arrears orders')).toHaveText(String(count))

  await front(page).getByRole('button', { name: 'View original order' }).first().click()
  await front(page).getByRole('article', { name: line.PaperNO }).getByRole('button', { name: 'Pay balance' }).click()
  await tap(page, 'Next')
  await tap(page, 'Submit')
  await answer(page)
  await expect(front(page).getByRole('article', { name: line.PaperNO })).toBeVisible()
  await goBack(page)
  await expect(figure(page, 'Arrears orders')).toHaveText(String(count - 1))
  await goBack(page)
  await expect(tabPage(page).getByRole('button', { name: `${count - 1} Arrears orders` })).toBeVisible()
})

test('an employee agrees to a changed commission', async ({ page }) => {
  await logInAs(page, accounts.salon.owner)
  const { storeID: StoreID, userID } = await currentSession(page)
  const [visit] = await ask(page, 'App_OrderStd_v3', { StoreID, length: 1 })
  const [{ PaperNO: RelPaperNO, Idx: OrderIdx }] = JSON.parse(visit.GoodsJSON)
  const credit = { EmployeeID: [userID], SaleCommission: [12.5], SaleCommissionType: [1] }
  await post(page, 'App_V2OrderCommissionModify2', { RelPaperNO, OrderIdx, ...credit })

  const list = await open(page, 'mine_commission_check_list')
  const card = list.locator('.card').first()
  await expect(card).toContainText(/Sales cash commission\s*12.5.*agreed: 0/)
  await card.click()
  await loseAnswer(page, 'apiPost/App_V2CommissionCheck')
  await tap(page, 'Agree to change')
  await answer(page)
  await expect(toast(page, 'Network error')).toBeVisible()
  await tap(page, 'Agree to change')
  await answer(page)
  await expect(page.getByRole('alertdialog')).toContainText('Operation succeeded')
  await answer(page)
  await expect(card).toContainText('agreed: 1')
  await card.click()
  await expect(front(page).getByText('Agreed', { exact: true })).toBeVisible()
  await expect(front(page).getByRole('button')).toHaveCount(0)
})

test('verified coupons unfold with one request, and the ranking follows its period', async ({ page }) => {
  const asked: URL[] = []
  page.on('request', (request) => asked.push(new URL(request.url())))
  const requestsOf = (name: string) => asked.filter(({ pathname }) => pathname.endsWith(`/${name}`))
  await logInAs(page, accounts.salon.owner)

  const verified = await open(page, 'mine_order_verification_index')
  await expect(verified.getByText('Purchase time').first()).toBeVisible()
  expect(requestsOf('App_V2CouponStd')).toEqual([])
  await verified.getByRole('tab', { name: 'Coupons' }).click()
  const coupon = verified.getByRole('button', { name: 'Available for some products' }).first()
  await loseRequest(page, 'App_V2CouponGoodsStd')
  await coupon.click()
  await expect(toast(page, 'Network error')).toBeVisible()
  await coupon.click()
  await expect(verified.getByRole('term')).toHaveText(['Product'])
  await coupon.click()
  await verified.getByRole('tab', { name: 'Products / Services' }).click()
  await verified.getByRole('tab', { name: 'Coupons' }).click()
  await coupon.click()
  await expect(verified.getByRole('term')).toHaveText(['Product'])
  expect([requestsOf('App_V2CouponGoodsStd').length, requestsOf('App_V2CouponStd').length]).toEqual([2, 1])
  await goBack(page)

  await open(page, 'mine_top_index')
  await expect(shown(page, 'mine_top_index').getByText('Total customers').first()).toBeVisible()
  await answer(page, 'This month')
  const picker = page.frameLocator('iframe[title^=CalendarClass]')
  await picker.getByText('Last month').click()
  await picker.getByRole('button', { name: 'Confirm' }).click()
  await expect(page.getByRole('button', { name: 'Last month' })).toBeVisible()
  await expect.poll(() => requestsOf('App_V2Top')).toHaveLength(2)
  const [thisMonth, lastMonth] = requestsOf('App_V2Top').map(({ searchParams }) => searchParams)
  expect(lastMonth!.get('endDate')! < thisMonth!.get('beginDate')!).toBe(true)
})
