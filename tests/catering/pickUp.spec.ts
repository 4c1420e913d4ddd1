/*
 * Checks the board on which the counter calls order numbers and hands orders over. Each test first
 * brings the store to a known number of waiting orders through direct posts, then works on the
 * board and compares its cards with them. Two tests also hand over an order behind the board's
 * back, to see how it copes with cards or pages that are out of date.
 */
import { accounts } from '@/demo-backend/accounts'
import { answer, ask, askRecord, currentSession, expect, front, logInAs, open, post, test, toast } from '../support'
import { tabPage, type Page } from '../support'

const BOARD = 'order_catering_calling_pickUp'

/** Sells at the counter until this many orders wait, and returns them. */
async function withWaiting(page: Page, count: number): Promise<Array<{ PaperNO: string; SeqOrderNO: number }>> {
  await logInAs(page, accounts.bistro.owner)
  const { storeID: StoreID } = await currentSession(page)
  // A function, because the list is asked for twice: before the sales to empty it and after them
  // for the result.
  const waiting = async () => (await askRecord(page, 'APP_PickUpDos', { StoreID })).$1
  // Hands over whatever waits already, so that the result holds just the new sales.
  for (const { PaperNO } of await waiting()) await post(page, 'APP_OrderCallTake', { PaperNO })
  const [{ GoodsID, Price }] = await ask(page, 'APP_V2MGoods', { Tag: 0 })
  // Parallel lists with one entry, so a sale is one piece at its full price.
  const lines = { GoodsID: [GoodsID], GoodsQty: [1], GoodsTotal: [Price], GoodsOrigPrice: [Price] }
  for (let sold = 0; sold < count; sold++) {
    await post(page, 'APP_TradeGoodsOrderAdd_v2', { StoreID, Amount: Price, XianJin: Price, ...lines })
  }
  return waiting()
}

const numbers = (page: Page) => front(page).getByRole('heading')
const firstCard = (page: Page) => front(page).locator('section').first()
const tapFirst = (page: Page, name: string) => firstCard(page).getByRole('button', { name }).click()

test('a number is called twice and then picked up', async ({ page }) => {
  const [order] = await withWaiting(page, 1)
  await tabPage(page).getByText('Pickup calls').click()
  const board = front(page)
  await expect(board.getByText('No more')).toBeVisible()
  // The card has to show the first call before the second is made, so the count is seen going from
  // 1 to 2.
  for (const count of [1, 2]) {
    await tapFirst(page, 'Call number')
    await expect(firstCard(page)).toContainText(`Called ${count} times`)
  }

  await tapFirst(page, 'Picked up')
  await expect(page.getByText(`Has order [${order!.SeqOrderNO}] been picked up?`)).toBeVisible()
  // Cancelling must leave the order on the board, or the next tap would find no card.
  await answer(page, 'Cancel')
  await tapFirst(page, 'Picked up')
  await answer(page)
  await expect(board.getByText('No orders waiting for pickup')).toBeVisible()
  await expect(board.getByText('No more')).toHaveCount(0)
})

test('an order that another phone has handed over is not called', async ({ page }) => {
  const [order] = await withWaiting(page, 1)
  await open(page, BOARD)
  // The card must be on the board before the order is handed over elsewhere; otherwise the board
  // could load without it and there would be nothing to tap.
  await expect(numbers(page)).toHaveCount(1)
  await post(page, 'APP_OrderCallTake', { PaperNO: order!.PaperNO })
  await tapFirst(page, 'Call number')
  await expect(toast(page, /no longer waiting/)).toBeVisible()
  await expect(firstCard(page)).not.toContainText('Called')
})

test('a page that arrives after a reload adds nothing to the board', async ({ page }) => {
  // Eleven orders are one more than the first ten, so the last one comes with a second request,
  // start=10.
  const orders = await withWaiting(page, 11)
  let release = () => {}
  // The promise runs its callback at once, so release is the real resolver before anything can
  // call it.
  const released = new Promise<void>((resolve) => (release = resolve))
  let isHeld = false
  await page.route(
    /APP_PickUpDos.*start=10/,
    async (route) => {
      // The answer is fetched before the wait, so it keeps the state from before the handover. The
      // route applies once, which lets a later request for the same page through.
      const response = await route.fetch()
      isHeld = true
      await released
      await route.fulfill({ response })
    },
    { times: 1 },
  )
  const board = await open(page, BOARD)
  await numbers(page).nth(9).scrollIntoViewIfNeeded()
  // Going on earlier could hand over the order before the old answer was taken, and the test would
  // prove nothing.
  await expect.poll(() => isHeld).toBe(true)

  // The held page has only the last order, which is handed over meanwhile.
  await post(page, 'APP_OrderCallTake', { PaperNO: orders[10]!.PaperNO })
  await tapFirst(page, 'Call number')
  await expect(firstCard(page)).toContainText('Called 1 times')
  // The wait starts before the release, since an event that had already passed would not be seen.
  const arrival = page.waitForEvent('requestfinished', (request) => request.url().includes('start=10'))
  release()
  await arrival
  await numbers(page).nth(9).scrollIntoViewIfNeeded()
  await expect(board.getByText('No more')).toBeAttached()
  // Ten numbers in their old order: the eleventh, which is on the late page, must not appear.
  await expect(numbers(page)).toHaveText(orders.slice(0, 10).map(({ SeqOrderNO }) => String(SeqOrderNO)))
})
