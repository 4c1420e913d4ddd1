/*
 * Playwright tests of the quick ways to sell: an amount for a service, a top-up of a card and a
 * package of sessions. They fill in the form, submit it and compare the bodies that were sent with
 * what the backend holds afterwards. Several submissions lose their request or their answer on
 * purpose, because sending again must not charge twice. The list of sent bodies grows as the test
 * runs, so its length and indexes also count the repeated attempts.
 */
import type { Route } from '@playwright/test'
import { accounts } from '@/demo-backend/accounts'
import {
  answer,
  ask,
  audit,
  cardOwner,
  control,
  expect,
  front,
  logInAs,
  loseAnswer,
  loseRequest,
  open,
  pickMember,
  post,
  postsOf,
  tap,
  test,
  windows,
} from '../support'

const beauty = accounts.beauty
const abroad = accounts.shop

test('takes an amount for a service from a member’s card, once, and the rest in cash', async ({ page }) => {
  await logInAs(page, abroad.owner)
  const { member, card } = await cardOwner(page)
  const posts = postsOf(page, 'APP_V3QuickOrderAdd')
  await open(page, 'order_quickOrder_index')
  const sale = front(page)
  await tap(page, 'Submit')
  await expect(page.getByText('Service performance credit is required')).toBeVisible()
  await sale.getByText('Customer name').click()
  const amount = sale.getByLabel('Payment amount')
  // Holds the member's cards back until the amount has been typed. When they arrive late, they
  // must not overwrite the 125.
  const untilTyped = async (route: Route) => {
    await expect(amount).toHaveValue('125')
    await route.continue()
  }
  await page.route('**/PC_TradeMemberDebitCard?*', untilTyped, { times: 1 })
  await pickMember(page, member)
  await amount.fill('125')
  await expect(sale.getByText(`${card.CardDesc} - ${card.Amount}`)).toBeVisible()
  await expect(amount).toHaveValue(/^125/)
  await sale.getByRole('switch').click()

  await tap(page, 'Add staff member')
  const others = sale.getByRole('checkbox', { checked: false })
  await others.first().click()
  await control(page, (controls) => controls.tapBar('left'))
  await expect(sale.getByText('Staff member 2')).toBeVisible()
  await amount.fill('100')
  // The amount of 100 is shared by two, 50 each. With 50.01 for the second the total is 100.01,
  // one cent too much, and nothing may be sent.
  await sale.getByLabel('Service performance credit').last().fill('50.01')
  await tap(page, 'Submit')
  await expect(page.getByText('Total performance cannot exceed 100.00')).toBeVisible()
  expect(posts).toEqual([])
  // The card covers all but 30, which stays due. The new amount also shares the credit out afresh,
  // so the 50.01 typed before is gone from what is sent below.
  await amount.fill(String(card.Amount + 30))
  await expect(sale.locator('.van-cell', { hasText: 'Amount due' })).toContainText('30.00')

  await sale.getByText('Add tip').click()
  await sale.getByLabel('Tip', { exact: true }).fill('5')
  // The first submission loses its answer, so the second sends the sale again. The card must end
  // at 0 and the audit must find nothing, which would fail if the sale were booked twice.
  await loseAnswer(page, 'APP_V3QuickOrderAdd')
  await tap(page, 'Submit')
  await answer(page)
  await answer(page, 'OK')
  await tap(page, 'Submit')
  await answer(page)
  await expect.poll(() => windows(page)).toEqual(['root'])

  // Half of the amount, rounded down to whole cents. For 130.25 that is 6512.5, cut to 6512, so
  // 65.12 for each of the two.
  const share = Math.floor((card.Amount + 30) * 50) / 100
  // The tip is paid in cash on top of the rest: 30 + 5 = 35. It is split evenly too, 2.5 for each.
  expect(posts[1]).toMatchObject({
    ...{ Amount: 35, XianJin: 30, TipAmount: 5, ConsumeAmount: card.Amount, MemberID: member.MemberID },
    ServiceTotal: String(card.Amount + 30), // what was typed goes out as text
    ...{ ServiceEmployeeWorkCommission: [share, share], ServiceEmployeeTipAmount: [2.5, 2.5] },
  })
  expect(await ask(page, 'PC_TradeMemberDebitCard', { MemberID: member.MemberID })).toMatchObject([{ Amount: 0 }])
  expect(await audit(page)).toEqual([])
})

