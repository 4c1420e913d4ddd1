/*
 * Follows service logs and after-sales follow-ups from the sale to the manager's lists, through
 * the pages of both employee and manager. The tests take expected counts and days from the
 * backend, set the phone's clock to a day on which the entry is listed, and then work through the
 * windows. Several of them lose a request or an answer on purpose, to check that nothing typed is
 * lost and nothing is stored twice or overwritten.
 */
import { accounts } from '@/demo-backend/accounts'
import { addDays } from '@/demo-backend/storeTime'
import {
  answer,
  ask,
  askRecord,
  colleague,
  control,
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
  restart,
  setClock,
  tabPage,
  tap,
  test,
  toast,
  windows,
  type Page,
} from '../support'

const { employee, manager, owner } = accounts.beauty
const WORKBENCH = 'homeTabs2_toolBar_set_index'
const always = { BegDate: '2000-01-01', EndDate: '2999-12-31' }

const card = (page: Page, text: string) => front(page).getByRole('article').filter({ hasText: text })
/**
 * Compares the whole stack from the bottom up, and polls because windows open and close with a
 * delay.
 */
const expectWindows = (page: Page, ...names: string[]) => expect.poll(() => windows(page)).toEqual(['root', ...names])

/** The lists take their period from the phone's date, so the test decides which day that is. */
async function startOn(page: Page, day: string) {
  // The clock has to be set before the restart, so that the app starts on that day.
  await setClock(page.context(), `${day}T12:00:00+08:00`)
  await restart(page)
}

/** Opens the workbench and returns one of its tiles. */
async function workbenchTile(page: Page, name: RegExp) {
  await tabPage(page).getByRole('button', { name: 'Workbench' }).click()
  return front(page).getByRole('button', { name })
}

async function acknowledge(page: Page, text: string) {
  // Checks the text first, so that an unexpected dialog is not confirmed by mistake.
  await expect(page.getByRole('alertdialog')).toContainText(text)
  await answer(page)
}

async function addPicture(page: Page, group: string) {
  const pictures = front(page).locator('section', { hasText: group })
  // An empty canvas stands for the photo. It must be in place before "Camera" is chosen.
  await control(page, (controls) => controls.setNextPicture(document.createElement('canvas').toDataURL()))
  await pictures.getByRole('button', { name: 'Add image' }).click()
  await answer(page, 'Camera')
  // Expects exactly one image, so the group has to be empty beforehand.
  await expect(pictures.locator('img')).toHaveCount(1)
}

async function save(page: Page) {
  await tap(page, 'Save')
  // Saving asks for confirmation first. A page that refuses to save shows no such question, so
  // this helper doesn't suit that case.
  await answer(page)
}

async function searchLogs(page: Page, list: string, name: string) {
  const logs = await open(page, list)
  await logs.getByRole('searchbox', { name: 'Name or mobile number' }).fill(name)
  await tap(page, 'Search')
  // Waits for the search to take effect. The name must therefore match exactly one entry.
  await expect(logs.getByRole('article')).toHaveCount(1)
  return card(page, name)
}

/**
 * For "2025-03-14" this gives 2025-03-01 to 2025-03-14.
 */
const monthUpTo = (day: string) => ({ BegDate: `${day.slice(0, 7)}-01`, EndDate: day })
/**
 * Cards about members offer "Member details", so the first one without it belongs to a walk-in
 * customer.
 */
const walkInCard = (page: Page) => front(page).getByRole('article').filter({ hasNotText: 'Member details' }).first()

/** Returns the latest row of a report's details that is about a walk-in customer. */
async function latestWalkIn(page: Page, query: string) {
  const { storeID: StoreID } = await currentSession(page)
  const rows = await ask(page, query, { StoreID, ...always })
  // Takes the first match in the report's order. Without a match, only StoreID is returned and the
  // caller's day is undefined.
  return { StoreID, ...rows.find(({ NonMember }) => NonMember) }
}

/** Opens the order of the first walk-in customer in the list, and comes back. */
async function viewWalkInOrder(page: Page) {
  // Starts waiting before the tap, as the request could otherwise be over before anybody listens.
  const request = page.waitForRequest('**/AppV2MemberOrderDtl?*')
  await walkInCard(page).getByRole('button', { name: 'View order' }).click()
  expect(new URL((await request).url()).searchParams.get('NonMember')).toBe('1')
  await expect(front(page).getByRole('heading', { name: /^Walk-in/ })).toBeVisible()
  await pressBack(page)
}

