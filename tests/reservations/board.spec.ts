/*
 * Browser tests of the reservation board, of the older drag grid and of the calendar, from booking
 * to moving and deleting. Layout and time zone tests answer the board's requests with made-up
 * employees and spans, while booking and conflict tests write to the demo backend and read the
 * result back from it. Bookings go on a day past the end of the demo data so that no other
 * appointment is in the way. Gestures are sent as raw touches, with pixel distances that stand for
 * columns and rows.
 */
import type { Locator } from '@playwright/test'
import { accounts } from '@/demo-backend/accounts'
import { addDays } from '@/reservations/board/wallClock'
import {
  answer,
  ask,
  askRecord,
  colleague,
  currentSession,
  expect,
  front,
  logInAs,
  loseRequest,
  loseRequestAfter,
  open,
} from '../support'
import { post, postsOf, pressBack, shown, tabPage, tap, test, toast, today, windows, type Page } from '../support'

const BOARD = 'worker_role1_reserve_v2_index'
/**
 * The keys end the names of the views' windows and the values are the labels of their tabs, so one
 * key is enough to switch to a view and to find it.
 */
const TABS = { timeline: 'Timeline', global: 'Overview', parallel: 'Parallel schedule', schedule: 'Schedule' }

const viewOf = (page: Page, key: keyof typeof TABS) => shown(page, `worker_role1_reserve_v2_${key}`)

async function showView(page: Page, key: keyof typeof TABS) {
  // The window's title is the entry's text if the home has opened it.
  const board = page.frameLocator(`iframe:not(.gone):is([title=${BOARD}], [title=Reservations])`)
  // An exact name is needed because "Schedule" would also match "Parallel schedule".
  await board.getByRole('tab', { name: TABS[key], exact: true }).click()
  return viewOf(page, key)
}

/** Answers the board's two requests with one employee for each list of "10:00-11:00" spans, on whichever day. */
async function fillBoard(page: Page, days: string[][], settings: object = {}) {
  // IsRest is 0 for the first employee and above 0 for the others, so the first one is at work and
  // the rest have the day off.
  const $1 = days.map((_, index) => ({ EmployeeID: index + 1, UserName: `Employee ${index + 1}`, IsRest: index }))
  // The settings come after ReserveTime and can replace it; the employees come last and cannot be
  // replaced.
  await page.route(/APP_ReserveStoreInfo/, (route) =>
    route.fulfill({ json: { success: true, data: { ReserveTime: 30, ...settings, $1 } } }),
  )
  await page.route(/APP_ReserveList/, (route) => {
    // Reading the day from the request puts the same spans on whichever day the board asks for. In
    // the numbers the employee counts from 1 and the span from 0, so 1-2 is the third span of the
    // first employee.
    const day = new URL(route.request().url()).searchParams.get('BegDate')
    const StdQuery = days.flatMap((spans, index) =>
      spans.map((span, number) => ({
        PaperNO: `${index + 1}-${number}`,
        EmployeeID: index + 1,
        UserName: `Guest ${index + 1}-${number}`,
        BegDate: `${day} ${span.slice(0, 5)}:00`,
        EndDate: `${day} ${span.slice(6)}:00`,
      })),
    )
    return route.fulfill({ json: { success: true, data: { StdQuery } } })
  })
}

const boxOf = async (locator: Locator) => (await locator.boundingBox())!

/** Where an appointment stands once its window has slid in. The end of that is too slow to tell from standing still. */
async function placeOf(block: Locator) {
  // A trial click waits until the block is in place and can be clicked, but does not click it. The
  // check after it looks at the outer page, whose animations move the windows.
  await block.click({ trial: true })
  await expect.poll(() => block.page().evaluate(() => document.getAnimations().length)).toBe(0)
  return boxOf(block)
}

/**
 * Presses the middle of the handle and moves by the given pixels, where a negative value goes left
 * or up. The touches go through the DevTools protocol, which ties this helper to Chromium.
 */
