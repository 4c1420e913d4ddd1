/*
 * Playwright tests of money that goes back or is still owed: refunds and their review, repayment
 * of arrears, vouchers and the voiding of orders. Orders are mostly made directly at the backend,
 * and the windows are then opened on them, which keeps the amounts known. To play another phone, a
 * test posts to the backend while a window is already open; the window then acts on old figures
 * and must correct itself. Lost requests and lost answers check that a repeated attempt neither
 * books twice nor claims a success that was somebody else's.
 */
import { accounts } from '@/demo-backend/accounts'
import type { ShellTest } from '@/shell/testControls'
import {
  answer,
  askRecord,
  audit,
  colleague,
  currentSession,
  expect,
  front,
  inPage,
  logInAs,
  loseAnswer,
  loseRequest,
  now,
  open,
  openTab,
  post,
  restart,
  setClock,
  shown,
  tabPage,
  tellAcquirer,
  test,
  type Page,
} from '../support'

const beauty = accounts.beauty
const abroad = accounts.shop

/** The signed-in user's own way to the backend, beside the app. */
async function backend(page: Page) {
  // The session is read inside the home window, so the user has to be signed in with the home
  // open.
  const session = await inPage(page, 'homeTabs2_index', (shell) => JSON.parse(shell.prefs.get('session')!))
  const headers = { Authorization: session.token }
  // The store is added to each call. In a post the form is spread after it, so a form with its own
  // StoreID wins.
  const own = { StoreID: session.storeID }
  return {
    // The two differ in what they return: get gives the unwrapped data, post the raw response,
    // which the caller has to parse if it needs the content.
    get: async (name: string) =>
      (await (await page.request.get(`/fastApi/apiGet/${name}`, { headers, params: own })).json()).data,
    post: (name: string, form: object) =>
      page.request.post(`/fastApi/apiPost/${name}`, { headers, data: { ...own, ...form } }),
  }
}

/** Two pieces of some goods for 20 in cash, and a tip of 3. */
async function sellTwo(page: Page) {
  const { get, post } = await backend(page)
  const [{ GoodsID }] = (await get('dataObject/App_V2OutsiderSG')).$2
  // Each field is a list with one entry per line of the order. This order has a single line.
  const line = { GoodsID: [GoodsID], GoodsQty: [2], GoodsTotal: [20], GoodsOrigPrice: [20], GoodsOrderIdx: [1] }
  // The cash covers goods and tip together: 20 + 3 = 23.
  const reply = await post('APP_TradeGoodsOrderAdd_v2', { ...line, XianJin: 23, TipAmount: 3 })
  return (await reply.json()).data.OrderPaperNO as string
}

test('goods that come back are refunded once, also when the first answer is lost', async ({ page }) => {
  await logInAs(page, abroad.owner)
  await sellTwo(page)
  await openTab(page, 'Orders')
  const order = tabPage(page).locator('main section', { has: page.locator('header') })
  await order.first().getByRole('button', { name: 'More details' }).click()
  await order.first().getByRole('button', { name: 'Refund' }).click()

  const refund = shown(page, 'Refund')
  const goods = refund.locator('[data-place=goods-0]')
  const cash = refund.getByLabel('Current refund amount')
  const confirm = refund.getByRole('button', { name: 'Confirm refund' })
  await goods.getByRole('checkbox').click()
  await expect(goods).toContainText('Enter both return quantity and amount')
  await goods.locator('.van-stepper__plus').click()
  // One of two pieces goes back for 10 of the 20. That is half of the goods, so half of the tip of
  // 3 is proposed as well, 1.5, and the cash becomes 11.5.
  await goods.getByLabel('Refund amount').fill('10')
  await expect(refund.getByLabel('Tip to refund')).toHaveValue('1.5')
  // The order was paid in one way, so nobody has to scroll down and say again what goes back.
  await expect(cash).toHaveValue('11.5')
  // One cent above 10 + 1.5, to hit the limit exactly.
  await cash.fill('11.51')
  await confirm.click()
  await expect(page.getByText('Request exceeds the selected-product refund amount')).toBeVisible()
  await cash.fill('11.5')
  // The detour over 12 checks that the cash still follows the goods after it was typed by hand,
  // and comes back to 11.5.
  await goods.getByLabel('Refund amount').fill('12')
  await goods.getByLabel('Refund amount').fill('10')
  await expect(cash).toHaveValue('11.5')
  // The request is stored, but the page doesn't learn of it. After OK it has to show the new
  // state: 1 piece returned and 23 − 11.50 = 11.50 left, with nothing entered for a second
  // request.
  await loseAnswer(page, 'APP_OrderRefundSubmit')
  await confirm.click()
  await expect(page.getByRole('alertdialog')).toContainText(/Refund amount: .\$11\.50/)
  await answer(page, 'Confirm')
  await answer(page, 'OK')
  await expect(goods).toContainText('Returned Quantity1')
  await expect(refund.getByRole('main')).toContainText('Available to refund$11.50Current Request$0.00')

  // This way refunds an amount without any goods. Confirming with Yes at the end leads to the
  // review.
  await refund.getByRole('tab', { name: 'Refund Only' }).click()
  await cash.fill('1')
  await confirm.click()
  await answer(page, 'Confirm')
  await answer(page, 'Yes')

  const requests = shown(page, 'Refund review').getByRole('article')
  // The newest request is on top, so the 1.00 comes before the 11.50.
  await expect(requests.nth(0)).toContainText('Refund amount$1.00')
  await expect(requests.nth(1)).toContainText('Refund amount$11.50')
})