test('a sale leads to a service log and a follow-up, which the manager then finds', async ({ page, context }) => {
  test.slow()
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  await logInAs(page, employee)
  const UserName = 'Mara Quill'
  const { storeID: StoreID } = await currentSession(page)
  const { MemberID } = await post(page, 'App_V2MemberAdd', { UserName, Mobile: '13911112222', StoreID })

  await test.step('sell a service', async () => {
    await open(page, 'order_outsider_add_index', { MemberID, UserName })
    await front(page).getByRole('button', { name: '+' }).first().click()
    await tap(page, 'Next')
    await tap(page, 'Next')
    await tap(page, 'Submit')
    await answer(page)
    await expect(page.getByRole('alertdialog')).toContainText('created')
  })
  const { $1: visits } = await askRecord(page, 'App_V2ServiceLogOrder', always)
  // The day comes from the backend's record of the sale, and the later steps set the phone's clock
  // by it.
  const { ChargeDay } = visits.find((visit: { MemberID: string }) => visit.MemberID === MemberID)

  await test.step('write the service log, and improve it after its first answer is lost', async () => {
    await startOn(page, ChargeDay)
    // The name may begin with a count, so only its end is fixed. That also keeps the "Service log
    // report" tile out.
    const tile = await workbenchTile(page, /Service log$/)
    const { ServiceLogCount } = await askRecord(page, 'App_V2Bagde')
    await expect(tile).toHaveAccessibleName(`${ServiceLogCount} Service log`)
    await tile.click()
    await card(page, UserName).click()
    await expect(page.getByText(`${UserName} — Service Logs`)).toBeVisible()
    await front(page).getByRole('textbox').fill('Dry skin at the forehead')
    await addPicture(page, 'Before-service photos')
    await addPicture(page, 'After-service photos')
    // The backend stores this first version although the page reports a network error. The second
    // save must then replace the employee's own log and not be turned down as already written.
    await loseAnswer(page, 'App_V2ServiceLogOrderModify')
    await save(page)
    await expect(toast(page, 'Network error')).toBeVisible()
    await front(page).getByRole('textbox').fill('  Dry skin at the temples\n')
    await save(page)
    await acknowledge(page, 'Service care log saved')
    await expectWindows(page, WORKBENCH, 'worker_service_log_index')
    await expect(card(page, UserName)).toHaveCount(0)
    await pressBack(page)
    // A count of 3 becomes "2 Service log". A count of 1 leaves the name without a number.
    await expect(tile).toHaveAccessibleName(`${ServiceLogCount - 1 || ''} Service log`.trim())
  })

  await test.step('the manager reads the log', async () => {
    await logInAs(page, manager)
    const log = await searchLogs(page, 'worker_role1_nurse_log_index', UserName)
    // One image from each group: saving twice has not doubled them.
    await expect(log.locator('img')).toHaveCount(2)
    await log.getByText('Dry skin at the temples').click()
    await expectWindows(page, 'worker_role1_nurse_log_index', 'order_detail_index')
    await expect(front(page).getByText('Dry skin at the temples')).toBeVisible()
  })

  await test.step('follow the sale up on the next day', async () => {
    await logInAs(page, employee)
    // The follow-up is looked for on the day after the sale, so the clock moves on by one day.
    await startOn(page, addDays(ChargeDay, 1))
    await (await workbenchTile(page, /After-sales log$/)).click()
    await card(page, UserName).click()
    const copy = front(page).getByRole('button', { name: 'Copy follow-up template' })
    await copy.click()
    // Without a preferred name, the button leads to this message in place of a copied template.
    await acknowledge(page, "Set the customer's preferred name first")
    await front(page).getByRole('button', { name: 'Tap to set preferred name' }).click()
    // The spaces around the name must be gone both on the page and in the copied text.
    await page.getByRole('textbox').fill(' Ms Quill ')
    await answer(page)
    await expect(front(page).getByText('(Ms Quill)')).toBeVisible()
    await copy.click()
    await acknowledge(page, 'Follow-up template copied')
    // The text must begin with the preferred name, and no opening square bracket may occur in it.
    expect(await page.evaluate(() => navigator.clipboard.readText())).toMatch(
      /^Ms Quill，您好！我是花间小筑的小念。[^[]+$/,
    )

    await tap(page, 'Complete follow-up')
    // Taps "Save" directly, because without a picture the page shows a message and asks for no
    // confirmation.
    await tap(page, 'Save')
    await expect(front(page).getByText('Upload an image first')).toBeVisible()
    await addPicture(page, 'Upload evidence')
    await save(page)
    await acknowledge(page, 'After-sales follow-up saved')
    await expectWindows(page, WORKBENCH, 'worker_track_log_index')
    await expect(card(page, UserName)).toHaveCount(0)
  })

  await test.step('the manager finds the evidence', async () => {
    await logInAs(page, manager)
    const entry = await searchLogs(page, 'worker_role1_track_log_list_index', UserName)
    await expect(entry).toContainText('Completed: ')
    await expect(entry.locator('img')).toHaveCount(1)
    await front(page).getByLabel('Staff member', { exact: true }).first().click()
    await front(page).getByRole('searchbox', { name: 'Search staff members' }).fill('sjh')
    // "All" stays above the match, which is why the last option is the one to choose. The list
    // then turns empty, since the log belongs to another employee.
    await expect(front(page).getByRole('option')).toHaveText([/All/, /沈嘉禾/])
    await front(page).getByRole('option').last().click()
    await expect(front(page).getByText('No after-sales logs')).toBeVisible()
  })
})

test('a manager makes up for missing logs, and overwrites none that was written meanwhile', async ({ page }) => {
  await logInAs(page, owner)
  // With this setting at 0, both kinds of log can be saved below without a picture.
  await post(page, 'App_V2ConfigModify', { Code: 'ServiceTrackLogImg', Value: '0' })
  const { storeID: StoreID } = await currentSession(page)

  /** Opens last month's missing logs of the report's first employee. Returns their count and the rows. */
  async function openMissing(kind: 'service' | 'track', query: string) {
    const report = await open(page, `worker_role1_${kind}_log_report_index`)
    const period = report.locator('.quick-dates p')
    const lastMonth = report.getByRole('button', { name: /^(Last|Previous) month$/ })
    await lastMonth.click()
    // Waits until the choice has taken effect, since the period is read from the page next.
    await expect(lastMonth).toHaveAttribute('aria-pressed', 'true')
    const [BegDate, EndDate] = (await period.innerText()).split(' ~ ')
    // Asks for the same period as the page shows, so that the two counts can be compared.
    const [{ EmployeeID, EmpUserName, Qtys }] = await ask(page, query, { StoreID, BegDate, EndDate })
    const count = report.getByRole('button', { name: EmpUserName }).locator('.count b')
    await expect(count).toHaveText(String(Qtys))
    await count.click()
    // The details have the report's name with "Dtl" at the end. The returned count is a locator,
    // which looks the element up anew when the test comes back to the report.
    return { count, Qtys, rows: await ask(page, `${query}Dtl`, { StoreID, EmployeeID, BegDate, EndDate }) }
  }

  const logs = await openMissing('service', 'App_V2ServiceLogReport')
  await front(page).getByRole('button', { name: 'Add service log' }).first().click()
  const note = front(page).getByRole('textbox')
  await note.fill('The manager’s own note')
  // The first row has to be the one whose button was tapped above, or the colleague would write a
  // different log.
  const { MemberID, ChargeDay } = logs.rows[0]
  const other = await colleague(page, manager)
  // Written while the manager's form is already open, so the form knows nothing of it.
  await post(other, 'App_V2ServiceLogOrderModify', { MemberID, ChargeDay, Memo: 'Written meanwhile' })
  await other.context().close()
  await expect(async () => {
    await tap(page, 'Save') // The strict default rules apply until the merchant's settings have loaded.
    await expect(page.getByRole('button', { name: 'Confirm' })).toBeVisible({ timeout: 1000 })
  }).toPass()
  await answer(page)
  await expect(toast(page, /has already written the log/)).toBeVisible()
  // The refusal must leave the form open with the manager's text in it.
  await expect(note).toHaveValue('The manager’s own note')

  // Clears away the windows of the refused log, so that the stack checked below holds only those
  // of the follow-up.
  await restart(page)
  const followUps = await openMissing('track', 'App_V2TrackLogReport')
  const { PaperNO, TrackDate } = followUps.rows[0]
  // Has to listen before the form is sent, as it only records later posts.
  const posts = postsOf(page, 'App_V2TrackFinish')
  // The form's first request fails, which brings up the "Try again" button.
  await loseRequest(page, 'App_V2TrackLogOrderDtl')
  await front(page).getByRole('button', { name: 'Add follow-up' }).first().click()
  await tap(page, 'Try again')
  await tap(page, 'Complete follow-up')
  const reload = page.waitForRequest('**/App_V2TrackLogReportDtl?*')
  await answer(page)
  await reload
  await expectWindows(page, 'worker_role1_track_log_report_index', 'worker_role1_track_log_report_detail')
  // Exactly one post, for the row from the report. The pictures are an empty list, "[]", in
  // percent-encoding.
  expect(posts).toEqual([{ PaperNO, TrackDate, TrackMemo: '', Pic: '%5B%5D' }])
  await pressBack(page)
  await expect(followUps.count).toHaveText(String(followUps.Qtys - 1))
})

test('an employee writes a walk-in’s log from the report, and keeps the note when an upload fails', async ({
  page,
}) => {
  await logInAs(page, employee)
  const { StoreID, ChargeDay } = await latestWalkIn(page, 'App_V2ServiceLogReportDtl')
  // On this day the report's own period, from the first of the month to today, includes the
  // missing log.
  await startOn(page, ChargeDay)
  await (await workbenchTile(page, /^Service log report$/)).click()
  const [{ Qtys }] = await ask(page, 'App_V2ServiceLogReport', { StoreID, ...monthUpTo(ChargeDay) })
  const count = front(page).locator('.count b')
  // The list form also demands that there is just one count, so the employee sees a single row.
  await expect(count).toHaveText([String(Qtys)])
  await count.click()
  await viewWalkInOrder(page)

  await walkInCard(page).getByRole('button', { name: 'Add service log' }).click()
  const note = front(page).getByRole('textbox')
  await note.fill('Sensitive skin, use the mild cleanser')
  // Only the upload is lost. The note has not been sent yet and exists in the form alone.
  await loseRequest(page, 'upload')
  await control(page, (controls) => controls.setNextPicture(document.createElement('canvas').toDataURL()))
  await front(page).getByRole('button', { name: 'Add image' }).first().click()
  await answer(page, 'Camera')
  await expect(page.getByRole('alertdialog')).toContainText('could not be stored')
  await answer(page, 'Cancel')
  await expect(front(page).locator('img')).toHaveCount(0)
  await expect(note).toHaveValue('Sensitive skin, use the mild cleanser')

  await addPicture(page, 'Before-service photos')
  // Both groups can take exactly one picture here, because the failed upload has left none behind.
  await addPicture(page, 'After-service photos')
  // Set up before saving, so that the reload of the details behind the form can't be missed.
  const reload = page.waitForRequest('**/App_V2ServiceLogReportDtl?*')
  await save(page)
  await acknowledge(page, 'Service care log saved')
  await reload
  await expectWindows(
    page,
    WORKBENCH,
    'worker_role1_service_log_report_index',
    'worker_role1_service_log_report_detail',
  )
  await pressBack(page)
  await expectWindows(page, WORKBENCH, 'worker_role1_service_log_report_index')
  // If this was the only missing log, the row disappears and no count is left.
  await expect(count).toHaveText(Qtys > 1 ? [String(Qtys - 1)] : [])
})

test('a walk-in’s missing follow-up leads to the order', async ({ page }) => {
  await logInAs(page, employee)
  const { TrackDate } = await latestWalkIn(page, 'App_V2TrackLogReportDtl')
  // Moves to the day of the missing follow-up, so that the report's period covers it.
  await startOn(page, TrackDate)
  await (await workbenchTile(page, /^After-sales log report$/)).click()
  // Playwright refuses to click if several elements match, so this too relies on a single row.
  await front(page).locator('.count b').click()
  await viewWalkInOrder(page)
})

test('the list of visits takes `null` for an empty result set', async ({ page }) => {
  await logInAs(page, employee)
  // Has to be in place before the list opens and sends its first query.
  await page.route('**/App_V2ServiceLogOrder?*', (route) =>
    route.fulfill({ json: { success: true, data: { $1: null, $2: null } } }),
  )
  const list = await open(page, 'worker_service_log_index')
  await expect(list.getByText('No data')).toBeVisible()
})