async function dragByFinger(page: Page, handle: Locator, right: number, down: number) {
  const session = await page.context().newCDPSession(page)
  await handle.click({ trial: true })
  const { x, y, width, height } = await boxOf(handle)
  // A point at a share of the way: with 80 to the right, a share of 0.5 lies 40 pixels from the
  // start.
  const at = (share: number) => [{ x: x + width / 2 + right * share, y: y + height / 2 + down * share }]
  await session.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: at(0) })
  for (const share of [0.2, 0.4, 0.6, 0.8, 0.9, 1]) {
    await session.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: at(share) })
    await handle.evaluate(() => new Promise(requestAnimationFrame)) // the grid takes one move per frame
  }
  await session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}

test('books a member and a guest from the slot grid, meets a conflict, moves and deletes', async ({ page }) => {
  await logInAs(page, accounts.salon.owner)
  const { storeID: StoreID } = await currentSession(page)
  // The wait is set up before the tap that causes the request. Its date is the store's today,
  // which need not be the date of the machine running the test.
  const asked = page.waitForRequest(/APP_ReserveList/)
  await tabPage(page).getByRole('button', { name: 'Reservations' }).click()
  const today = new URL((await asked).url()).searchParams.get('BegDate')!
  const day = addDays(today, 20) // the demo data ends two weeks ahead
  const { $1, ReserveBegTime } = await askRecord(page, 'APP_ReserveStoreInfo', { StoreID, CurrentDay: day })
  const [first, second] = $1

  // Goes at most one month ahead, which is enough for 20 days. It counts on a view that still
  // stands at the current month, so it is called once per view.
  async function showDay(key: keyof typeof TABS) {
    const view = await showView(page, key)
    if (day.slice(0, 7) !== today.slice(0, 7)) await view.getByRole('button', { name: 'Next month' }).click()
    // The month view is found by position, where the 20th is button 19 among those of the month
    // itself; the other views name their days like "Sun 10".
    const cell =
      key === 'global'
        ? view.locator('.days button:not(.muted)').nth(Number(day.slice(8)) - 1)
        : view.getByRole('button', { name: new RegExp(`^\\w+ ${day.slice(8)}$`) })
    await cell.click()
    return view
  }

  const grid = await showDay('schedule')
  const columnOf = ({ UserName }: { UserName: string }) => grid.getByRole('group', { name: UserName })

  async function startBooking(employee: { UserName: string }, entry: string) {
    // If today was drawn before the day changed, the grid still stands at the current time.
    await columnOf(employee).evaluate((column) => {
      for (let part = column.parentElement; part; part = part.parentElement) part.scrollTop = 0
    })
    // Ten pixels below the top lies in the first slot, so the form has to open at the time the
    // store begins to take reservations.
    await columnOf(employee).click({ position: { x: 40, y: 10 } })
    await page.getByText(entry).click()
    await expect(front(page).getByLabel('Appointment time').first()).toHaveValue(`${day} ${ReserveBegTime}`)
    await front(page)
      .getByLabel(/^Service/)
      .click()
    await front(page).getByRole('checkbox').first().click()
    await pressBack(page)
  }

  async function chooseEmployee({ UserName }: { UserName: string }) {
    await front(page).getByLabel('Assigned staff').click()
    await shown(page, 'Assigned staff').getByRole('checkbox', { name: UserName }).click()
  }

  // Waits until just the home and the board are left, so that the next step does not start while
  // the form is still closing.
  async function confirm(button: string) {
    await tap(page, button)
    await answer(page)
    await expect.poll(() => windows(page)).toEqual(['root', BOARD])
  }

  await startBooking(first, 'Book member appointment')
  await front(page).getByLabel('Customer').click()
  await shown(page, 'Select customer').locator('button.member').first().click()
  await confirm('Save')
  const [member] = await ask(page, 'APP_ReserveList', { StoreID, BegDate: day, EndDate: day })
  await expect(columnOf(first).getByRole('button')).toContainText(member.UserName)

  await startBooking(second, 'Book guest appointment')
  await front(page).getByLabel('Customer name').fill('Ms Okafor')
  await front(page).locator('input[type=tel]').fill('2075550177')
  await confirm('Save')

  // The first employee is taken at that time.
  const changes = postsOf(page, 'App_V2MemberReserveModify')
  await columnOf(second).getByRole('button', { name: 'Ms Okafor' }).click()
  await chooseEmployee(first)
  // The form has to show who already holds that time before saving is tried.
  await expect(front(page).getByText(member.UserName).first()).toBeVisible()
  await tap(page, 'Save changes')
  await expect(toast(page, /time slot is unavailable/)).toBeVisible()
  // No request may have gone out: the conflict is found before anything is sent.
  expect(changes).toEqual([])
  await pressBack(page)

  // Deleting the member's appointment frees the slot, and the move that was just refused then
  // succeeds.
  await columnOf(first).getByRole('button').click()
  await confirm('Delete appointment')
  await expect(columnOf(first).getByRole('button')).toHaveCount(0)
  await columnOf(second).getByRole('button').click()
  await chooseEmployee(first)
  await confirm('Save changes')
  await expect(columnOf(first).getByRole('button')).toContainText('Ms Okafor')
  await expect(columnOf(second).getByRole('button')).toHaveCount(0)

  // The single expected text also fixes the number of cards at one, so a copy left with the first
  // choice of employee would show up here.
  for (const key of ['timeline', 'global', 'parallel'] as const) {
    const cards = (await showDay(key)).locator('.reserve-card')
    await expect(cards).toHaveText([new RegExp(`Ms Okafor.*${ReserveBegTime} - `)])
  }
})

