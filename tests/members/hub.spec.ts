/*
 * Drives the member page in a browser and checks it against what the backend holds. A test logs
 * in, finds or creates a suitable member through direct requests, opens the page and then works
 * with the locators below. These look in the front window, so the same locator searches another
 * document once a page opens on top. `expectOpened` needs a stack of just the root and the hub
 * plus the newly opened page, and restores it by going back, which lets loops call it again and
 * again. Direct posts play the part of changes made elsewhere, which the open page has not seen.
 */
import { accounts } from '@/demo-backend/accounts'
import type { ShellHost } from '@/shell/types'
import { answer, ask, askRecord, cardOwner, colleague, control, currentSession, expect, front, HOME } from '../support'
import { inPage, logInAs, loseRequest, open, pickMember, post, postsOf, pressBack, shown, tap } from '../support'
import { test, toast, windows, type Page } from '../support'
import { newMember, pickDay, recentServiceLog, saveAndConfirm } from './editing'
import { memberWithOpportunity } from './findRecords'
import { regular } from './hubMember'

const HUB = 'member_detail_index'
const { salon, beauty } = accounts

const button = (page: Page, name: string | RegExp) => front(page).getByRole('button', { name })
const tab = (page: Page, name: string) => front(page).getByRole('tab', { name })
/**
 * The label may match anywhere in the row, its value included, so it has to be distinctive among
 * the rows.
 */
const row = (page: Page, label: string) => front(page).locator('.fact').filter({ hasText: label })
const visits = (page: Page) => front(page).locator('.visit')
/**
 * Browsers can report fractions of a pixel; rounding lets two positions be compared with `toBe`.
 */
const scrolled = (page: Page) =>
  front(page)
    .locator('body')
    .evaluate(() => Math.round(scrollY))
/**
 * The callback runs in the browser and cannot see this scope, so `y` is passed as an argument.
 */
const scrollTo = (page: Page, y: number) =>
  front(page)
    .locator('body')
    .evaluate((_, y) => window.scrollTo(0, y), y)

/**
 * 1234.5 becomes 1,234.50. Two decimals are the minimum; a third one would be kept.
 */
const amountText = (amount: number) => amount.toLocaleString('en', { minimumFractionDigits: 2 })

/** Checks which page has opened over the hub, closes it and returns its parameters. */
async function expectOpened(page: Page, name: string, title?: string) {
  // The window opens some time after the tap, hence the polling. Comparing the whole stack also
  // fails a tap that opens a second page.
  await expect.poll(() => windows(page)).toEqual(['root', HUB, name])
  // Several headings may carry the same text, and Playwright refuses to assert on more than one
  // match, so the last in the document is taken.
  if (title) await expect(page.getByRole('heading', { name: title, exact: true }).last()).toBeVisible()
  // The shell in the parent window holds the parameters for each framed window. They have to be
  // read before Back closes the page.
  const parameters = await front(page)
    .getByRole('main')
    .first()
    .evaluate(() => (window.parent as ShellHost).shellOf?.(window)?.page.pageParam)
  await pressBack(page)
  await expect.poll(() => windows(page)).toEqual(['root', HUB])
  return parameters
}

/** Answers the order history with so many visits, each with one unpaid service. */
async function answerVisits(page: Page, MemberID: string, count: number) {
  await page.route('**/App_MemberOrderList_v3?*', (route) => {
    // With 14 visits a request from 0 gets the 30th down to the 21st. A request from 10 is cut
    // from index 9, so it gets the 21st once more and then the 20th to the 17th. Counts above 21
    // would produce days of one digit.
    const start = Number(new URL(route.request().url()).searchParams.get('start'))
    // A sale after the first page has pushed all visits down by one.
    const days = Array.from({ length: count }, (_, index) => `2025-03-${30 - index}`).slice(Math.max(0, start - 1))
    const $1 = days.slice(0, 10).map((ChargeDay) => ({ ChargeDay, MemberID, StoreDesc: 'Elm', CreateDate: ChargeDay }))
    // The day doubles as the order number, which ties one service to each visit and gives a
    // repeated visit the same keys both times.
    const $2 = $1.map(({ ChargeDay }) => ({ ChargeDay, PaperNO: ChargeDay, Idx: 1, RelContentName: 'Cut', Tag: 20 }))
    return route.fulfill({ json: { success: true, data: { $1, $2 } } })
  })
}

