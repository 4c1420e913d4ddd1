/*
 * Drives the pages that sell prepaid cards and session packages, and those that use a package up,
 * with accounts of the demo backend. newcomer finds a member without cards, so that balances start
 * from nothing; sellPackage books a package directly where just its use is tested. A sale goes
 * from picking a tier or package, over its content, to the payment, and the tests then compare
 * texts, collected posts and records. Some of them lose a request or an answer, or let someone
 * else act at a chosen moment, so the order in which routes, collectors and taps come matters.
 */
import { accounts } from '@/demo-backend/accounts'
import {
  answer,
  ask,
  askRecord,
  audit,
  colleague,
  currentSession,
  expect,
  front,
  HOME,
  inPage,
  logInAs,
  loseAnswer,
  loseRequest,
  open,
  pickMember,
  post,
  postsOf,
  pressBack,
  tap,
  test,
  toast,
  windows,
  type Page,
} from '../support'
import { sellPackage } from './packages'
import { acknowledge, bar, creditsOf, edit, line, row, setUses, ticked } from './steps'

const expectTitle = (page: Page, name: string) => expect(page.getByRole('heading', { name, exact: true })).toBeVisible()

/** A member without cards or packages. */
async function newcomer(page: Page) {
  const members = await ask(page, 'App_V2AllMember', { start: 0, length: 200 })
  // The total alone doesn't settle it: the member's prepaid cards are asked for as well, one
  // member at a time, and the first with none is taken. The error below tells a lack of test data
  // apart from a fault in a page.
  for (const member of members.filter(({ CardsUsableTotal }) => !CardsUsableTotal)) {
    if (!(await ask(page, 'APP_MemberDebitCard', { MemberID: member.MemberID })).length) return member
  }
  throw new Error('Every member has a card.')
}

test('sells a card with changed content, and tops up the same tier', async ({ page }) => {
  await logInAs(page, accounts.salon.owner)
  const member = await newcomer(page)
  const name = `${member.UserName} - ${member.Mobile}`
  const posts = postsOf(page, 'App_V2DebitCardOrderAdd')
  const chooseMember = async () => {
    await front(page).getByText('Customer name').click()
    await pickMember(page, member)
  }

  await open(page, 'order_debitcard_recharge_index')
  await chooseMember()
  await expect(front(page).getByText('No prepaid cards')).toBeVisible()
  await front(page).getByText('No suitable card?').click()
  await expect(row(page, '$200.00')).toBeVisible()
  await expectTitle(page, `Issue prepaid card for ${name}`)
  await tap(page, 'Next')
  await expect(front(page).getByText('Select a prepaid card first')).toBeVisible()
  await row(page, '$200.00').click()
  await row(page, '$500.00').click()
  await expect(ticked(page)).toHaveCount(1)
  await tap(page, 'Next')

  await front(page).getByText('Edit card contents').click()
  // An empty amount can be left in the editor. It is refused only on going on, with the card's
  // name in the message.
  await front(page).getByLabel('Top-up amount').fill('')
  await pressBack(page)
  await tap(page, 'Next')
  await expect(toast(page, 'Willow Card: Enter the top-up amount')).toBeVisible()
  await front(page).getByText('Edit card contents').click()
  await front(page).getByLabel('Top-up amount').fill('600.10')
  await setUses(page, 'Add or edit complimentary benefits', '2')
  // Of the 600.10, 200 stays owed, so 400.10 is due now. Cash of 400 is refused below, even though
  // it is just 0.10 short.
  await edit(page, 'Willow Card', 'Amount owed', '200')
  await expect(bar(page)).toContainText('400.10')
  await tap(page, 'Next')
  await front(page).getByLabel('Cash').fill('400')
  await tap(page, 'Submit')
  await expect(toast(page, 'Payment amount must equal 400.1')).toBeVisible()
  await front(page).getByLabel('Cash').fill('400.1')
  await tap(page, 'Submit')
  await acknowledge(page, `Top-up completed for ${name}`)
  // A single entry also shows that the refused payment of 400 sent nothing. The tier goes out as
  // DebitCardIdx 2, and the changed number of gifts as Project_Number, tied to the same tier by
  // Project_CardIdx.
  expect(posts).toMatchObject([{ DebitCardIdx: 2, IsCustom: 1, Project_Number: [2], Project_CardIdx: [2] }])

  await chooseMember()
  // 600.10 plus 50 from the tier. The 200 still owed doesn't lower the balance.
  await expect(front(page).getByText('650.10')).toBeVisible()
  await tap(page, 'Top up')
  await expect(ticked(page)).toContainText('$500.00')
  await tap(page, 'Next')
  await tap(page, 'Next')
  await tap(page, 'Submit')
  await acknowledge(page, 'Top-up completed')

  // 650.10 + 500 + 50 = 1200.10, in one entry: the same tier is topped up and no second one added.
  expect(await ask(page, 'APP_MemberDebitCard', { MemberID: member.MemberID })).toMatchObject([
    { Idx: 2, Amount: 1200.1 },
  ])
  // This tier earns 5 per cent of what is paid now.
  expect(await creditsOf(page, member.MemberID)).toEqual(expect.arrayContaining([20, 25]))
  expect(await audit(page)).toEqual([])
})