test('each time stands beside its appointments, also in a browser without subgrid', async ({ page }) => {
  // An unknown value makes the browser drop the declaration, just as one without subgrid would.
  // The route has to stand before the login, which loads the first stylesheets.
  await page.route(/\.css$/, async (route) => {
    const response = await route.fetch()
    await route.fulfill({ response, body: (await response.text()).replaceAll('subgrid', 'unknown') })
  })
  await logInAs(page, accounts.beauty.owner)
  await fillBoard(page, [[...Array(8).fill('10:00-11:00'), '16:00-17:00']]) // the cards of 10:00 need a taller row
  await open(page, BOARD)
  const timeline = viewOf(page, 'timeline')
  // Guest 1-8 is the ninth span, the one at 16:00. Its top and that of the axis label may differ
  // by less than half a pixel.
  const card = await boxOf(timeline.getByRole('button', { name: 'Guest 1-8' }))
  expect((await boxOf(timeline.locator('.axis').getByText('16:00'))).y).toBeCloseTo(card.y, 0)
})

test.describe('a phone in New York on the day on which its clocks skip an hour', () => {
  // 22:00 on the 9th in New York is 11:00 on the 10th in the store.
  test.use({ timezoneId: 'America/New_York', viewport: { width: 320, height: 568 }, moment: '2024-03-10T03:00:00Z' })

  test("shows the store's day and times, keeps heads and axis in place, and never mixes up days", async ({ page }) => {
    await logInAs(page, accounts.beauty.owner)
    // The session is changed before the board is opened, so that the board starts with the store's
    // zone and not the phone's.
    await page.evaluate(() => {
      localStorage.session = JSON.stringify({ ...JSON.parse(localStorage.session), timeZoneIana: 'Asia/Shanghai' })
    })
    const spans = Array.from({ length: 9 }, (_, index) => `${10 + index}:00-${10 + index}:45`)
    // Fifteen employees with ten spans each give the 150 cards expected below. The span from 01:30
    // to 02:30 ends in the hour that New York skips, so reckoning in the phone's zone would
    // distort its end or its length.
    await fillBoard(page, Array(15).fill(['01:30-02:30', ...spans]), { ReserveBegTime: '01:00' })
    await open(page, BOARD)

    const timeline = viewOf(page, 'timeline')
    await expect(timeline.locator('[aria-current]')).toHaveText('Sun 10')
    await expect(timeline.locator('.reserve-card')).toHaveCount(150)
    await expect(timeline.getByRole('button', { name: 'Guest 1-0' })).toContainText('01:30 - 02:30 · 1h')
    await expect(timeline.locator('.employee-head').nth(1)).toContainText('Rest · Booking allowed')
    // Guest 1-2 begins at 11:00, the store's current time, so the board must have scrolled there
    // by itself.
    await expect(timeline.getByRole('button', { name: 'Guest 1-2' })).toBeInViewport()

    // The last employee's last card is the far corner of the board, where the name above and the
    // time beside it must both still be in sight.
    await timeline.getByRole('button', { name: 'Guest 15-9' }).scrollIntoViewIfNeeded()
    await expect(timeline.getByText('Employee 15')).toBeInViewport()
    await expect(timeline.locator('.axis').getByText('18:00')).toBeInViewport()

    const grid = await showView(page, 'schedule')
    await expect(grid.locator('.axis').getByText('02:30')).toBeAttached()
    await expect(grid.locator('.axis').getByText('11:00')).toBeInViewport()
    // The list for the 11th is lost, so the board has to stay marked as the 10th; otherwise it
    // would show one day's appointments under another day's name.
    await loseRequest(page, 'APP_ReserveList')
    const lost = page.waitForEvent('requestfailed')
    await grid.getByRole('button', { name: 'Mon 11' }).click()
    await lost
    await expect(grid.locator('[aria-current]')).toHaveText('Sun 10')

    const settings = postsOf(page, 'PC_MerchantConfigModify')
    // Choosing the 30 minutes already set must send nothing, so just one change, to 15, is
    // expected.
    for (const length of ['30 min', '15 min']) {
      await grid.getByRole('button', { name: '30 min' }).click()
      await grid.getByRole('option', { name: length, exact: true }).click()
    }
    await expect.poll(() => settings).toEqual([{ Code: ['ReserveTime'], Value: ['15'] }])

    // The board is left in this view and has to come back in it when opened again.
    await showView(page, 'parallel')
    await pressBack(page)
    await expect.poll(() => windows(page)).toEqual(['root'])
    await open(page, BOARD)
    await expect(viewOf(page, 'parallel').getByRole('button', { name: 'Guest 1-2' })).toBeInViewport()
  })
})

