/*
 * Tests refunds, arrears repayment and voucher verification by driving the shell's pages. The
 * helpers open a page and return what it shows, which the tests then act on. In the refund and
 * arrears tests the backend takes a post whose answer never arrives, and the amounts and entries
 * that follow show whether it was counted exactly once. What one step leaves over is the starting
 * point of the next.
 */
import { accounts } from '../demo-backend/accounts'
import type { ShellTest } from '../shell/testControls'
import { inPage, shown } from './inPage'
import { logInAs, openTab, tabPage } from './logIn'
import { expect, test, type Page } from './test'

const beauty = accounts[0]!
const abroad = accounts[4]!

const tapButton = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()

/** Opens a page over the home; returns what it shows. */
async function open(page: Page, url: string, pageParam = {}) {
  // The url also serves as name and title, so shown can find the page by the same string.
  const options = { name: url, title: url, url, pageParam, navigationBar: {} }
  await inPage(page, 'homeTabs2_index', (shell, options) => shell.windows.openWithBar(options), options)
  return shown(page, url)
}

/** Opens the refund of the latest order from its card. */
async function openRefund(page: Page) {
  const card = tabPage(page)
    .locator('main section', { has: page.locator('header') })
    .first()
  const refund = card.getByRole('button', { name: 'Refund' })
  // isVisible answers at once, without waiting. When the button is folded away, the details have
  // to be opened first.
  if (!(await refund.isVisible())) await card.getByRole('button', { name: 'More details' }).click()
  await refund.click()
  return shown(page, 'Refund')
}

/** Lets the backend take the next post of this name, and loses its answer. */
const loseAnswer = (page: Page, name: string) =>
  page.route(
    `**/${name}`,
    async (route) => {
      // fetch completes the request at the backend before abort makes the page see a network
      // failure. With times set to 1, a second post goes through untouched.
      await route.fetch()
      await route.abort()
    },
    { times: 1 },
  )

test('goods that come back are refunded once, also when the first answer is lost', async ({ page }) => {
  await logInAs(page, abroad.owner)
  await openTab(page, 'Orders')
  const refund = await openRefund(page)
  const line = refund.locator('[data-place=goods-0]')
  const fillIn = async () => {
    await line.getByRole('checkbox').click()
    await expect(line).toContainText('Enter both return quantity and amount')
    await line.locator('.van-stepper__plus').click()
    await line.getByLabel('Refund amount').fill('4')
    await refund.getByLabel('本次退款小费').fill('0')
  }
  await fillIn()
  const confirm = refund.getByRole('button', { name: 'Confirm refund' })
  // One cent above the 4 entered for the line, so the form must refuse it; the exact 4 then
  // passes.
  await refund.getByLabel('Current refund amount').first().fill('4.01')
  await confirm.click()
  await expect(page.getByText('Request exceeds the selected-product refund amount')).toBeVisible()
  await refund.getByLabel('Current refund amount').first().fill('4')

  await loseAnswer(page, 'APP_OrderRefundSubmit')
  await confirm.click()
  await tapButton(page, 'Confirm')
  // The page got no answer, yet it must show the stored refund: the line is used up and 4.00 is
  // occupied, so the same goods can't be submitted again.
  await expect(line).toContainText('Fully returned')
  await expect(refund.locator('dl')).toContainText('Occupied Refund$4.00')
  await expect(line.getByRole('checkbox')).toHaveClass(/disabled/)

  await refund.getByRole('tab', { name: 'Refund Only' }).click()
  await refund.getByLabel('Current refund amount').first().fill('1')
  await refund.getByLabel('本次退款小费').fill('0')
  await confirm.click()
  await tapButton(page, 'Confirm')
  await tapButton(page, 'Yes')

  const review = shown(page, 'Refund review')
  const [latest, first] = [review.getByRole('article').nth(0), review.getByRole('article').nth(1)]
  await expect(latest).toContainText('Refund amount$1.00')
  await expect(first).toContainText('Refund amount$4.00')
  // Read before the rejection, because latest is a position and not a fixed card. Once the $1.00
  // refund leaves the list, nth(0) matches the $4.00 one; the number check below proves this
  // before that refund is approved.
  const number = /Refund no\. (\d+)/.exec((await first.textContent())!)![1]!
  await latest.getByRole('button', { name: 'Reject' }).click()
  await tapButton(page, 'Confirm')
  await expect(latest).toContainText(number)
  await latest.getByRole('button', { name: 'Approve' }).click()
  await tapButton(page, 'Confirm')
  await expect(review.getByText(number)).toHaveCount(0)
  await review.getByRole('tab', { name: 'Approved' }).click()
  await expect(review.getByRole('article', { name: number })).toContainText('Processed')
})

