/*
 * Playwright tests of one parked order that is worked on from two phones, or on two days. The
 * second phone is a browser page of its own for a colleague, and the tests interleave the steps of
 * both so that one of them holds an outdated version. The backend must then refuse the outdated
 * parking, payment or resumption, and the page must show the newer state. The helpers act on
 * whichever window is in front, so the order of opening and closing matters.
 */
import { accounts } from '@/demo-backend/accounts'
import { addDays } from '@/demo-backend/storeTime'
import {
  answer,
  ask,
  audit,
  colleague,
  currentSession,
  expect,
  FIRST_DAY,
  front,
  logInAs,
  loseRequest,
  open,
  restart,
  setClock,
  tap,
  test,
  windows,
  type Page,
} from '../support'

const { owner, employee } = accounts.beauty

/**
 * The place counts from 0. A click toggles the box, so the same call adds a product or takes it
 * out again.
 */
const tickProduct = async (page: Page, place: number) => {
  await front(page).getByRole('tab', { name: 'Products' }).click()
  await front(page).getByRole('checkbox').nth(place).click()
}

/**
 * The last parameter says how the parking should end: by default the window closes, while a test
 * that expects a refusal passes its own check. Passing undefined as the number keeps the 7.
 */
async function park(page: Page, number = '7', expectEnd = () => expectParked(page)) {
  await tap(page, 'Park order')
  await front(page).getByLabel('Service number', { exact: true }).fill(number)
  await tap(page, 'Save')
  await answer(page)
  await expectEnd()
}

const expectParked = (page: Page) => expect.poll(() => windows(page)).not.toContain('order_outsider_add_index')

async function parkNew(page: Page) {
  const [{ MemberID }] = await ask(page, 'App_V2AllMember', { start: 0, length: 1 })
  await open(page, 'order_outsider_add_index', { MemberID })
  await front(page).getByRole('button', { name: '+' }).first().click()
  await park(page)
}

const CHANGED = /changed elsewhere/
const SOLD = /Single purchase created/
const NEXT_DAY = addDays(FIRST_DAY, 1)

async function pay(page: Page) {
  await tap(page, 'Submit')
  await answer(page)
}

test('two phones with one parked order: what each adds is paid, and a paid order can’t be resumed', async ({
  page,
}) => {
  await logInAs(page, owner)
  await parkNew(page)
  await open(page, 'order_makeOrder_index')
  const phone = await colleague(page, employee)
  await open(phone, 'order_makeOrder_index')
  await tap(phone, 'Resume')
  await tickProduct(phone, 0)
  await park(phone)

  // The list at the counter is older than that.
  const lines = front(page).getByText(/^(Service|Product) name$/)
  await loseRequest(page, 'APP_MakeOrderStd')
  await tap(page, 'Resume')
  await expect(page.getByText('Network error')).toBeVisible()
  // A double tap must open the order once. The list of windows below would otherwise hold the sale
  // twice.
  await front(page).getByRole('button', { name: 'Resume' }).dblclick()
  await expect.poll(() => windows(page)).toEqual(['root', 'order_makeOrder_index', 'order_outsider_add_index'])
  await tap(page, 'Next')
  // The list was loaded when the order had one line. Two lines here show that resuming fetched
  // what the colleague had added.
  await expect(lines).toHaveCount(2)
  await tap(page, 'Next')

  // Now both have it open, and the colleague parks it first.
  await tap(phone, 'Resume')
  await front(phone).getByRole('button', { name: '+' }).first().click()
  await tickProduct(phone, 1)
  await park(phone)
  // This page still holds 2 lines while the colleague has parked 2 more. The payment must be
  // refused, and after the dialog all 4 are shown, so the user sees them before paying again.
  await pay(page)
  await expect(page.getByText(CHANGED)).toBeVisible()
  await answer(page)
  await expect(lines).toHaveCount(4)
  await tap(page, 'Next')
  await pay(page)
  await expect(page.getByText(SOLD)).toBeVisible()
  await answer(page)
  const [visit] = await ask(page, 'App_OrderStd_v3', {
    StoreID: (await currentSession(page)).storeID,
    start: 0,
    length: 1,
  })
  expect(JSON.parse(visit.GoodsJSON)).toHaveLength(4)

  // The phone's list is from before the payment and still offers the order. Resuming it has to
  // fail, and the list has to empty itself.
  await tap(phone, 'Resume')
  await expect(phone.getByText(CHANGED)).toBeVisible()
  await answer(phone)
  await expect(front(phone).getByText('No parked orders')).toBeVisible()
  expect(await audit(page)).toEqual([])
  await phone.context().close()
})

test('two phones park one order at the same time: the second is shown what the first has added', async ({ page }) => {
  await logInAs(page, owner)
  await parkNew(page)
  const phone = await colleague(page, employee)
  // The index doubles as the product to tick, so the counter adds product 0 and the phone product
  // 1. Both open the same version before either parks it.
  for (const [index, one] of [page, phone].entries()) {
    await open(one, 'order_makeOrder_index')
    await tap(one, 'Resume')
    await tickProduct(one, index)
  }
  await park(page)
  await park(phone, undefined, async () => expect(phone.getByText(CHANGED)).toBeVisible())
  await answer(phone)
  await park(phone)
  // One service from the start and one product from each phone make 3.
  await expect(front(phone).getByRole('article').getByRole('listitem')).toHaveCount(3)

  // Each takes out what the other has left, so there is nothing to pay.
  for (const one of [page, phone]) await tap(one, 'Resume')
  // The phone takes out product 1 and the counter the service and product 0. Put together nothing
  // is left, so the counter is sent back to choosing.
  await tickProduct(phone, 1)
  await park(phone)
  await front(page).getByRole('button', { name: '−' }).click()
  await tickProduct(page, 0)
  await tap(page, 'Next')
  await tap(page, 'Next')
  await pay(page)
  await expect(page.getByText(CHANGED)).toBeVisible()
  await answer(page)
  await expect(front(page).getByRole('tab', { name: 'Products' })).toBeVisible()
  await phone.context().close()
})

test('an order that is parked in the evening and paid in the morning counts for the new day', async ({ page }) => {
  await logInAs(page, owner)
  await parkNew(page)
  await setClock(page.context(), `${NEXT_DAY}T09:30:00+08:00`)
  await restart(page)
  const cash = async () => {
    const { $1 } = { $1: await ask(page, 'APP_Receive', { BegDate: NEXT_DAY, EndDate: NEXT_DAY, start: 0, length: 9 }) }
    return $1.map(({ XianJinMoney }) => XianJinMoney)
  }
  // Nothing has been received on the new day yet, so the 198.00 at the end can come only from this
  // order.
  expect(await cash()).toEqual([])
  await open(page, 'order_makeOrder_index')
  await tap(page, 'Resume')
  await tap(page, 'Next')
  await tap(page, 'Next')
  await expect(front(page).getByRole('button', { name: 'Order time' })).toContainText(NEXT_DAY)
  await pay(page)
  await expect(page.getByText(SOLD)).toBeVisible()
  expect(await cash()).toEqual(['198.00'])
})