test('a finger drags and resizes on the grid, and a refused drag goes back', async ({ page }) => {
  await logInAs(page, accounts.salon.owner)
  await fillBoard(page, [['10:10-11:20'], [], ['10:00-10:20']])
  const moves = postsOf(page, 'APP_ReserveModify')
  // Every move is refused, yet the recorder still sees what was sent.
  await page.route(/APP_ReserveModify/, (route) => route.fulfill({ json: { success: false, message: 'Not today' } }))
  const grid = await open(page, 'worker_role1_reserve_list')
  const block = grid.locator('.vgl-item', { hasText: 'Guest 1-0' })
  const place = await placeOf(block)
  const drag = (handle: string, right: number, down: number) => dragByFinger(page, block.locator(handle), right, down)
  const times = (BegDate: string, EndDate: string) => ({
    PaperNO: '1-0',
    BegDate: expect.stringContaining(BegDate),
    EndDate: expect.stringContaining(EndDate),
  })

  // A column is 80 pixels wide and a half-hour row 30 high, so this goes one employee on and one
  // hour later: 10:10 to 11:20 becomes 11:10 to 12:20.
  await drag('.time', 80, 60)
  await expect(toast(page, 'Not today')).toBeVisible()
  expect(moves).toEqual([{ ...times('11:10', '12:20'), EmployeeID: 2 }])
  await expect.poll(() => boxOf(block)).toEqual(place)

  // The rows are free there, but the real times overlap.
  await drag('.time', 160, 0)
  await expect(toast(page, /Not moved.*10:00.*10:20/)).toBeVisible()
  await expect.poll(() => boxOf(block)).toEqual(place)

  // The start keeps its odd minutes, but the new end falls on a row's edge: 12:30, not 11:20 plus
  // an hour.
  await drag('.vgl-item__resizer', 0, 60)
  await expect.poll(() => moves.slice(1)).toEqual([times('10:10', '12:30')])
  await expect.poll(() => boxOf(block)).toEqual(place)

  const deletions = postsOf(page, 'App_V2MemberReserveDel')
  await block.getByText('Guest 1-0').tap()
  await expect(page.getByRole('button', { name: 'View member details' })).toHaveCount(0)
  // The first answer picks the deletion and the second confirms it.
  await answer(page, 'Delete appointment')
  await answer(page)
  await expect.poll(() => deletions).toEqual([{ PaperNO: '1-0' }])
})

