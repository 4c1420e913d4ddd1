/*
 * Drives the pages that redeem prepaid cards, using accounts of the demo backend. The card usually
 * comes from holdCards, which posts top-ups straight to the backend; a test then picks services
 * and gifts, goes on to the order's review and submits. Results are checked on two sides: the
 * texts on the page, and the collected posts, balances and sold lines. Some tests lose a request
 * or an answer on purpose, to see that an order is neither dropped nor booked twice. Collectors
 * and losses have to be set up before the tap that they concern.
 */
import { accounts } from '@/demo-backend/accounts'
import {
  answer,
  ask,
  audit,
  currentSession,
  expect,
  front,
  logInAs,
  loseAnswer,
  loseRequest,
  open,
  post,
  postsOf,
  pressBack,
  tap,
  test,
  windows,
  type Page,
} from '../support'
import { bar, chooseFromMenu, edit, line, park, plus, row, tab } from './steps'

const ONE_CARD = 'order_debitcard_consume_index'

/**
 * Signs in at the salon and gives a member who had no card these balances, by tier. The card charges 90 % for services
 * and 95 % for products. Returns the parameters for its first tier.
 */
async function holdCards(page: Page, balances: Record<number, number>) {
  await logInAs(page, accounts.salon.owner)
  const { storeID: StoreID } = await currentSession(page)
  const members = await ask(page, 'App_V2AllMember', { start: 0, length: 20 })
  // Promise.all keeps the order of the members, so an index into `cards` also fits `members`. If
  // all of them held a card, findIndex would give -1 and the destructuring below would throw,
  // which stops the test before it tops anything up.
  const cards = await Promise.all(members.map(({ MemberID }) => ask(page, 'APP_MemberDebitCard', { MemberID })))
  const { MemberID, UserName } = members[cards.findIndex((held) => !held.length)]
  const { CardID } = (await ask(page, 'APP_V2MDebitCard', { Tag: 0 })).find((card) => card.CardDesc === 'Willow Card')
  // Object.entries lists whole-number keys in ascending order, however they were written. `{ 1:
  // 30, 2: 100 }` therefore tops up tier 1 first, and the CardIdx returned is that of the lowest
  // tier. Each top-up is paid in full, as SalePrice and XianJin are equal.
  for (const [tier, SalePrice] of Object.entries(balances)) {
    const topUp = { DebitCardID: CardID, DebitCardIdx: Number(tier), SalePrice, XianJin: SalePrice }
    await post(page, 'App_V2DebitCardOrderAdd', { StoreID, MemberID, ...topUp })
  }
  return { MemberID, UserName, CardID, CardIdx: Number(Object.keys(balances)[0]) }
}

const balancesOf = async (page: Page, { MemberID }: { MemberID: string }) =>
  (await ask(page, 'APP_MemberDebitCard', { MemberID })).map(({ Amount }) => Amount)

/** The member's latest sold line of this name, with its credits. */
async function soldLine(page: Page, { MemberID }: { MemberID: string }, name: string) {
  // Takes the first visit listed for the member and looks no further if the line isn't in it.
  // `line` is then undefined and reading its EmployeeCommissionJSON throws, so a missing sale
  // fails here and not in a later comparison.
  const visits = await ask(page, 'App_OrderStd_v3', { StoreID: (await currentSession(page)).storeID })
  const lines = JSON.parse(visits.find((visit) => visit.MemberID === MemberID).GoodsJSON)
  const line = lines.find(({ RelContentName }: { RelContentName: string }) => RelContentName === name)
  return { ...line, credits: JSON.parse(line.EmployeeCommissionJSON) }
}

async function resume(page: Page) {
  await expect.poll(() => windows(page)).toEqual(['root'])
  await open(page, 'order_makeOrder_index')
  await tap(page, 'Resume')
}

/**
 * Two dialogs follow one another: the first answer confirms the submission, the second closes the
 * message of success. The check between them keeps the second answer from being given before that
 * message is there.
 */
async function submit(page: Page) {
  await tap(page, 'Submit')
  await answer(page)
  await expect(page.getByText("'s prepaid card was redeemed successfully")).toBeVisible()
  await answer(page)
}