test('sells two packages, one with changed content, and uses it until it runs short', async ({ page }) => {
  await logInAs(page, accounts.salon.owner)
  const { MemberID, UserName } = await newcomer(page)
  await open(page, 'order_times_add_index', { MemberID, UserName })
  await row(page, 'Nails for a season').click()
  await row(page, 'Glow gift set').click()
  await tap(page, 'Next')
  await front(page).getByText('Edit card contents').first().click()
  await front(page).getByLabel('Sale price').fill('')
  await pressBack(page)
  await tap(page, 'Next')
  await expect(toast(page, 'Nails for a season: Enter the sale price')).toBeVisible()
  await front(page).getByText('Edit card contents').first().click()
  await front(page).getByLabel('Sale price').fill('240')
  await setUses(page, 'Edit package contents', '3')
  // 265 - 15 = 250 for the gift set and 240 for the other package make the 490 expected as cash.
  // The discount is refused until there are notes.
  await edit(page, 'Glow gift set', 'Surcharge/discount', '-15')
  await tap(page, 'Next')
  await expect(page.getByText('[Glow gift set] has a discount')).toBeVisible()
  await edit(page, 'Glow gift set', 'Notes', 'Second package')
  await tap(page, 'Next')
  await expect(front(page).getByLabel('Cash')).toHaveValue('490')
  await tap(page, 'Submit')
  await acknowledge(page, 'Session package opened successfully')
  await expect.poll(() => windows(page)).toEqual(['root'])

  await open(page, 'order_card_consume_select_index', { MemberID, UserName })
  // Starts from the card chooser and ends on the review. `left` is checked before the row is
  // ticked, and `name` is the alternative chosen in the dialog. Both alternatives draw on the same
  // number of uses, so two gel manicures leave one classic.
  async function takeManicure(name: string, left: number) {
    await front(page).getByText('Nails for a season').click()
    await expect(row(page, 'Gel manicure')).toContainText(`x ${left} uses`)
    await row(page, 'Gel manicure').click()
    await front(page).getByRole('dialog').getByText(name).click()
    await tap(page, 'Next')
  }
  const submit = async () => {
    await tap(page, 'Submit')
    await answer(page)
  }

  await takeManicure('Gel manicure', 3)
  // Three uses are there, so 4 is refused, and the dialog stays open for the 2 that is entered
  // instead.
  await edit(page, 'Gel manicure', 'Quantity', '4')
  await expect(toast(page, 'Maximum quantity: 3')).toBeVisible()
  await front(page).getByRole('dialog').getByRole('textbox').fill('2')
  await pressBack(page)
  const posts = postsOf(page, 'App_V2TimesConsume')
  await submit()
  await acknowledge(page, `${UserName} session package redeemed`)

  // Another phone takes the last use while this one still shows it.
  await takeManicure('Classic manicure', 1)
  // Repeats the first use with a quantity of 1 instead of 2, and with 19 instead of 38 as
  // commission. That leaves no use for the classic manicure already on this phone's review.
  await post(page, 'App_V2TimesConsume', {
    ...posts[0],
    SubmitNO: undefined,
    TimesServiceQty: [1],
    TimesServiceEmployeeWorkCommission: [19],
  })
  await submit()
  await expect(toast(page, 'there are not enough uses left')).toBeVisible()
  await tap(page, 'Delete')
  await answer(page)
  await expect(bar(page)).toContainText('Selected 0 items')
  // Going back to the chooser and opening the package again shows the new state: the manicures are
  // gone, and just the removal, which has no limit, is still offered.
  await pressBack(page)
  await front(page).getByText('Nails for a season').click()
  await expect(front(page).getByRole('checkbox')).toHaveText([/Gel removal\s*Unlimited uses/])

  // Each package earns its price, and each manicure 19.
  expect(await creditsOf(page, MemberID)).toEqual(expect.arrayContaining([240, 250, 38, 19]))
  expect(await audit(page)).toEqual([])
})

