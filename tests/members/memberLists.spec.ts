/*
 * Tests the member lists: paging, searching, retrying, rights, reminders and filters. Some tests
 * compare the page with the backend's own answer; others replace the answer through `answerWith`
 * to get rows with exact edge values. `requestsOf` and `postsOf` record what the page sends, so
 * they are set up before the action they are to witness. Where timing matters, a request is lost
 * or held back on purpose to see what the page shows meanwhile.
 */
import { accounts } from '@/demo-backend/accounts'
import {
  answer,
  ask,
  control,
  expect,
  front,
  inPage,
  logInAs,
  loseRequest,
  open,
  postsOf,
  pressBack,
  tap,
  test,
  toast,
  windows,
  type Page,
} from '../support'
import { memberWithOpportunity } from './findRecords'

const { salon } = accounts

/**
 * Looks at the path only, so the query does not matter. The slash demands the whole last segment:
 * a longer name with the same ending does not match.
 */
const named = (name: string) => (url: URL) => url.pathname.endsWith(`/${name}`)

/** The parameters of each request of this name from now on. */
function requestsOf(page: Page, name: string) {
  // The caller gets this same array, which goes on growing while the test runs.
  const requests: Array<Record<string, string>> = []
  page.on('request', (request) => {
    const url = new URL(request.url())
    if (named(name)(url)) requests.push(Object.fromEntries(url.searchParams))
  })
  return requests
}

/**
 * The rows are returned whatever the query says, so neither a search nor paging changes the
 * answer.
 */
const answerWith = (page: Page, name: string, rows: object[]) =>
  page.route(named(name), (route) => route.fulfill({ json: { success: true, data: { StdQuery: rows } } }))

const frontWindow = (page: Page) => control(page, (controls) => controls.windows().at(-1))

test('pages through my members, and each button opens only its own page', async ({ page }) => {
  await logInAs(page, salon.owner)
  // Asked before the recording starts, so that it does not turn up among the page's own requests.
  const mine = await ask(page, 'App_V2MineMember', { tonStoreType: 2 })
  const requests = requestsOf(page, 'App_V2MineMember')
  const list = await open(page, 'member_mine_index')
  const entries = list.getByRole('article')
  await expect(entries).toHaveCount(10)
  expect(requests).toEqual([
    {
      Keyword: '',
      StoreID: '-1',
      birthday: '-1',
      cardType: '-1',
      toStoreType: '-1',
      tonStoreType: '2',
      rfm: '-1',
      start: '0',
      length: '10',
    },
  ])
  // Each further page of results moves the last entry down. The scroll is therefore repeated, with
  // a short wait in each round, until the end of the list is announced.
  await expect(async () => {
    await entries.last().scrollIntoViewIfNeeded()
    await expect(list.getByText('No more results')).toBeVisible({ timeout: 500 })
  }).toPass()
  await expect(entries).toHaveCount(mine.length)

  const { UserName } = mine[0]
  // The first three have no title to compare and are checked by window name only.
  for (const [button, name, title] of [
    ['Top up', 'order_debitcard_add_index'],
    ['Open package', 'order_times_add_index'],
    ['One-time purchase', 'order_outsider_add_index'],
    ['Redeem card', 'order_card_consume_select_index', `Select a card for ${UserName}`],
    [UserName, 'member_detail_index', UserName],
  ]) {
    await entries.first().getByRole('button', { name: button }).click()
    await expect.poll(() => windows(page)).toEqual(['root', 'member_mine_index', name])
    if (title) expect(await frontWindow(page)).toMatchObject({ title })
    // Vue sets this attribute when it mounts an app, so Back is pressed only once the page is
    // running.
    await expect(front(page).locator('#app[data-v-app]')).toBeAttached()
    await pressBack(page)
    await expect.poll(() => windows(page)).toHaveLength(2)
  }
})