test('pays with a card and its gifts until it runs short, parking and resuming on the way', async ({ page }) => {
  test.slow()
  const card = await holdCards(page, { 3: 200 })
  const posts = postsOf(page, 'App_V2DebitCardConsume')
  await open(page, ONE_CARD, card)
  await expect(bar(page)).toContainText(/Balance\s*\$200.00/)
  await plus(page, 'Hydrating facial')
  const counts = front(page).locator('output')
  const addByRow = () => front(page).getByText('Full colour', { exact: true }).click() // as in the other tabs
  await addByRow()
  await expect(counts).toHaveText(['1', '1'])
  // The first click takes the count from 1 to 0, which removes the service's counter. The second
  // lands on a row that has just changed, and must neither add the service again nor lower the
  // facial's 1.
  await front(page).getByRole('button', { name: '−' }).last().dblclick()
  await expect(counts).toHaveText(['1'])
  await addByRow()
  await tab(page, 'Complimentary services')
  await row(page, 'Neck and shoulder massage').click()
  await front(page).getByRole('option', { name: 'Neck and shoulder massage' }).click()
  await tab(page, 'Complimentary products')
  await row(page, 'Shea hand cream').click()
  // With the card the facial costs 99 and the colour 121.50, together 220.50. The card gives its
  // 200, which leaves 20.50 to pay. The two gifts add nothing.
  await expect(bar(page)).toContainText(/Card deduction\s*\$200.00.*Amount due\s*\$20.50/)

  // The cash that was filled in must not block the sale once the card covers everything.
  await tap(page, 'Next')
  await tap(page, 'Next')
  await expect(front(page).getByLabel('Cash')).toHaveValue('20.5')
  await pressBack(page)
  await line(page, 'Full colour').getByRole('button', { name: 'Delete' }).click()
  await answer(page)
  const facial = line(page, 'Hydrating facial')
  await facial.getByRole('button', { name: 'Surcharge/discount' }).click()
  // The discount comes off the card's price: 99 - 9 = 90, which leaves 110 of the 200.
  await front(page).getByRole('textbox', { name: 'Surcharge/discount amount' }).fill('-9')
  await expect(page.getByRole('button', { name: 'More' })).toBeHidden()
  await pressBack(page)
  await expect(page).toHaveTitle('Review order')
  // A discount needs notes, so this tap brings a message and no request. If it did send one, the
  // list of posts compared at the end would have a third entry.
  await tap(page, 'Submit')
  await expect(page.getByText('[Hydrating facial] has a discount')).toBeVisible()
  await facial.getByText('Notes').click()
  await front(page).getByRole('textbox', { name: 'Notes' }).fill('Had to wait')
  await pressBack(page)
  await pressBack(page)
  await expect(page).toHaveTitle(ONE_CARD)
  await tap(page, 'Next')
  await submit(page)
  await expect.poll(() => windows(page)).toEqual(['root'])
  expect(await balancesOf(page, card)).toEqual([110])

  await open(page, ONE_CARD, card)
  // The hand cream was the last complimentary product, so that tab is gone. Services, products,
  // session packages and complimentary services are left.
  await expect(front(page).getByRole('tab')).toHaveCount(4)
  await tab(page, 'Complimentary services')
  await expect(row(page, 'Deep cleansing facial')).toContainText('x 2 uses')
  await tab(page, 'Services')
  await plus(page, 'Hot stone massage')
  await tab(page, 'Products')
  await row(page, 'Rose toner').click()
  await tab(page, 'Session packages')
  await row(page, 'Nails for a season').click()
  await park(page)

  // The massage keeps the card's price of 117. Nothing is left for the toner, so it costs its list price of 28.
  await resume(page)
  // The card's 110 goes to the massage and leaves 7 of its 117. With 28 for the toner and 240 for
  // the package, 275 is due.
  await expect(bar(page)).toContainText(/Card deduction\s*\$110.00.*Amount due\s*\$275.00/)
  await tap(page, 'Next')
  await expect(line(page, 'Rose toner')).toContainText('No discount')
  await tap(page, 'Next')
  await front(page).getByLabel('Cash').fill('75')
  await tap(page, 'Submit')
  await expect(page.getByText('The payment amount must be exactly 275')).toBeVisible()
  await front(page).getByLabel('Card terminal').fill('200')
  await submit(page)
  await expect(front(page).getByText('No parked orders')).toBeVisible()

  expect(posts).toMatchObject([
    { Consume: 90, Amount: 0, XianJin: 0 },
    { Consume: 110, Amount: 275, XianJin: 75, Pay1: 200 },
  ])
  expect(await balancesOf(page, card)).toEqual([0])
  const { userID: EmployeeID } = await currentSession(page)
  // The expected credit is the amount that the page itself sent with the second order. It must be
  // above 0, or a commission lost on both sides would still compare as equal.
  const [WorkCommission] = posts[1]!.ServiceEmployeeWorkCommission as number[]
  expect(WorkCommission).toBeGreaterThan(0)
  expect(await soldLine(page, card, 'Hot stone massage')).toMatchObject({
    ...{ SalePrice: 117, CardAmount: 110 },
    credits: [{ EmployeeID, WorkCommission }],
  })
  // A use of this gift is worth 60 % of the first alternative's price of 85.
  expect((await soldLine(page, card, 'Neck and shoulder massage')).credits).toMatchObject([{ WorkCommission: 51 }])
  expect((await soldLine(page, card, 'Nails for a season')).credits).toMatchObject([{ SaleCommission: 240 }])
  expect(await audit(page)).toEqual([])
})