test('a top-up keeps the tier that the user was quicker to pick, until the cards have changed', async ({ page }) => {
  // The clock is installed before the app loads, so that the timers the pages start are under the
  // test's control.
  await page.clock.install()
  await logInAs(page, accounts.salon.owner)
  const [{ CardID }] = await ask(page, 'APP_V2MDebitCard', { Tag: 0 })
  const { MemberID, UserName } = await newcomer(page)
  // Stop the clock while the tiers load, so that the page can't pick before the user does.
  await page.route(
    '**/App_V2DebitCardDos*',
    async (route) => {
      // Moves the page's clock 5 seconds ahead and stops it there, before the request goes on.
      // Timers set once the tiers arrive then wait for runFor.
      await page.clock.pauseAt((await page.evaluate(() => Date.now())) + 5000)
      await route.continue()
    },
    { times: 1 },
  )
  await open(page, 'order_debitcard_add_index', { MemberID, UserName, Recharge_CardID: CardID })
  await row(page, '$1,000.00').dispatchEvent('click')
  // Gives the page's own pick the time to happen. It must leave the user's $1,000.00 alone.
  await page.clock.runFor(2000)
  await page.clock.resume()
  await expect(ticked(page)).toContainText('$1,000.00')

  await tap(page, 'Add')
  await expectTitle(page, 'Prepaid cards')
  // Tells the page behind that the cards have changed. It drops the user's pick, and once 2 more
  // seconds have run it chooses $200.00 by itself.
  await inPage(page, HOME, (shell) => shell.events.send('reload_order_debitcard_add'))
  await pressBack(page)
  await expect(row(page, '$1,000.00')).not.toBeChecked()
  await page.clock.runFor(2000)
  await expect(ticked(page)).toContainText('$200.00')
})

test('asks before another tier is sold while the first one may be recorded', async ({ page }) => {
  await logInAs(page, accounts.salon.owner)
  const { MemberID, UserName } = await newcomer(page)
  const posts = postsOf(page, 'App_V2DebitCardOrderAdd')
  await open(page, 'order_debitcard_add_index', { MemberID, UserName })
  async function sell(tier: string) {
    await row(page, tier).click()
    await tap(page, 'Next')
    await tap(page, 'Next')
    await tap(page, 'Submit')
  }
  // The sale reaches the backend and just its answer is lost, so the member has one card at the
  // end although the page couldn't confirm it.
  await loseAnswer(page, 'App_V2DebitCardOrderAdd')
  await sell('$200.00')
  await answer(page, 'OK')
  await pressBack(page)
  await pressBack(page)
  await sell('$500.00')
  await expect(page.getByText('This differs from what you submitted before')).toBeVisible()
  await answer(page, 'Cancel')
  expect(posts).toHaveLength(1)
  expect(await ask(page, 'APP_MemberDebitCard', { MemberID })).toHaveLength(1)
})

test('a QR part is handed over to its collection', async ({ page }) => {
  await logInAs(page, accounts.beauty.owner)
  const { MemberID, UserName } = await newcomer(page)
  await open(page, 'order_times_add_index', { MemberID, UserName })
  await front(page).getByRole('checkbox').first().click()
  await tap(page, 'Next')
  await tap(page, 'Next')
  const cash = front(page).getByLabel('Cash')
  // Moves 50 from cash to the QR payment, so that the sum still equals what is due.
  await cash.fill(String(Number(await cash.inputValue()) - 50))
  await front(page).getByLabel('QR payment').fill('50')
  await tap(page, 'Submit')
  await expect.poll(() => windows(page)).toEqual(['root', 'order_qrcode_pay_reverseScan'])
})