test('a phone that is picked up shows what a colleague has taken from the card, where it was left', async ({
  page,
}) => {
  await logInAs(page, salon.owner)
  const { member, card } = await cardOwner(page)
  await open(page, HUB, { MemberID: member.MemberID })
  const balance = button(page, 'Prepaid balance')
  await expect(balance).toContainText(amountText(card.Amount))
  await tab(page, 'Profile').click()
  await row(page, 'Birthday').click()
  await expect(front(page).getByRole('dialog')).toBeVisible()
  const place = await scrolled(page)
  // At 0 the comparison at the end would also hold for a page that had jumped to the top.
  expect(place).toBeGreaterThan(0)

  // The colleague works in a browser context of their own, so the sale reaches the first page only
  // through the backend.
  const phone = await colleague(page, salon.manager)
  await open(phone, 'order_quickOrder_index')
  await front(phone).getByText('Customer name').click()
  await pickMember(phone, member)
  await front(phone).getByLabel('Payment amount').fill('10')
  await front(phone).getByRole('switch').click()
  await tap(phone, 'Submit')
  await answer(phone)
  await expect.poll(() => windows(phone)).toEqual(['root'])
  await phone.context().close()

  // The first resume loses its request: the error is shown and the old balance stays. The second
  // one gets through. With 500.00 on the card, the page shows 500.00 after the first and 490.00
  // after the second.
  await loseRequest(page, 'APP_V2MemberDetail')
  await control(page, (controls) => controls.resume())
  await expect(toast(page, 'Network error')).toBeVisible()
  await expect(balance).toContainText(amountText(card.Amount))
  await control(page, (controls) => controls.resume())
  await expect(balance).toContainText(amountText(card.Amount - 10))
  // The reload must leave the birthday dialog open and the page where it was scrolled to.
  await expect(front(page).getByRole('dialog')).toBeVisible()
  expect(await scrolled(page)).toBe(place)
})

test('each sale and each row of the profile opens its page for the member', async ({ page, context }) => {
  // Triples the time limit, as the test opens and closes one page after another.
  test.slow()
  // Without these permissions the browser may refuse the page's copying and the reading of the
  // clipboard below.
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  await logInAs(page, salon.owner)
  const { MemberID, UserName, Mobile, DebitCard_Balance } = await regular(page)
  await open(page, HUB, { MemberID })
  await expect(button(page, 'Prepaid balance')).toContainText(`$${amountText(DebitCard_Balance)}`)
  await tap(page, 'Copy number')
  await expect(front(page).getByText('Copied')).toBeVisible()
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe(`+${Mobile}`)

  for (const [label, name, title] of [
    ['Top up prepaid card', 'order_debitcard_add_index', undefined],
    ['Open session package', 'order_times_add_index', undefined],
    ['One-time purchase', 'order_outsider_add_index', undefined],
    ['Redeem card', 'order_card_consume_select_index', `Select a card for ${UserName}`],
  ] as const) {
    await tap(page, label)
    // The comparison is exact, so a missing or an additional parameter fails. Where the title is
    // undefined, only the window name and the parameters are checked.
    expect(await expectOpened(page, name, title)).toEqual({ MemberID, UserName, Mobile })
  }

  // Tapping the points has to switch to the Profile tab, where the rows of the next loop are
  // found.
  await button(page, 'Member points').click()
  await expect(tab(page, 'Profile')).toHaveAttribute('aria-selected', 'true')
  for (const [label, name, title] of [
    ['Notes', 'member_detail_modify', `Edit ${UserName}’s profile`],
    ['Customer profile', 'member_detail_tags', `${UserName}’s customer profile`],
    ['Body metrics', 'member_detail_bodyDesc_index', `${UserName}’s body metrics`],
    ['Member benefits', 'member_detail_grade_index', `Edit ${UserName}’s benefits`],
  ] as const) {
    await row(page, label).click()
    // Only the member is pinned down here; these pages may be given further parameters.
    expect(await expectOpened(page, name, title)).toMatchObject({ MemberID })
  }

  await tab(page, 'Cards & packages').click()
  // The first card from the backend is compared with the first button on the tab, so both must
  // list the cards in the same order.
  const [timesCard] = (await askRecord(page, 'APP_V2MemberDetail', { MemberID })).$2
  await button(page, 'Usage details').first().click()
  expect(await expectOpened(page, 'member_times_log_index', timesCard.CardDesc)).toEqual({
    MemberID,
    CardPaperNO: timesCard.PaperNO,
  })
  await button(page, 'View original sale').first().click()
  await expect(front(page).getByText(timesCard.CardDesc).first()).toBeVisible()
  await expectOpened(page, 'order_detail_index', 'Order Details')
})