test('keeps a parked trial price, and goes on only once the card has loaded', async ({ page }) => {
  const card = await holdCards(page, { 1: 3 })
  await open(page, ONE_CARD, card)
  await plus(page, 'Hydrating facial')
  await tap(page, 'Next')
  await expect(bar(page)).toContainText('$107.00')
  await line(page, 'Hydrating facial').getByRole('switch').click()
  await expect(bar(page)).not.toContainText('$107.00')
  const due = await bar(page).locator('.summary').innerText()
  await park(page)

  // Set up only now, after the card's page has loaded normally and the order is parked. The
  // request that gets lost is the one made on resuming.
  await loseRequest(page, 'App_V2DebitCardSelect')
  await resume(page)
  await expect(front(page).getByRole('button', { name: 'Try again' })).toBeVisible()
  await expect(front(page).getByRole('button', { name: 'Next' })).toBeDisabled()
  await expect(bar(page)).not.toContainText('$')
  await front(page).getByRole('button', { name: 'Try again' }).click()
  await expect(bar(page).locator('.summary')).toHaveText(due)
})

test('takes over the cart of a single sale, at the card’s price', async ({ page }) => {
  const card = await holdCards(page, { 1: 200 })
  await open(page, 'order_outsider_add_index', { MemberID: card.MemberID, UserName: card.UserName })
  await plus(page, 'Hydrating facial')
  await page.getByRole('button', { name: card.UserName.slice(0, 6) }).click()
  await front(page).getByRole('searchbox').fill(card.UserName)
  await front(page).locator('.member').filter({ hasText: card.UserName }).first().click()
  await front(page).getByText('Willow Card').click()
  await expect(bar(page)).toContainText(/Card deduction\s*\$99.00.*Balance\s*\$101.00/)
})

test('credits by station and sends the customer’s signature', async ({ page }) => {
  const card = await holdCards(page, { 1: 200 })
  await post(page, 'APP_MerchantConfigModify', { Code: ['WorkCommissionType', 'ConsumeSignature'], Value: [2, 1] })
  const posts = postsOf(page, 'App_V2DebitCardConsume')
  await open(page, ONE_CARD, card)
  await plus(page, 'Blowout')
  await front(page).getByRole('dialog').getByRole('listitem').getByRole('button').first().click()
  await tap(page, 'Confirm')
  await tap(page, 'Next')
  await chooseFromMenu(page, 'Sign')
  const pad = front(page).locator('canvas')
  await pad.dragTo(pad, { sourcePosition: { x: 40, y: 40 }, targetPosition: { x: 200, y: 160 } })
  await tap(page, 'Confirm')
  await expect(pad).toBeHidden()
  await submit(page)
  expect(posts).toMatchObject([{ ServiceEmployeeWorkStationType: [1], SignaturePicUrl: expect.stringMatching(/.png/) }])
})