test('of two requests one is rejected and one approved, and a third still waits in the next month', async ({
  page,
}) => {
  await logInAs(page, abroad.owner)
  const PaperNO = await sellTwo(page)
  const { post } = await backend(page)
  // Sent one after the other, so the request for 2 is the newer one and stands first in the list
  // below.
  for (const XianJin of [1, 2]) await post('APP_OrderRefundSubmit', { PaperNO, ReturnMode: 0, XianJin })

  const review = await open(page, 'order_return_review_index')
  const requests = review.getByRole('article').filter({ hasText: PaperNO })
  await expect(requests).toContainText(['Refund amount$2.00', 'Refund amount$1.00'])
  await requests.first().getByRole('button', { name: 'Reject' }).click()
  await answer(page, 'Confirm')
  // The locator is looked up again each time. It finds the requests that still wait, and later, on
  // the other tab, the approved one.
  await expect(requests).toHaveCount(1)
  await expect(requests).toContainText('Refund amount$1.00')
  await requests.getByRole('button', { name: 'Approve' }).click()
  await answer(page, 'Confirm')
  await expect(requests).toHaveCount(0)
  await review.getByRole('tab', { name: 'Approved' }).click()
  await expect(requests).toContainText(['Processed'])

  await post('APP_OrderRefundSubmit', { PaperNO, ReturnMode: 0, XianJin: 3 })
  // No month has more than 31 days, so 32 days ahead is a later month whatever the current day.
  // The waiting request must still be listed without a change of dates.
  await setClock(page.context(), new Date(+(await now(page)) + 32 * 24 * 3_600_000).toISOString())
  await restart(page)
  await open(page, 'order_return_review_index')
  await expect(requests).toContainText(['Refund amount$3.00'])
})

/** The line on which most is owed. */
async function owedLine(page: Page) {
  const visits: Array<{ GoodsJSON: string }> = (await (await backend(page)).get('query/App_OrderStd_v3')).StdQuery
  const lines = visits.flatMap(({ GoodsJSON }) => JSON.parse(GoodsJSON))
  // Sorts with the largest arrears first and takes the top line. The order number alone isn't
  // enough to name a line, so its index goes along.
  const { PaperNO, Idx, Arrears } = lines.sort((one, other) => other.Arrears - one.Arrears)[0]
  return { line: { PaperNO, Idx }, owed: Number(Arrears) }
}