test('titles have words for a member without a name', async ({ page }) => {
  await logInAs(page, salon.owner)
  const [{ MemberID }] = await ask(page, 'App_V2AllMember', { start: 0, length: 1 })
  await post(page, 'APP_MemberModify', { MemberID, UserName: '' })
  await open(page, 'order_member_consume_select_index')
  // The first article is taken to be the member just renamed, which holds as long as this page
  // lists members in the same order as the request above.
  const nameless = front(page).getByRole('article').first()
  await nameless.getByRole('button', { name: 'Sell Session Package' }).click()
  await expect(page.getByRole('heading', { name: 'Open a session package for Unnamed member' })).toBeVisible()
  await pressBack(page)
  await nameless.getByRole('button', { name: 'Unnamed member' }).click()
  await expect(page.getByRole('heading', { name: 'Unnamed member', exact: true })).toBeVisible()
  await tap(page, 'Top up prepaid card')
  await expect(page.getByRole('heading', { name: 'Open a prepaid card for Unnamed member' })).toBeVisible()
})

test('the points are changed from what a colleague’s sale has made of them', async ({ page }) => {
  await logInAs(page, salon.owner)
  const { MemberID } = await newMember(page)
  await open(page, HUB, { MemberID })
  await tab(page, 'Profile').click()
  await expect(row(page, 'Member points')).toContainText('0.00')
  // Changed behind the page's back, after it has shown 0.00. The prompt can offer 30 only if the
  // page asks for the points anew when the row is tapped.
  await post(page, 'APP_MemberModify', { MemberID, Points: 30 })
  // Two quick taps must lead to one prompt: after a single Cancel no dialog may be left.
  await row(page, 'Member points').dblclick()
  await expect(page.getByRole('alertdialog').locator('input')).toHaveValue('30')
  await answer(page, 'Cancel')
  await expect(page.getByRole('alertdialog')).toHaveCount(0)
})

test('points and birthday are changed in place, and an emptied prompt saves nothing', async ({ page }) => {
  await logInAs(page, salon.owner)
  const posts = postsOf(page, 'APP_MemberModify')
  const numbered = postsOf(page, 'MemberPaperGen')
  await open(page, HUB, await newMember(page, { Birth: '1984-02-20' }))
  await expect(front(page).getByText('Joined today')).toBeVisible()
  await expect(front(page).getByText('No order history')).toBeVisible()
  await tab(page, 'Profile').click()

  // The empty entry goes first. Had it been posted as well, the list of posts checked after the
  // loop would hold two items instead of one.
  for (const typed of ['', '120.5']) {
    await row(page, 'Member points').click()
    await page.getByRole('alertdialog').locator('input').fill(typed)
    await answer(page)
    if (!typed) await expect(toast(page, 'Enter the points as a number')).toBeVisible()
  }
  await expect(row(page, 'Member points')).toContainText('120.50')
  // The points are sent as typed, as text, while the row shows them with two decimals.
  expect(posts).toMatchObject([{ Points: '120.5', ModifyMemo: '手机端修改积分' }])

  await expect(front(page).getByText('Done')).toBeHidden()
  await row(page, 'Birthday').click()
  await pickDay(page, '1984-02-01')
  await answer(page, 'Cancel')
  await expect(row(page, 'Birthday')).toContainText('1984-02-20')
  await row(page, 'Birthday').click()
  // No day is picked this time, so the picker must still hold 1984-02-01 from the attempt that was
  // cancelled.
  await tap(page, 'Confirm')
  await answer(page)
  await expect(row(page, 'Birthday')).toContainText('1984-02-01')
  expect(numbered).toHaveLength(1)
})

test('a visit opens its orders, and its log is edited without opening them', async ({ page }) => {
  await logInAs(page, salon.owner)
  const { MemberID, ChargeDay } = await recentServiceLog(page)
  await open(page, HUB, { MemberID })
  const log = front(page).getByRole('article', { name: 'Service log' }).first()
  await log.getByRole('button', { name: 'Edit' }).click()
  // The order page must not be in the stack: a tap on Edit inside the visit may not count as a tap
  // on the visit too.
  await expect.poll(() => windows(page)).toEqual(['root', HUB, 'member_service_log_modify'])
  await front(page).getByRole('textbox').fill('Prefers the quiet room.')
  await saveAndConfirm(page)
  await expect(page.getByText('Service care log saved')).toBeVisible()
  await answer(page)
  await expect(log).toContainText('Prefers the quiet room.')

  // The position counts from the top left corner of the visit. By default Playwright clicks the
  // centre, wherever that falls in a visit that also contains its log.
  await visits(page)
    .filter({ hasText: 'quiet room' })
    .click({ position: { x: 150, y: 70 } })
  expect(await expectOpened(page, 'order_detail_index', 'Order Details')).toEqual({ MemberID, ChargeDay })
})