test('spreads an order over two cards, and goes on with what another phone has left on them', async ({ page }) => {
  // For a facial of 99, the 30 of tier 1 goes first, then 69 of the 100 in tier 2, which leaves
  // [0, 31].
  const card = await holdCards(page, { 1: 30, 2: 100 })
  await open(page, 'order_debitcard_consume_v2_index', card)
  await row(page, 'Hydrating facial').click()
  await tap(page, 'Next')
  await expect(bar(page)).toContainText(/Card deduction\s*\$99.00/)
  const posts = postsOf(page, 'App_V2DebitCardConsume')
  await loseRequest(page, 'App_V2DebitCardConsume')
  await tap(page, 'Submit')
  await answer(page, 'OK')

  // The lost request was still collected, so its content can be sent again as another phone's
  // order. A SubmitNO of its own keeps it apart from the order that the page goes on to submit.
  await post(page, 'App_V2DebitCardConsume', { ...posts[0], SubmitNO: 'of-another-phone' })
  expect(await balancesOf(page, card)).toEqual([0, 31])
  await tap(page, 'Submit')
  await expect(page.getByText('The balance of this card is too low.')).toBeVisible()
  expect([await balancesOf(page, card), await audit(page)]).toEqual([[0, 31], []])

  await expect(bar(page)).toContainText(/Card deduction\s*\$31.00.*Amount due/)
  await tap(page, 'Next')
  await tap(page, 'Submit')
  // The order now differs from the one submitted first, whose fate the page couldn't learn, so it
  // asks before it sends this one. The 31 that was left is then taken as well.
  await answer(page, 'Submit anyway')
  await expect(page.getByText("'s prepaid card was redeemed successfully")).toBeVisible()
  expect([await balancesOf(page, card), await audit(page)]).toEqual([[0, 0], []])
})

test('a resumed order that turns out to be recorded leaves the list of parked orders', async ({ page }) => {
  const card = await holdCards(page, { 1: 300 })
  // A backend may send `null` for an empty list.
  await page.route('**/App_V2DebitCardSelect?*', async (route) => {
    const json = await (await route.fetch()).json()
    await route.fulfill({ json: { ...json, data: { ...json.data, $5: null, $6: null, $7: null } } })
  })
  await open(page, ONE_CARD, card)
  await plus(page, 'Hydrating facial')
  await park(page)
  await resume(page)
  await tap(page, 'Next')
  await loseAnswer(page, 'App_V2DebitCardConsume')
  await tap(page, 'Submit')
  await answer(page)
  await answer(page, 'OK')

  await edit(page, 'Hydrating facial', 'Surcharge/discount', '5')
  await tap(page, 'Submit')
  await answer(page)
  await answer(page, 'Submit anyway')
  await answer(page, 'OK')
  await expect(front(page).getByText('No parked orders')).toBeVisible()
  // 300 - 99 = 201: the first submission was recorded although its answer got lost. Had the
  // changed order, with 5 more, been booked as well, another 104 would be gone.
  expect(await balancesOf(page, card)).toEqual([201])
})

test('the card chooser shows what an order has taken that still waits for the phone', async ({ page }) => {
  await logInAs(page, accounts.beauty.owner)
  const { storeID: StoreID } = await currentSession(page)
  const member = (await ask(page, 'App_V2AllMember')).find(({ CardsUsableTotal }) => !CardsUsableTotal)
  await post(page, 'App_V2QuickDebitCardAdd', { StoreID, MemberID: member.MemberID, Amount: 5, xianjin: 5 })
  const chooser = await open(page, 'order_card_consume_select_index', member)
  await chooser.getByRole('button', { name: '¥5.00' }).click()
  await front(page).getByRole('button', { name: '+' }).first().click()
  await tap(page, 'Next')
  await tap(page, 'Next')
  const due = await front(page).getByLabel('Cash').inputValue()
  await front(page).getByLabel('Cash').fill('0')
  await front(page).getByLabel('QR payment').fill(due)
  await tap(page, 'Submit')
  await answer(page)
  await expect.poll(() => windows(page)).toContain('order_qrcode_pay_reverseScan')
  await expect.poll(() => windows(page)).not.toContain(ONE_CARD)
  // Addresses the chooser by its frame's title, because the QR window is in front of it. Being
  // attached is enough to ask for, as a window behind another needn't be visible.
  const behind = page.frameLocator('iframe[title=order_card_consume_select_index]')
  await expect(behind.getByText('No cards or packages')).toBeAttached()
})