test('right to left, a drag and a resize are saved, and stay in place if the reload fails', async ({ page }) => {
  await logInAs(page, accounts.salon.owner, { locale: 'ar-SA' })
  const { storeID: StoreID } = await currentSession(page)
  const day = addDays(await today(page), 20) // the demo data ends two weeks ahead
  const { $1 } = await askRecord(page, 'APP_ReserveStoreInfo', { StoreID, CurrentDay: day })
  const [first, second] = $1
  // Sets rows of half an hour, on which the pixel distances below depend.
  await post(page, 'PC_MerchantConfigModify', { Code: ['ReserveTime'], Value: ['30'] })
  await post(page, 'App_V2Role1OutsiderReserve', {
    ...{ StoreID, EmployeeID: first.EmployeeID, UserName: 'Ms Okafor' },
    ...{ BegDate: `${day} 11:00`, EndDate: `${day} 12:30` },
  })
  // Asks the backend instead of the grid, so it tells what was really stored. It expects the day
  // to hold this one appointment.
  const saved = async () => {
    const [{ EmployeeID, BegDate, EndDate }] = await ask(page, 'APP_ReserveList', {
      StoreID,
      BegDate: day,
      EndDate: day,
    })
    return [EmployeeID, BegDate.slice(11, 16), EndDate.slice(11, 16)]
  }
  await page.clock.setSystemTime(`${day}T12:00:00Z`)
  await page.evaluate(() => {
    localStorage.session = JSON.stringify({ ...JSON.parse(localStorage.session), timeZoneIana: 'UTC' })
  })
  const grid = await open(page, 'worker_role1_reserve_list')
  const block = grid.locator('.vgl-item', { hasText: 'Ms Okafor' })
  const place = await placeOf(block)
  // The first employee's column stands at the right edge here, and the block has to line up with
  // its head.
  expect(place.x).toBe((await boxOf(grid.locator('.heads b').first())).x)

  // Right to left, the next employee is on the left, hence -80. Sixty pixels down are again one
  // hour, from 11:00 to 12:00.
  await dragByFinger(page, block.locator('.time'), -80, 60)
  await expect(block).toContainText('12:00~13:30')
  expect(await saved()).toEqual([second.EmployeeID, '12:00', '13:30'])
  const moved = { ...place, x: place.x - 80, y: place.y + 60 }
  await expect.poll(() => boxOf(block)).toEqual(moved)

  // The change itself gets through and just the reload after it is lost. The block must then keep
  // its new size, 30 pixels taller for the half hour from 13:30 to 14:00.
  await loseRequestAfter(page, 'APP_ReserveModify', 'APP_ReserveList')
  const lost = page.waitForEvent('requestfailed')
  await dragByFinger(page, block.locator('.vgl-item__resizer'), 0, 30)
  await lost
  await expect(block).toContainText('12:00~14:00')
  expect(await saved()).toEqual([second.EmployeeID, '12:00', '14:00'])
  await expect.poll(() => boxOf(block)).toEqual({ ...moved, height: place.height + 30 })

  // A mouse sends a click after its drag, which must not offer to delete the appointment.
  await block.locator('.time').hover()
  await page.mouse.down()
  // Drops in the middle of the first employee's column and of the row the block already starts in,
  // so the employee changes and the times stay.
  await page.mouse.move(place.x + 40, moved.y + 15, { steps: 8 })
  await page.mouse.up()
  await expect.poll(saved).toEqual([first.EmployeeID, '12:00', '14:00'])
  // The block is inside a window's frame, which this lookup does not enter, so the name would turn
  // up only in a question asked by the outer page.
  await expect(page.getByText('Ms Okafor')).toHaveCount(0)
})