test('the cards of one member are not offered for the next, whose cards fail to load', async ({ page }) => {
  await logInAs(page, accounts.salon.owner)
  const members = await ask(page, 'App_V2AllMember', { start: 0, length: 50 })
  const holder = members.find(({ DebitCard_Balance }) => DebitCard_Balance > 0)
  await open(page, 'order_debitcard_recharge_index')
  await front(page).getByText('Customer name').click()
  await pickMember(page, holder)
  await expect(front(page).getByText('Balance history').first()).toBeVisible()

  // newcomer asks for APP_MemberDebitCard itself, so the loss is set up after it. Otherwise the
  // lost request could be one of these and not the page's.
  const other = await newcomer(page)
  await loseRequest(page, 'APP_MemberDebitCard')
  await front(page).getByText('Customer name').click()
  await pickMember(page, other)
  // The holder's cards have to go, even though nothing has arrived to replace them.
  await expect(front(page).getByText('Balance history')).toHaveCount(0)
  await front(page)
    .getByRole('button', { name: /again|Retry/ })
    .click()
  await expect(front(page).getByText('No prepaid cards')).toBeVisible()
})

test('a cashier who may not sell to members sees their cards without a way to top them up', async ({ page }) => {
  await logInAs(page, accounts.salon.owner)
  const staff = await ask(page, 'APP_V2MEmployee', { Tag: 0 })
  const { EmployeeID } = staff.find(({ Mail }) => Mail === accounts.salon.employee)
  const record = await askRecord(page, 'APP_V2MEmployee', { EmployeeID })
  // Sends the whole record back with one permission changed, so that the other fields keep their
  // values. The employee signs in afterwards and so starts with the new permission.
  await post(page, 'EmployeeModify', { ...record, UpdateFlag: 'U', MemberConsume: 0 })

  await logInAs(page, accounts.salon.employee)
  const members = await ask(page, 'App_V2AllMember', { start: 0, length: 50 })
  await open(page, 'order_debitcard_recharge_index')
  await front(page).getByText('Customer name').click()
  await pickMember(
    page,
    members.find(({ DebitCard_Balance }) => DebitCard_Balance > 0),
  )
  await expect(front(page).getByText('Balance history').first()).toBeVisible()
  await expect(front(page).getByRole('button', { name: 'Top up' })).toHaveCount(0)
  await expect(front(page).getByText('No suitable card?')).toHaveCount(0)
})

test('a package use carries the customer’s signature where the merchant asks for one', async ({ page }) => {
  await logInAs(page, accounts.salon.owner)
  await page.route('**/App_V3TimesSelect*', async (route) => {
    const json = await (await route.fetch()).json()
    // Switches the signature on in the answer for the package alone, and leaves the merchant's
    // setting in the backend as it is.
    await route.fulfill({ json: { ...json, data: { ...json.data, ConsumeSignature: 1 } } })
  })
  await open(page, 'order_times_consume_index', await sellPackage(page, 'Glow gift set'))
  await front(page).getByRole('tab', { name: 'Products' }).click()
  await row(page, 'Vitamin C serum').click()
  await expect(page.getByRole('button', { name: 'More' })).toHaveCount(0)
  await tap(page, 'Next')
  await answer(page, 'More')
  await page.getByText('Signature', { exact: true }).click()
  const pad = front(page).locator('canvas')
  await pad.dragTo(pad, { sourcePosition: { x: 40, y: 40 }, targetPosition: { x: 120, y: 90 } })
  await tap(page, 'Confirm')
  await expect(pad).toBeHidden()

  const posts = postsOf(page, 'App_V2TimesConsume')
  await tap(page, 'Submit')
  await answer(page)
  await acknowledge(page, 'session package redeemed')
  expect(posts).toMatchObject([{ SignaturePicUrl: expect.stringMatching(/./), TimesGoodsQty: [1] }])
  expect(await audit(page)).toEqual([])
})