test('calling, a signature, a follow-up log and the opportunities each open only their own page', async ({ page }) => {
  await logInAs(page, salon.owner)
  const { MemberID } = await memberWithOpportunity(page)
  const ChargeDay = '2025-03-01'
  const key = { PaperNO: 'T1', EmployeeID: 'E1', RelPaperNO: 'P1', Idx: 2, RelContentID: 'S1', Type: 3 }
  // These fields and an empty `Pics` are all that the editing page may receive. `RowID`,
  // `ChargeDay` and `CanModify`, added to the row below, must not be passed on.
  const followUp = { ...key, TrackDate: '2025-03-02', TrackMemo: 'No answer' }
  const SignaturePicUrl = '/assets/images/home_toolbar_v2/kh_member_add_index.svg'
  const history = {
    $1: [{ ChargeDay, StoreDesc: 'Elm', SignaturePicUrl }],
    $2: [{ ChargeDay, PaperNO: 'P1', Idx: 2, RelContentName: 'Cut', Discount: '' }],
    $5: [{ ...followUp, RowID: 1, ChargeDay, CanModify: '1' }],
  }
  await page.route('**/App_MemberOrderList_v3?*', (route) => route.fulfill({ json: { success: true, data: history } }))
  const hub = await open(page, HUB, { MemberID })
  // Waiting for the service first matters: on a page still loading, the check that there is no
  // discount text would pass for nothing.
  await expect(visits(page)).toContainText('Cut')
  await expect(visits(page)).not.toContainText('of original price')

  await tap(page, 'Call')
  const { Mobile } = await askRecord(page, 'APP_V2MemberDetail', { MemberID })
  await expect(page.getByRole('alertdialog')).toContainText(`+${Mobile}`)
  await answer(page, 'Cancel')

  await tap(page, 'View signature')
  const viewer = shown(page, 'cutsom_imagePreview_index')
  await expect(viewer.locator(`img[src$="${SignaturePicUrl}"]`)).toBeVisible()
  await pressBack(page)
  // The viewer's frame has to be gone first, because the stack is read just once on the next line,
  // without polling.
  await expect(page.locator('iframe[title=cutsom_imagePreview_index]')).toHaveCount(0)
  expect(await windows(page)).toEqual(['root', HUB])

  await hub.getByRole('article', { name: 'After-sales log' }).getByRole('button', { name: 'Edit' }).click()
  expect(await expectOpened(page, 'member_track_log_modify', 'Edit After-sales log')).toEqual({ ...followUp, Pics: [] })

  await tab(page, 'Profile').click()
  await row(page, 'Customer follow-up').click()
  await expect(front(page).getByText('Estimated deal value').first()).toBeVisible()
  expect(await expectOpened(page, 'member_detail_opportunity')).toMatchObject({ MemberID })
})

test('a visit that comes on two pages is listed once, here and on the page of its own', async ({ page }) => {
  await logInAs(page, salon.owner)
  const member = await newMember(page)
  await answerVisits(page, member.MemberID, 14)
  // The hub shows no unpaid marks, while the page of its own shows one for each of the 14 visits.
  for (const [name, unpaidMarks] of [
    [HUB, 0],
    ['member_order_list_index', 14],
  ] as const) {
    await open(page, name, member)
    // `nth` counts from 0, so this waits for the tenth visit, the last one of the first answer,
    // before scrolling on.
    await visits(page).nth(9).scrollIntoViewIfNeeded()
    // The browser stops at the end of the page, so any large number will do.
    await scrollTo(page, 9999)
    await expect(front(page).getByText('No more results')).toBeVisible()
    // The two answers carry 10 and 5 visits. The 21st is in both, which leaves 14 to be listed.
    await expect(front(page).getByText('Cut')).toHaveCount(14)
    await expect(front(page).getByText('Unpaid', { exact: true })).toHaveCount(unpaidMarks)
  }
})