test('arrears are repaid in parts that add up, and never twice', async ({ page }) => {
  await logInAs(page, beauty.owner)
  const { line, owed } = await owedLine(page)
  const pay = await open(page, 'order_arrears_pay_index', line)
  // After Next the whole amount is proposed as QR payment. Cash of 30 on top makes 60 and is
  // refused, and with the QR part at 0 the 30 are paid in cash alone.
  const payCash = async () => {
    await pay.getByLabel('Payment amount').fill('30')
    await pay.getByRole('button', { name: 'Next' }).click()
    await pay.getByLabel('Cash').fill('30')
    await pay.getByRole('button', { name: 'Submit' }).click()
    await expect(page.getByText('Payment amount must equal 30')).toBeVisible()
    await pay.getByLabel('QR payment').fill('0')
    await pay.getByRole('button', { name: 'Submit' }).click()
  }
  await loseAnswer(page, 'App_V2ArrearsPay')
  await payCash()
  await answer(page, 'OK')
  // The answer was lost, but the 30 were booked. The page must show the lower balance, so that
  // nobody pays them again.
  await expect(pay.getByLabel('Payment amount')).toHaveValue(String(owed - 30))

  // While the acquirer waits, the 20 stay a repayment that is not yet paid. No cash is entered
  // here, so all of it goes by QR.
  await tellAcquirer(page, 'waiting')
  await pay.getByLabel('Payment amount').fill('20')
  await pay.getByRole('button', { name: 'Next' }).click()
  await pay.getByRole('button', { name: 'Submit' }).click()
  await expect(page.getByText('Outstanding balance payment created')).toBeVisible()
  await page.getByRole('alertdialog').getByRole('button').click()
  await page.getByRole('button', { name: 'Back' }).click()

  const log = await open(page, 'order_arrears_log_index', line)
  // Early in the day, the only line on which anything is owed may have a payment of the demo's own below these.
  const repayments = log.locator('section')
  // The newest repayment is on top: the 20 by phone, then the 30 in cash.
  await expect(repayments.nth(0)).toContainText(/¥20\.00.*Awaiting payment/)
  await expect(repayments.nth(1)).toContainText('¥30.00')
  await expect(repayments.nth(1)).not.toContainText('Awaiting payment')

  // The phone never paid, so all of that is still owed. The cash takes the place of the payment by phone.
  await repayments.nth(0).getByRole('button', { name: 'Pay another way' }).click()
  const again = front(page)
  // The 20 that are still waiting are not taken off, so the balance is the same as after the cash
  // payment.
  await expect(again.getByLabel('Payment amount')).toHaveValue(String(owed - 30))
  await again.getByLabel('Payment amount').fill('20')
  await again.getByRole('button', { name: 'Next' }).click()
  await again.getByLabel('Cash').fill('20')
  await again.getByLabel('QR payment').fill('0')
  await again.getByRole('button', { name: 'Submit' }).click()
  await answer(page)
  await expect(repayments.nth(0)).toContainText('¥20.00')
  await expect(log.getByText('Awaiting payment')).toHaveCount(0)
  // 30 and 20 in cash are counted, and the abandoned 20 by phone are not: 30 + 20 = 50.
  expect((await askRecord(page, 'App_V2ArrearPayInfo', line)).SurplusArrears).toBe(owed - 50)
  expect(await audit(page)).toEqual([])
})

test('a voucher is verified by its code, and listed under its platform', async ({ page }) => {
  await logInAs(page, beauty.owner)
  const list = await open(page, 'order_douyin_meituan_index')
  await list.getByRole('tab', { name: 'Meituan' }).click()
  // The function is sent to the browser as text and called there with the shell's test controls.
  // It can't use variables of the test, which is why the codes are written out in the calls.
  const control = (act: (controls: ShellTest) => unknown) => page.evaluate(`(${act})(window.shellTest)`)
  await control((controls) => controls.tapBar('right', 0))
  await answer(page, 'Meituan')
  await control((controls) => controls.scan('300400500600'))
  await expect(list.getByText('300400500600')).toBeVisible()
  await expect(list.getByText('抖音')).toHaveCount(0)

  // The other platform's tab is open, so the voucher would be redeemed unseen.
  await list.getByRole('tab', { name: 'Douyin' }).click()
  await control((controls) => controls.tapBar('right', 0))
  await answer(page, 'Meituan')
  await control((controls) => controls.scan('300400500601'))
  await expect(list.getByText('Voucher redeemed')).toBeVisible()
  await expect(list.getByText('300400500601')).toBeVisible()
  // The list must have changed to the tab of the voucher's own platform, where the code can be
  // seen.
  await expect(list.getByRole('tab', { name: 'Meituan', selected: true })).toBeVisible()
})