test('a use of a package that was lost isn’t taken for the one that a colleague has booked', async ({ page }) => {
  await logInAs(page, accounts.salon.owner)
  const held = await sellPackage(page, 'Six hydrating facials')
  const usesLeft = async () => Number((await askRecord(page, 'App_V3TimesSelect', held)).$1[0].Number)
  await open(page, 'order_times_consume_index', held)
  await row(page, 'Hydrating facial').click()
  await tap(page, 'Next')
  const submit = async () => {
    await tap(page, 'Submit')
    await answer(page)
  }
  const posts = postsOf(page, 'App_V2TimesConsume')
  await loseRequest(page, 'App_V2TimesConsume')
  const other = await colleague(page, accounts.salon.manager)
  // The page's own use got lost. When the page then reads the package again, the colleague books
  // the same use first, so the count has fallen from 6 to 5, just as if the lost use had arrived.
  // The page must not go by the count alone, and has to keep the line for another try.
  await page.route(
    '**/App_V3TimesSelect?*',
    async (route) => {
      await post(other, 'App_V2TimesConsume', { ...posts[0], SubmitNO: 'of-another-phone' })
      await route.continue()
    },
    { times: 1 },
  )
  await submit()
  await answer(page, 'OK')
  await expect.poll(usesLeft).toBe(5)
  await expect(line(page, 'Hydrating facial')).toBeVisible()
  await submit()
  await acknowledge(page, 'session package redeemed')
  expect([await usesLeft(), await audit(page)]).toEqual([4, []])
})

test('where work is shared by station, a package use asks who did it, and an earlier one gets its credit later', async ({
  page,
}) => {
  await logInAs(page, accounts.salon.owner)
  await post(page, 'APP_MerchantConfigModify', { Code: ['WorkCommissionType'], Value: [2] })
  const held = await sellPackage(page, 'Six hydrating facials')
  const posts = postsOf(page, 'App_V2TimesConsume')
  await open(page, 'order_times_consume_index', held)
  await row(page, 'Hydrating facial').click()
  await tap(page, 'Next')
  await tap(page, 'Submit')
  await expect(page.getByText('Add at least one staff member for [Hydrating facial]')).toBeVisible()
  await line(page, 'Hydrating facial').getByRole('button', { name: 'Staff member' }).click()
  await tap(page, 'Add senior technician')
  await front(page).getByRole('checkbox').first().click()
  await pressBack(page)
  await pressBack(page)
  await tap(page, 'Submit')
  await answer(page)
  await acknowledge(page, 'session package redeemed')
  expect(posts).toMatchObject([{ TimesServiceEmployeeWorkStationType: [1] }])

  const { storeID: StoreID } = await currentSession(page)
  // Leaves out the fields about staff, so that the same use can be posted as one for which nobody
  // has credit yet. It serves as the earlier use that gets its credit on the page opened next.
  const use = Object.fromEntries(
    Object.entries(posts[0]!).filter(([field]) => !field.startsWith('TimesServiceEmployee')),
  )
  const { OrderPaperNO: PaperNO } = await post(page, 'App_V2TimesConsume', { ...use, StoreID, SubmitNO: undefined })
  await open(page, 'order_modify_commission2_index', { PaperNO, Idx: 1 })
  await tap(page, 'Add another staff member')
  await front(page).getByRole('checkbox').first().click()
  await pressBack(page)
  await front(page).getByRole('radio', { name: 'Senior' }).click()
  await front(page).getByLabel('Value').first().fill('12')
  await tap(page, 'Save changes')
  await answer(page)
  await expect.poll(() => windows(page)).toEqual(['root'])
  expect((await askRecord(page, 'App_V2OrderCommission2', { PaperNO, OrderIdx: 1 })).$1).toMatchObject([
    { WorkStationType: 1, WorkCommission: 12 },
  ])
  expect(await audit(page)).toEqual([])
})

// Makes one test per role. `ways` is the number of Add buttons expected on each page, and 0 turns
// into "no" in the title.
for (const { who, ways } of [
  { who: 'owner', ways: 1 },
  { who: 'employee', ways: 0 },
] as const) {
  test(`an ${who} finds ${ways || 'no'} way to new products on the sale pages of cards and packages`, async ({
    page,
  }) => {
    await logInAs(page, accounts.salon[who])
    for (const name of ['order_debitcard_add_index', 'order_times_add_index']) {
      const { MemberID } = await newcomer(page)
      await open(page, name, { MemberID })
      // Waits for the products first, since a count of 0 would also pass on a page that is still
      // loading.
      await expect(front(page).getByRole('checkbox').first()).toBeVisible()
      await expect(front(page).getByRole('button', { name: 'Add', exact: true })).toHaveCount(ways)
      await pressBack(page)
    }
  })
}