test('a board that is older than a colleague’s change shows that change before it moves or deletes', async ({
  page,
}) => {
  await logInAs(page, accounts.salon.owner)
  // A second login with a page of its own, whose changes reach the backend without passing through
  // the first page. Its context is closed at the end.
  const phone = await colleague(page, accounts.salon.manager)
  const { storeID: StoreID, userID: EmployeeID } = await currentSession(page)
  const day = addDays(await today(page), 20)
  await post(page, 'App_V2Role1OutsiderReserve', {
    ...{ StoreID, EmployeeID, UserName: 'Ms Okafor' },
    ...{ BegDate: `${day} 11:00`, EndDate: `${day} 12:00` },
  })
  const list = () => ask(page, 'APP_ReserveList', { StoreID, BegDate: day, EndDate: day })
  const [{ PaperNO }] = await list()
  const moveTo = (hour: number) =>
    post(phone, 'APP_ReserveModify', { PaperNO, BegDate: `${day} ${hour}:00`, EndDate: `${day} ${hour + 1}:00` })
  const expectNews = async () => {
    await expect(page.getByText(/changed elsewhere/)).toBeVisible()
    await answer(page)
  }
  await page.clock.setSystemTime(`${day}T12:00:00Z`)

  const grid = await open(page, 'worker_role1_reserve_list')
  const block = grid.locator('.vgl-item', { hasText: 'Ms Okafor' })
  await expect(block).toContainText('11:00~12:00')
  await moveTo(15)
  // The drag would make it 12:00, but the colleague has moved it to 15:00 meanwhile. The board has
  // to report that and show 15:00 instead of overwriting it.
  await dragByFinger(page, block.locator('.time'), 0, 60)
  await expectNews()
  await expect(block).toContainText('15:00~16:00')

  const remove = async () => {
    await block.getByText('Ms Okafor').tap()
    await answer(page, 'Delete appointment')
    await answer(page)
  }
  await moveTo(14)
  await remove()
  await expectNews()
  await expect(block).toContainText('14:00~15:00')

  // The calendar gets the same treatment: it shows 14:00, the colleague moves the appointment to
  // 16:00, and the deletion must stop and show the new time.
  const calendar = await open(page, 'member_reserve_list')
  const own = calendar.locator('.fc-event', { hasText: 'Ms Okafor' })
  await expect(own).toContainText('14:00 - 15:00')
  await moveTo(16)
  await own.click()
  await tap(page, 'Delete appointment')
  await answer(page)
  await expectNews()
  await expect(own).toContainText('16:00 - 17:00')
  // The appointment still exists, so none of the interrupted deletions went through.
  expect(await list()).toMatchObject([{ PaperNO }])

  await pressBack(page)
  // No notice is expected this time, although the grid last showed 14:00 and the appointment is
  // now at 16:00: the grid has to catch up when it comes back to the front.
  await remove()
  await expect(block).toHaveCount(0)
  expect(await list()).toEqual([])
  await phone.context().close()
})