test('the review offers to try again when the rights cannot be read', async ({ page }) => {
  await page.route('**/App_EmpPower*', (route) => route.abort()) // the home reads them at its start
  await logInAs(page, abroad.employee)
  // Without the stored copy the review has to ask for the rights, and that request is still being
  // aborted.
  await page.evaluate(() => localStorage.removeItem('emp_power'))
  const review = await open(page, 'order_return_review_index')
  const retry = review.getByRole('button', { name: 'Try again' })
  await expect(retry).toBeVisible()
  // The route is lifted before the retry, so the same button can now succeed and must disappear.
  await page.unroute('**/App_EmpPower*')
  await retry.click()
  await expect(retry).toHaveCount(0)
})

/** Opens the visit with this order. Returns the order. */
async function openVisitOf(page: Page, PaperNO: string) {
  const { StdQuery: visits } = await (await backend(page)).get('query/App_OrderStd_v3')
  // Searches the JSON text of the lines for the number without parsing it. The three values taken
  // from the visit are what the detail window needs to find it again.
  const { ChargeDay, MemberID, NonMember } = visits.find(({ GoodsJSON }: { GoodsJSON: string }) =>
    GoodsJSON.includes(PaperNO),
  )
  const detail = await open(page, 'order_detail_index', { ChargeDay, MemberID, NonMember })
  return detail.getByRole('article', { name: PaperNO })
}

test('a refusal shows what another phone has paid, refunded or voided meanwhile', async ({ page }) => {
  await logInAs(page, beauty.owner)
  const { line, owed } = await owedLine(page)
  const pay = await open(page, 'order_arrears_pay_index', line)
  await pay.getByRole('button', { name: 'Next' }).click()
  // The other phone pays 1 after the amount was accepted here and before it is submitted. The line
  // is named by number and index joined with a hyphen, so index 2 of order A1 would be A1-2.
  await post(page, 'App_V2ArrearsPay', { ...line, ArrearPaperNO: `${line.PaperNO}-${line.Idx}`, XianJin: 1 })
  await pay.getByRole('button', { name: 'Submit' }).click()
  // Submitting must bring the user back to the amount, now lowered by the 1 that was paid
  // elsewhere.
  await expect(pay.getByLabel('Payment amount')).toHaveValue(String(owed - 1))

  const PaperNO = await sellTwo(page)
  const refund = await open(page, 'order_refund_index', { PaperNO, ReturnMode: 0 })
  await refund.getByLabel('Current refund amount').fill('23')
  // Requests 15 of the 23 behind the open page. Its own request for 23 is now too much, and 23 −
  // 15 = 8 has to be shown as what is left. The reply is kept, because approving needs it.
  const request = await post(page, 'APP_OrderRefundSubmit', { PaperNO, XianJin: 15 })
  await refund.getByRole('button', { name: 'Confirm refund' }).click()
  await answer(page)
  await expect(refund.getByRole('main')).toContainText('Available to refund¥8.00')

  const review = await open(page, 'order_return_review_index')
  const pending = review.getByRole('article').filter({ hasText: PaperNO })
  await expect(pending).toBeVisible()
  // The request is approved here while the list still shows it as waiting. The page's own attempt
  // must end with the entry gone.
  await post(page, 'PC_V2OrderReturnCheck', request)
  await pending.getByRole('button', { name: 'Approve' }).click()
  await answer(page)
  await expect(pending).toHaveCount(0)

  const order = await openVisitOf(page, PaperNO)
  const voidOrder = order.getByRole('button', { name: 'Void order' })
  await expect(voidOrder).toBeVisible()
  // The order is voided elsewhere first, so the button that is still on the page must lead to a
  // refusal and then vanish.
  await post(page, 'App_V2MemberOrderReturn', { PaperNO })
  await voidOrder.click()
  await answer(page)
  await expect(voidOrder).toHaveCount(0)
})