test('a failed load can be tried again, and a late answer to an earlier search is dropped', async ({ page }) => {
  await logInAs(page, salon.owner)
  const [first, second] = await ask(page, 'App_V2SeasMember', { cardType: 1 })
  await loseRequest(page, 'App_V2SeasMember')
  const list = await open(page, 'member_seas_index')
  await expect(list.getByRole('button', { name: 'Try again' })).toBeVisible()
  // A failed load must not be presented as an empty list.
  await expect(list.getByText('No members found')).toBeHidden()
  await list.getByRole('button', { name: 'Try again' }).click()
  await expect(list.getByRole('article').first()).toContainText(first.Mobile2)

  // Not awaited yet: the wait has to be in place before the search is typed.
  const held = page.waitForRequest((request) => request.url().includes('App_V2SeasMember'))
  let release = () => {}
  // A promise runs its callback at once, so `release` is already the real function when the route
  // uses it.
  const released = new Promise<void>((resolve) => (release = resolve))
  // Only one request is held. The second search passes through and is answered first.
  await page.route(named('App_V2SeasMember'), (route) => released.then(() => route.continue()), { times: 1 })
  await list.getByRole('searchbox').fill(first.Mobile)
  const late = await held
  await list.getByRole('searchbox').fill(second.Mobile)
  // Given an array, this also demands that there is exactly one article.
  await expect(list.getByRole('article')).toContainText([second.Mobile2])
  release()
  // The late answer must have arrived in full; otherwise the checks below would pass merely
  // because it was still on its way.
  await (await late.response())!.finished()
  await expect(list.getByText('No more results')).toBeVisible()
  await expect(list.getByRole('article')).toHaveCount(1)
  await expect(list.getByRole('article')).toContainText(second.Mobile2)
})

test('shows a member without details, and no shortcuts without the right to sell', async ({ page }) => {
  await logInAs(page, salon.employee)
  await answerWith(page, 'App_V2SeasMember', [
    { MemberID: 'M1', UserName: '', MemberConsume: 0 },
    { MemberID: 'M2', UserName: 'An', Mobile2: '139****1234', BirthDay: '1990-05-01', MemberConsume: 1 },
  ])
  const entries = (await open(page, 'member_seas_index')).getByRole('article')
  await expect(entries.first()).toContainText(/Unnamed member\s*No mobile number.*Visits\s*0.*Last visit\s*None/)
  // Without the right only the button with the name remains; with it the four shortcuts join it,
  // which makes five.
  await expect(entries.first().getByRole('button')).toHaveCount(1)
  await expect(entries.last()).toContainText('Birthday: 1990-05-01')
  await expect(entries.last().getByRole('button')).toHaveCount(5)
})

test('an invitation shows only the lines that apply, and offers the three outcomes', async ({ page }) => {
  await logInAs(page, salon.employee)
  // The average is 80. The first member spent 79.99 and is marked as below it, the second spent
  // exactly 80 and is not. The third has no text for the last visit, which must hide that line and
  // the comparison with it.
  const visit = { Day_Number: 4, LastDay_NowDay: 31, LastDay_Consume_Text: 'Facial', ATV: 80 }
  await answerWith(page, 'App_V2RemindWorkMember', [
    { MemberID: 'M1', UserName: 'An', ...visit, LastDay_Consume_Amount: 79.99, CateToDay: 'Skin care' },
    { MemberID: 'M2', UserName: 'Bo', ...visit, LastDay_Consume_Amount: 80 },
    { MemberID: 'M3', UserName: 'Cy', ...visit, LastDay_Consume_Text: '' },
  ])
  const list = await open(page, 'member_remind_work_index')
  const entries = list.getByRole('article')
  await expect(entries.nth(0)).toContainText(
    /31 d ago.*Facial \$79\.99\s*Below average.* \$80\.00\s*Due for\s*Skin care/,
  )
  await expect(entries.nth(1)).toContainText('Facial $80.00')
  await expect(entries.nth(1)).not.toContainText(/Below average|Due for/)
  await expect(entries.nth(2)).not.toContainText(/Last redemption|Below average|Due for/)
  // An array demands these four buttons in this order and no others.
  await expect(entries.nth(2).getByRole('button')).toHaveText([
    /Cy/,
    'Appointment booked',
    'Remind me later',
    "Don't remind me again",
  ])

  await tap(page, 'Close')
  await list.getByRole('searchbox').fill('An')
  await page.waitForResponse((response) => response.url().includes('Keyword=An'))
  // The prepared answer ignores the keyword, so three entries remain. What counts is that the
  // closed notice stays closed after a new search.
  await expect(entries).toHaveCount(3)
  await expect(list.getByRole('complementary')).toBeHidden()
})