test('nothing jumps when tabs are switched or the member is reloaded', async ({ page }) => {
  await logInAs(page, salon.owner)
  const { MemberID } = await regular(page)
  await open(page, HUB, { MemberID })
  await expect(visits(page).first()).toBeVisible()
  await scrollTo(page, 900)
  await expect(tab(page, 'Insights')).toBeInViewport()
  const bar = await tab(page, 'Insights').boundingBox()

  // Playwright's own taps first scroll the page while the strip of tabs still slides.
  const switchTo = (name: string) => tab(page, name).evaluate((title: HTMLElement) => title.click())
  await switchTo('Insights')
  await expect(row(page, 'Spend in the past year')).toBeInViewport()
  // A precision of -0.5 allows a difference below 10^0.5 / 2, about 1.6 pixels, so rounding passes
  // but a visible jump does not.
  expect((await tab(page, 'Insights').boundingBox())?.y).toBeCloseTo(bar!.y, -0.5)
  await switchTo('Order history')
  // Each tab keeps its own place: the order history returns to the 900 it was left at.
  await expect.poll(() => scrolled(page)).toBe(900)

  await post(page, 'APP_MemberModify', { MemberID, Points: 7 })
  // The post alone does not touch the open page; this event, sent from the home window, makes it
  // load the member again.
  await inPage(page, HOME, (shell) => shell.events.send('reload_MemberDetail'))
  await expect(button(page, 'Member points')).toContainText('7.00')
  expect(await scrolled(page)).toBe(900)

  await post(page, 'APP_MemberModify', { MemberID, UserName: 'Ann Ames' })
  await inPage(page, HOME, (shell) => shell.events.send('reload_MemberDetail'))
  await expect(page).toHaveTitle('Ann Ames')
})

test('an employee without the rights sees a masked number and can neither sell nor edit', async ({ page }) => {
  // This first login serves only to learn the employee's IDs from the session. The owner then
  // withdraws the right, and the employee logs in again afterwards.
  await logInAs(page, beauty.employee)
  const { userID: EmployeeID, storeID: StoreID, roleID: RoleID } = await currentSession(page)
  await logInAs(page, beauty.owner)
  // Read as the owner, who gets the full number. It is needed below to prove that the employee's
  // page does not contain it.
  const { MemberID, Mobile, Mobile2 } = await regular(page)
  const employee = { EmployeeID, RoleID, StoreID, StoreIDS: [StoreID], Tag: 0 }
  await post(page, 'EmployeeModify', { UpdateFlag: 'U', ...employee, MemberConsume: 0 })

  await logInAs(page, beauty.employee)
  const hub = await open(page, HUB, { MemberID })
  await expect(hub.getByText(Mobile2)).toBeVisible()
  await tab(page, 'Profile').click()
  await expect(row(page, 'Mobile number')).toContainText(Mobile2)
  await expect(hub.getByText(Mobile)).toHaveCount(0)
  // One pattern covers all the actions, so a single button of this kind fails the test.
  await expect(button(page, /Copy|Call|Edit|Redeem|purchase|Top up|Notes|benefits|Birthday/)).toHaveCount(0)
  await tab(page, 'Cards & packages').click()
  await expect(button(page, 'Balance transactions').first()).toBeVisible()

  // Hiding the buttons is not enough: the backend must refuse the same changes when they are
  // posted without the page.
  for (const [name, form] of [
    ['App_V2ModifyMember', { Birth: '1990-01-01' }],
    ['App_V2ModifyMember', { GradeNO: '' }],
    ['APP_MemberModify', { UserName: 'Nobody' }],
    ['App_V2DebitCardOrderAdd', { StoreID }],
  ] as const) {
    await expect(post(page, name, { MemberID, ...form })).rejects.toThrow('You have no right to do this.')
  }
})

test('failed loads offer to try again, and never pass for a member without money or visits', async ({ page }) => {
  await logInAs(page, salon.owner)
  const { MemberID, UserName } = await regular(page)
  await loseRequest(page, 'APP_V2MemberDetail')
  const hub = await open(page, HUB, { MemberID })
  await expect(button(page, 'Try again')).toBeVisible()
  // The visits load on their own and appear although the member's request failed. The balance and
  // the redeem button must be absent, not shown as if there were no money.
  await expect(visits(page).first()).toBeVisible()
  await expect(button(page, /Prepaid balance|Redeem card/)).toHaveCount(0)
  await button(page, 'Try again').click()
  await expect(hub.getByRole('heading', { name: UserName })).toBeVisible()
  // The balances must be listed even when this request is lost.
  await loseRequest(page, 'App_V2DebitCardSelect')
  await button(page, 'Prepaid balance').click()
  await expect(hub.getByText('Balance: ').first()).toBeVisible()
  await pressBack(page)
  // A single Back leaves only the root, so the tap on the balance did not open a window of its
  // own.
  await expect.poll(() => windows(page)).toEqual(['root'])

  // Now the other way round: the visits fail while the member loads.
  await loseRequest(page, 'App_MemberOrderList_v3')
  await open(page, HUB, { MemberID })
  await expect(button(page, 'Redeem card')).toBeVisible()
  await button(page, 'Try again').click()
  await expect(visits(page).first()).toBeVisible()
})