test('what a colleague repays or refunds isn’t taken for one’s own request that was lost', async ({ page }) => {
  await logInAs(page, beauty.owner)
  const other = await colleague(page, beauty.manager)
  const { line, owed } = await owedLine(page)
  const pay = await open(page, 'order_arrears_pay_index', line)
  await pay.getByLabel('Payment amount').fill('3')
  await pay.getByRole('button', { name: 'Next' }).click()
  // The colleague pays the same 3 that are entered here. The balance falls just as it would after
  // one's own payment, so the balance alone can't tell the page that its request arrived.
  await post(other, 'App_V2ArrearsPay', { ...line, ArrearPaperNO: `${line.PaperNO}-${line.Idx}`, XianJin: 3 })
  // Loses the request and not the answer, so nothing of one's own is booked.
  await loseRequest(page, 'App_V2ArrearsPay')
  await pay.getByRole('button', { name: 'Submit' }).click()
  await answer(page, 'OK')
  await expect(pay.getByLabel('Payment amount')).toHaveValue(String(owed - 3))
  // Checked after the new balance has appeared, when the page has finished working out what
  // happened.
  await expect(page.getByText('It was saved')).toHaveCount(0)

  const PaperNO = await sellTwo(page)
  const refund = await open(page, 'order_refund_index', { PaperNO, ReturnMode: 0 })
  await refund.getByLabel('Current refund amount').fill('5')
  // The same trap with a refund: the amounts are equal, and 23 − 5 = 18 is what remains after the
  // colleague's request alone.
  await post(other, 'APP_OrderRefundSubmit', { PaperNO, XianJin: 5 })
  await loseRequest(page, 'APP_OrderRefundSubmit')
  await refund.getByRole('button', { name: 'Confirm refund' }).click()
  await answer(page, 'Confirm')
  await answer(page, 'OK')
  await expect(refund.getByRole('main')).toContainText('Available to refund¥18.00')
  await expect(page.getByText('It was saved')).toHaveCount(0)
})

test('the cash of an order whose phone part never came shows, and voiding the order asks for it back', async ({
  page,
}) => {
  await logInAs(page, beauty.owner)
  const [{ GoodsID }] = (await askRecord(page, 'App_V2OutsiderSG')).$2
  const line = { GoodsID: [GoodsID], GoodsQty: [1], GoodsTotal: [198], GoodsOrigPrice: [198], GoodsOrderIdx: [1] }
  const { storeID: StoreID } = await currentSession(page)
  // 120 in cash and 78 by phone make up the price of 198. The phone part is never collected in
  // this test.
  const sale = { StoreID, ...line, XianJin: 120, QRCode: 78 }
  const { OrderPaperNO: PaperNO } = await post(page, 'APP_TradeGoodsOrderAdd_v2', sale)

  const order = await openVisitOf(page, PaperNO)
  // The 78 count as outstanding and not as received, so the amount received is the 120 in cash.
  await expect(order).toContainText(/Cash: ¥120\.00.*Amount outstanding: ¥78\.00/)
  await expect(shown(page, 'order_detail_index').getByRole('main')).toContainText('Amount received¥120.00')
  await order.getByRole('button', { name: 'Void order' }).click()
  await answer(page, 'Confirm')
  await expect(page.getByRole('alertdialog')).toContainText('Approve the refund')
  await answer(page, 'Confirm')

  const review = await open(page, 'order_return_review_index')
  const request = review.getByRole('article').filter({ hasText: PaperNO })
  // Only what was really paid goes back, 120 and not 198.
  await expect(request).toContainText('Refund amount¥120.00')
  await request.getByRole('button', { name: 'Approve' }).click()
  await answer(page, 'Confirm')
  await expect(request).toHaveCount(0)
  expect(await audit(page)).toEqual([])
})

test('an order that is refunded in full shows what went back, and can’t be voided', async ({ page }) => {
  await logInAs(page, abroad.owner)
  const PaperNO = await sellTwo(page)
  const refund = { PaperNO, ReturnMode: 0, XianJin: 23, ReturnTipAmount: 3 }
  // The inner call makes the request and its reply goes straight into the approval, so the refund
  // is complete before the visit is opened. The 23 include the tip of 3.
  await post(page, 'PC_V2OrderReturnCheck', await post(page, 'APP_OrderRefundSubmit', refund))

  const order = await openVisitOf(page, PaperNO)
  await expect(order).toContainText('Amount refunded: $23.00')
  await expect(order).not.toContainText(/Cash|Void order/)
  await expect(shown(page, 'order_detail_index').getByRole('main')).toContainText('Amount received$0.00')
})