test('after another phone has spent the card, the amount becomes due in cash', async ({ page }) => {
  await logInAs(page, abroad.owner)
  const { member, card } = await cardOwner(page)
  const posts = postsOf(page, 'APP_V3QuickOrderAdd')
  const due = front(page).locator('.van-cell', { hasText: 'Amount due' })
  await open(page, 'order_quickOrder_index')
  await front(page).getByText('Customer name').click()
  await pickMember(page, member)
  await front(page).getByRole('switch').click()
  await front(page).getByLabel('Payment amount').fill(String(card.Amount))
  await expect(due).toContainText('0.00')
  // Here the request itself is lost, so nothing is booked, yet its body is noted in posts and can
  // serve as a template below.
  await loseRequest(page, 'APP_V3QuickOrderAdd')
  await tap(page, 'Submit')
  await answer(page)
  await answer(page, 'OK')

  // The other submission number makes this a sale of its own rather than a repeat, and it uses up
  // the card.
  await post(page, 'APP_V3QuickOrderAdd', { ...posts[0], SubmitNO: 'of-another-phone' })
  await tap(page, 'Submit')
  await answer(page)
  await expect(page.getByText('The balance of this card is too low.')).toBeVisible()
  // The due amount has gone from 0 to the full price, as the card has nothing left. It is shown
  // with separators and cents, for example 1,234.50 for 1234.5.
  await expect(due).toContainText(card.Amount.toLocaleString('en-US', { minimumFractionDigits: 2 }))
  await expect(front(page).getByLabel('Payment amount')).toHaveValue(String(card.Amount))
})

test('tops a card up, and goes on with it or with the QR part', async ({ page }) => {
  await logInAs(page, beauty.owner)
  const [member] = await ask(page, 'App_V2AllMember', { start: 0, length: 1 })
  const posts = postsOf(page, 'App_V2QuickDebitCardAdd')
  await open(page, 'order_quickDebitCardAdd_index')
  const sale = front(page)
  await tap(page, 'Save')
  await expect(page.getByText('Select a member')).toBeVisible()
  await sale.getByText('Member name').click()
  await pickMember(page, member)
  await sale.getByLabel('Top-up amount').fill('500')
  // Cash follows the top-up amount until something else is typed.
  await expect(sale.getByLabel('Cash')).toHaveValue('500')
  await sale.getByLabel('Services: % to pay').fill('9')
  await expect(sale.getByText('9% of the original price', { exact: true })).toBeVisible()
  await sale.getByLabel('Services: % to pay').fill('80')
  // Cash still stands at 500, so 200 more makes 700 for a top-up of 500, and saving must be
  // refused.
  await sale.getByLabel('QR payment').fill('200')
  await tap(page, 'Save')
  await expect(page.getByText('The amount received must be exactly 500')).toBeVisible()

  await sale.getByLabel('QR payment').fill('0')
  await loseAnswer(page, 'App_V2QuickDebitCardAdd')
  await tap(page, 'Save')
  await answer(page)
  await answer(page, 'OK')
  await tap(page, 'Save')
  await answer(page)
  await expect(page.getByText('prepaid card was topped up successfully')).toBeVisible()
  await answer(page)
  await expect.poll(() => windows(page)).toEqual(['root', 'order_debitcard_consume_index'])
  expect(posts[1]).toMatchObject({ ProjectDiscount: '80', GoodsDiscount: 100 }) // what was typed goes out as text
  const cards = await ask(page, 'PC_TradeMemberDebitCard', { MemberID: member.MemberID })
  // The new card is last in the list. One top-up was sent twice, and its amount must still be 500.
  expect(cards.at(-1)).toMatchObject({ Amount: 500, ProjectDiscount: 80, GoodsDiscount: 100 })

  await open(page, 'order_quickDebitCardAdd_index')
  await sale.getByText('Member name').click()
  await pickMember(page, member)
  await sale.getByLabel('Top-up amount').fill('500')
  // 300 and 200 add up to 500. The part by QR still has to be collected, so this time the scan
  // window follows and not the one for using the card.
  await sale.getByLabel('Cash').fill('300')
  await sale.getByLabel('QR payment').fill('200')
  await tap(page, 'Save')
  await answer(page)
  await expect
    .poll(() => windows(page))
    .toEqual(['root', 'order_debitcard_consume_index', 'order_qrcode_pay_reverseScan'])
  // Two sendings of the first top-up and one of the second.
  expect(posts).toHaveLength(3)
  expect(await audit(page)).toEqual([])
})