test('a member who was dealt with leaves the reminder list', async ({ page }) => {
  await logInAs(page, salon.employee)
  const list = await open(page, 'member_remindday_index')
  const first = list.getByRole('article').first()
  // Read beforehand, because `first` is looked up anew each time and would mean the next member
  // once this one has left the list.
  const name = await first.locator('b').first().innerText()
  await first.getByRole('button', { name: "Don't remind me again" }).click()
  await front(page).getByRole('textbox').fill('Moved away')
  await tap(page, 'Save')
  await answer(page)
  await expect(front(page).getByText('Done')).toBeVisible()
  await pressBack(page)
  await expect(list.getByRole('article').filter({ hasText: name })).toHaveCount(0)
})

test('the owner changes the warning multiple, and a failed save keeps what was typed', async ({ page }) => {
  await logInAs(page, salon.owner)
  const posts = postsOf(page, 'PC_MerchantConfigModify')
  const list = await open(page, 'member_target_index')
  const notice = list.getByRole('complementary')
  await expect(notice).toContainText('less than 1.5×')
  // Counted at 1.5×, to show at the end that a higher multiple brings more members into the list.
  const before = await list.getByRole('article').count()

  await tap(page, 'Modify')
  const field = list.getByLabel('Warning multiplier', { exact: true })
  await expect(field).toHaveValue('1.5')
  await field.fill('')
  await tap(page, 'Save')
  await expect(toast(page, 'Enter a multiplier greater than 0')).toBeVisible()
  // The empty field is refused on the page, before any request is made.
  expect(posts).toEqual([])

  await field.fill('150')
  await loseRequest(page, 'PC_MerchantConfigModify')
  await Promise.all([page.waitForEvent('requestfailed'), tap(page, 'Save')])
  // 150 is cut to 99. After the lost request the field keeps that number, while the notice still
  // names the 1.5× in force.
  await expect(field).toHaveValue('99')
  await expect(notice).toContainText('less than 1.5×')

  await tap(page, 'Save')
  await expect(toast(page, 'Updated successfully')).toBeVisible()
  // The lost attempt may have been recorded too, so only the last post is looked at.
  expect(posts.at(-1)).toEqual({ Code: ['ATVMultiple'], Value: ['99'] })
  await expect(notice).toContainText('less than 99×')
  expect(await list.getByRole('article').count()).toBeGreaterThan(before)
})

test('a manager sees the warning multiple but cannot change it', async ({ page }) => {
  await logInAs(page, salon.manager)
  const list = await open(page, 'member_target_index')
  await expect(list.getByRole('complementary')).toContainText('less than 1.5×')
  await expect(list.getByRole('button', { name: 'Modify' })).toBeHidden()
})

test('the opportunities follow the type filter and reload only when it changes', async ({ page }) => {
  const name = 'member_detail_opportunity'
  await logInAs(page, salon.employee)
  const params = await memberWithOpportunity(page)
  // The search for the member comes first, so only requests of the opened page are counted.
  const requests = requestsOf(page, 'App_V2MemberOpp')
  const list = await open(page, name, params)
  await expect(list.getByRole('article').first()).toContainText(/\*{4}.*Estimated deal value/)

  // Sends the ticked types as an object keyed by ID, the form in which the page expects its
  // filter: 12 and 7 become entries under "12" and "7". No arguments mean an empty filter.
  const tick = (...ids: number[]) =>
    inPage(
      page,
      name,
      (shell, ticked) => shell.events.send('event_reload_OPPList', ticked),
      Object.fromEntries(ids.map((RowID) => [RowID, { RowID }])),
    )
  // The filter is already empty, so this must not cause a request.
  await tick()
  await tick(12, 7)
  await expect(list.getByText('No data')).toBeVisible()
  await tick()
  await expect(list.getByRole('article').first()).toBeVisible()
  await inPage(page, name, (shell) => shell.events.send('event_reload_WorkerOpportunityIndex'))
  // Four requests: the opening, the filter, its removal and the forced reload. The IDs read 7,12
  // although 12 was ticked first, as JavaScript lists whole-number keys in ascending order.
  await expect.poll(() => requests.map(({ OPPType }) => OPPType)).toEqual(['', '7,12', '', ''])
})