test('the refund page offers nothing of an unpaid order or a top-up, and leads to where they are voided', async ({
  page,
}) => {
  await logInAs(page, beauty.owner)
  const { StdQuery: visits } = await (await backend(page)).get('query/App_OrderStd_v3')
  const lines = visits.flatMap(({ GoodsJSON }: { GoodsJSON: string }) => JSON.parse(GoodsJSON))
  // Each condition picks one line, and both go through the same steps: nothing to refund, but a
  // way to the order's details, where the void button is.
  for (const isMeant of [({ Tag }) => Tag === 20, ({ nType, Idx }) => nType === 14 && Idx === 1] as Array<
    (line: { Tag: number; nType: number; Idx: number }) => boolean
  >) {
    const { PaperNO } = lines.find(isMeant)
    const refund = await open(page, 'order_refund_index', { PaperNO })
    await expect(refund.getByRole('main')).toContainText('Available to refund¥0.00')
    await refund.getByRole('button', { name: 'Order details' }).click()
    const order = shown(page, 'Order details').getByRole('article', { name: PaperNO })
    await expect(order.getByRole('button', { name: 'Void order' })).toBeVisible()
    // Clears the windows of this round. The next one looks for windows by the same titles and must
    // not find the old ones.
    await page.reload()
  }
})

test('the rest of a void is paid in cash when the acquirer refuses its share', async ({ page }) => {
  await logInAs(page, beauty.owner)
  const [{ GoodsID }] = (await askRecord(page, 'App_V2OutsiderSG')).$2
  const line = { GoodsID: [GoodsID], GoodsQty: [1], GoodsTotal: [20], GoodsOrigPrice: [20], GoodsOrderIdx: [1] }
  const { storeID: StoreID } = await currentSession(page)
  // 5 in cash and 15 by phone for goods of 20.
  const sale = { StoreID, ...line, XianJin: 5, QRCode: 15 }
  const { OrderPaperNO: PaperNO } = await post(page, 'APP_TradeGoodsOrderAdd_v2', sale)
  await tellAcquirer(page, 'paid')
  const headers = { Authorization: (await currentSession(page)).token }
  // Plays the customer's payment without a window. The code has to be requested first, as the
  // query that follows asks about the payment this began.
  for (const name of ['getOrderPayQRCode', 'queryTag']) {
    await page.request.post(`/suixingpay/${name}`, { params: { PaperNO }, headers })
  }

  await (await openVisitOf(page, PaperNO)).getByRole('button', { name: 'Void order' }).click()
  await answer(page, 'Confirm')
  await expect(page.getByRole('alertdialog')).toContainText('Approve the refund')
  await answer(page, 'Confirm')

  const review = await open(page, 'order_return_review_index')
  const request = review.getByRole('article').filter({ hasText: PaperNO })
  const tapAndConfirm = async (name: string) => {
    await request.getByRole('button', { name }).click()
    await answer(page, 'Confirm')
  }
  // The approval goes through although its answer is lost. The request must stay in the list,
  // because the part paid by phone is still to be refunded.
  await loseAnswer(page, 'PC_V2OrderReturnCheck')
  await tapAndConfirm('Approve')
  await answer(page, 'OK')
  // From here on the acquirer turns the refund of the 15 down, so the page has to offer another
  // way for them.
  await tellAcquirer(page, 'refused')
  await tapAndConfirm('Refund QR payment')
  await expect(page.getByText('The acquirer refused the refund.')).toBeVisible()
  await tapAndConfirm('Refund the rest in cash')
  await expect(request).toHaveCount(0)
  await review.getByRole('tab', { name: 'Approved' }).click()
  // The 5 that were paid in cash and the 15 that the acquirer refused are now one sum in cash: 5 +
  // 15 = 20.
  await expect(request).toContainText(/Cash ¥20\.00\s*Processed/)
  expect(await audit(page)).toEqual([])
})