/** A line with arrears that nobody has repaid. */
async function owedLine(page: Page) {
  const session = await inPage(page, 'homeTabs2_index', (shell) => JSON.parse(shell.prefs.get('session')!))
  const reply = await page.request.get('/fastApi/apiGet/query/App_OrderStd_v3', {
    headers: { Authorization: session.token },
    params: { StoreID: session.storeID },
  })
  const visits: Array<{ GoodsJSON: string }> = (await reply.json()).data.StdQuery
  const lines = visits.flatMap(({ GoodsJSON }) => JSON.parse(GoodsJSON))
  // Over 100 leaves room for the payments of 30 and 20. Without such a line the destructuring
  // throws, which fails the test.
  const { PaperNO, Idx, Arrears } = lines.find((line) => line.Arrears > 100)
  return { line: { PaperNO, Idx }, owed: Number(Arrears) }
}

test('arrears are repaid in parts that add up, and never twice', async ({ page }) => {
  await logInAs(page, beauty.owner)
  const { line, owed } = await owedLine(page)
  const pay = await open(page, 'order_arrears_pay_index', line)
  const payCash = async () => {
    await pay.getByLabel('Payment amount').fill('30')
    await pay.getByRole('button', { name: 'Next' }).click()
    await pay.getByLabel('Cash').fill('30')
    await pay.getByRole('button', { name: 'Submit' }).click()
    // Cash alone is already 30, so this refusal means that the QR field holds an amount too.
    // Setting it to 0 brings the sum back to 30.
    await expect(page.getByText('Payment amount must equal 30')).toBeVisible()
    await pay.getByLabel('QR payment').fill('0')
    await pay.getByRole('button', { name: 'Submit' }).click()
  }
  await loseAnswer(page, 'App_V2ArrearsPay')
  await payCash()
  await expect(pay.getByText('¥30.00')).toBeVisible()
  // The form offers the remaining balance: with 150 owed, it is 120 after the first 30.
  await expect(pay.getByLabel('Payment amount')).toHaveValue(String(owed - 30))

  await pay.getByLabel('Payment amount').fill('20')
  await pay.getByRole('button', { name: 'Next' }).click()
  await pay.getByRole('button', { name: 'Submit' }).click()
  await expect(page.getByText('Outstanding balance payment created')).toBeVisible()
  await page.getByRole('alertdialog').getByRole('button').click()
  await page.getByRole('button', { name: 'Back' }).click()

  const log = await open(page, 'order_arrears_log_index', line)
  // Exactly two entries, the newest first, so the payment whose answer was lost was stored once.
  await expect(log.locator('.price')).toHaveText(['¥20.00', '¥30.00'])
  await expect(log.getByText('Awaiting payment')).toHaveCount(1)
})

test('a voucher is verified by its code, and listed under its platform', async ({ page }) => {
  await logInAs(page, beauty.owner)
  const list = await open(page, 'order_douyin_meituan_index')
  await list.getByRole('tab', { name: 'Meituan' }).click()
  // act is sent as source text and run in the page, so it can use its parameter but no variable
  // from this file.
  const control = (act: (controls: ShellTest) => unknown) => page.evaluate(`(${act})(window.shellTest)`)
  await control((controls) => controls.tapBar('right', 0))
  await tapButton(page, 'Meituan')
  await control((controls) => controls.scan('300400500600'))
  await expect(list.getByText('300400500600')).toBeVisible()
  await expect(list.getByText('抖音')).toHaveCount(0)
})