test('makes a package of what is picked, and sells it again only when asked to', async ({ page }) => {
  await logInAs(page, beauty.owner)
  const [member, other] = await ask(page, 'App_V2AllMember', { start: 0, length: 2 })
  const posts = postsOf(page, 'APP_V2MemberAddPackageGoods')
  // The wait begins before the window opens, as the catalogue may arrive during opening and would
  // be missed later. It is awaited after that.
  const catalogue = page.waitForResponse('**/APP_V2PackageServiceGoods*')
  await open(page, 'order_quickTimesAdd_index')
  const [item] = (await (await catalogue).json()).data.$2
  const sale = front(page)
  await tap(page, 'Next')
  await expect(sale.getByText('Select a customer first')).toBeVisible()
  await control(page, (controls) => controls.tapBar('right'))
  await pickMember(page, member)

  const plus = sale.getByRole('button', { name: '+' }).first()
  for (let count = 0; count < 3; count++) await plus.click()
  await sale.getByRole('tab', { name: 'Products' }).click()
  const plusGoods = sale.getByRole('tabpanel', { name: 'Products' }).getByRole('button', { name: '+' }).first()
  for (let count = 0; count < 2; count++) await plusGoods.click()
  await tap(page, 'Next')
  await expect(sale.getByText('Subtotal')).toHaveCount(2)
  await tap(page, 'Next')
  await tap(page, 'Submit')
  await expect(page.getByText('Redeem a session package now?')).toBeVisible()
  await answer(page, 'Cancel')
  // Switching to another customer and back leaves the sale as it was. The page must recognise it
  // as already recorded and ask before it sends anything.
  for (const customer of [other, member]) {
    await control(page, (controls) => controls.tapBar('right'))
    await pickMember(page, customer)
  }
  await tap(page, 'Submit')
  await expect(page.getByText('nothing new was recorded')).toBeVisible()
  await answer(page, 'Cancel')
  expect(posts).toHaveLength(1)
  await tap(page, 'Submit')
  await answer(page)
  await expect(page.getByText('Redeem a session package now?')).toBeVisible()
  await answer(page, 'Cancel')
  expect(posts).toHaveLength(2)
  // A deliberate second sale needs a number of its own, or it could be taken for a repeat of the
  // first.
  expect(posts[1]!.SubmitNO).not.toBe(posts[0]!.SubmitNO)
  const { Amount, XianJin, GoodsTotal, ServiceTotal, ServicePrice } = posts[0] as Record<string, number[]>
  // The goods come after the service in the order, so their index is 2. The quantity of 3 matches
  // the three taps on plus.
  expect(posts[0]).toMatchObject({ MemberID: member.MemberID, ServiceQty: [3], GoodsOrderIdx: [2] })
  // With a commission of 0 the next check would pass whatever the quantity, as twice 0 is still 0.
  expect(item.SaleCommission).toBeGreaterThan(0)
  expect(posts[0]).toMatchObject({ GoodsEmployeeSaleCommission: [2 * item.SaleCommission] })
  expect(ServiceTotal![0]).toBe(3 * ServicePrice![0]!)
  expect(Amount).toBe(ServiceTotal![0]! + GoodsTotal![0]!)
  expect(XianJin).toBe(Amount)

  // Somebody else wants the same.
  await control(page, (controls) => controls.tapBar('right'))
  await pickMember(page, other)
  // With another customer it is a different sale, so it goes out without the question about a
  // repeat.
  await tap(page, 'Submit')
  await answer(page, 'Redeem')
  await expect.poll(() => windows(page)).toEqual(['root', 'order_times_consume_index'])
  expect(posts).toHaveLength(3)
  expect(await audit(page)).toEqual([])
})
