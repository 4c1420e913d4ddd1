import { accounts } from '../demo-backend/accounts'
import { ask } from './askBackend'
import { shown } from './inPage'
import { logInAs, openTab, tabPage } from './logIn'
import { expect, test, type Page } from './test'
import { answer, audit, cardOwner, control, front, open, pickMember, tap, windows } from './till'

const beauty = accounts[0]!
const abroad = accounts[4]!

let last = 0
const t = (what: string) => { console.log(what, Date.now() - last); last = Date.now() }

const isHome = (page: Page) => expect.poll(() => windows(page)).toEqual(['root'])

const revenue = (page: Page) => tabPage(page).getByRole('button', { name: /^Store revenue/ }).locator('.price')
async function readRevenue(page: Page) {
  await expect(revenue(page)).toHaveText(/[1-9]/)
  return Number((await revenue(page).textContent())!.replace(/[^\d.]/g, ''))
}

/** Starts the app anew and looks at its first screen. */
async function expectRevenue(page: Page, amount: number) {
  await page.reload()
  const text = amount.toLocaleString('en-US', { minimumFractionDigits: 2, maximumFractionDigits: 2 })
  await expect(revenue(page)).toContainText(text)
}

/** Picks a service and goods, and answers what is due. */
async function fillCart(page: Page) {
  const sale = front(page)
  await sale.getByRole('button', { name: '+' }).nth(1).click()
  await sale.getByRole('tab', { name: 'Products' }).click()
  await sale.getByRole('checkbox').first().click()
  await tap(page, 'Next')
  await tap(page, 'Next')
  return Number(await sale.getByLabel('Cash').inputValue())
}

/** Repays 20 of what a customer owes. */
async function repay(page: Page) {
  const { storeID: StoreID } = await page.evaluate(() => JSON.parse(localStorage.getItem('session')!))
  const visits = await ask(page, 'App_OrderStd_v3', { StoreID })
  const { PaperNO, Idx } = visits.flatMap(({ GoodsJSON }) => JSON.parse(GoodsJSON)).find(({ Arrears }) => Arrears >= 20)
  await open(page, 'order_arrears_pay_index', { PaperNO, Idx })
  const pay = front(page)
  await pay.getByLabel('Payment amount').fill('20')
  await tap(page, 'Next')
  const byPhone = pay.getByLabel('QR payment')
  await pay.getByLabel('Cash').fill('20')
  if (await byPhone.count()) await byPhone.fill('0')
  await tap(page, 'Submit')
  await expect(page.getByText('Outstanding balance payment created')).toBeVisible()
  await answer(page)
  await isHome(page)
}

test('a day in a beauty shop adds up', async ({ page }) => {
  test.setTimeout(120000)
  last = Date.now()
  await logInAs(page, beauty.owner)
  t('log in')
  const { member, card } = await cardOwner(page, 20)
  const before = await readRevenue(page)
  t('figure')

  // The card pays all that is on it.
  await open(page, 'order_quickOrder_index')
  const sale = front(page)
  await sale.getByText('Customer name').click()
  await pickMember(page, member)
  await sale.getByRole('switch').click()
  await sale.getByLabel('Payment amount').fill(String(card.Amount + 50))
  await tap(page, 'Submit')
  await answer(page)
  await isHome(page)
  expect(await ask(page, 'PC_TradeMemberDebitCard', { MemberID: member.MemberID })).toMatchObject([{ Amount: 0 }])
  t('card')

  await page.request.post('/demo/acquirer', { data: { answer: 'waiting' } })
  await open(page, 'order_outsider_add_index')
  await sale.getByPlaceholder('Name').fill('Li Lei')
  await sale.getByPlaceholder('Mobile number').fill('13911112222')
  await tap(page, 'Next')
  const due = await fillCart(page)
  await sale.getByLabel('Cash').fill('100')
  await sale.getByLabel('QR payment').fill(String(due - 100))
  await tap(page, 'Submit')
  await answer(page)
  await expect(page.getByRole('button', { name: 'Type the code' })).toBeVisible()
  await control(page, (controls) => controls.scan('134567890123456789'))
  t('walkin')
  await expect(sale.getByText('Payment check 1')).toBeVisible()
  await page.request.post('/demo/acquirer', { data: { answer: 'paid' } })
  await expect(page.getByText('Payment received')).toBeVisible({ timeout: 15_000 })
  await answer(page)
  await isHome(page)
  t('QR')

  await openTab(page, 'Orders')
  await tabPage(page).getByRole('button', { name: 'Walk-in' }).first().click()
  await tap(page, 'Void order')
  await answer(page)
  await expect(page.getByText('Approve the refund')).toBeVisible()
  await answer(page)
  await isHome(page)
  t('void')
  await openTab(page, 'Home')
  await tabPage(page).getByRole('button', { name: 'Refund review' }).click()
  const request = front(page).getByRole('article').filter({ hasText: 'Li Lei' })
  for (const name of ['Refund QR payment', 'Approve']) {
    await request.getByRole('button', { name }).click()
    await answer(page)
    await expect(request.getByRole('button', { name })).toHaveCount(0)
  }
  await control(page, (controls) => controls.back())
  t('approve')
  await repay(page)
  t('repay')
  await expectRevenue(page, before + 50 + 20)
  t('figure')
  expect(await audit(page)).toEqual([])
  t('audit')
})

test('a day in a shop abroad adds up', async ({ page }) => {
  test.setTimeout(120000)
  last = Date.now()
  await logInAs(page, abroad.owner)
  t('log in')
  const before = await readRevenue(page)
  const [member] = await ask(page, 'App_V2AllMember', { start: 0, length: 1 })
  t('figure')

  await open(page, 'order_outsider_add_index', member)
  const ofMember = await fillCart(page)
  await tap(page, 'Submit')
  await answer(page)
  await expect(page.getByText('Single purchase created')).toBeVisible()
  await answer(page)
  await isHome(page)
  t('member')

  const sale = front(page)
  await open(page, 'order_outsider_add_index')
  const ofWalkIn = await fillCart(page)
  await sale.getByText('Add tip').click()
  await tap(page, '$2.00')
  await sale.getByLabel('Cash').fill(String(ofWalkIn + 2))
  await tap(page, 'Submit')
  await answer(page)
  await expect(page.getByText('Walk-in order created')).toBeVisible()
  await answer(page)
  await isHome(page)
  t('walkin')

  await openTab(page, 'Orders')
  const order = tabPage(page).locator('main section', { has: page.locator('header') }).first()
  await order.getByRole('button', { name: 'More details' }).click()
  await order.getByRole('button', { name: 'Refund' }).click()
  const refund = shown(page, 'Refund')
  await refund.getByLabel('Current refund amount').fill('5')
  await refund.getByRole('button', { name: 'Confirm refund' }).click()
  await answer(page)
  await answer(page, 'Yes')
  t('refund')
  await page.screenshot({path:'/tmp/5255/x1.png'})
  await front(page).getByRole('article').first().getByRole('button', { name: 'Approve' }).click()
  await answer(page)
  await page.waitForTimeout(1000)
  await page.screenshot({path:'/tmp/5255/x2.png'})
  t('approve')
  await control(page, (controls) => controls.back())
  await page.screenshot({path:'/tmp/5255/x3.png'})
  await isHome(page)
  await repay(page)
  t('repay')
  await expectRevenue(page, before + ofMember + ofWalkIn - 5 + 20)
  t('figure')
  expect(await audit(page)).toEqual([])
  t('audit')
})
