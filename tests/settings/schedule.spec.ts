/*
 * Tests the shift schedule on screen and in the backend: filling weeks, saving, guarding unsaved
 * changes, and what an employee may do. Tests that need an empty schedule go through
 * `openEmptyWeek`, which moves to next year and returns the month they then post to or read. Dates
 * come from the page's own requests and not from the clock of the test run. Changes pile up on the
 * page until the save button, which shows their number, posts them.
 */
import { accounts } from '@/demo-backend/accounts'
import { answer, askRecord, currentSession, expect, front, logInAs, loseRequest, open, post } from '../support'
import { HOME, inPage, postsOf, pressBack, pull, shown, tabPage, tap, test, windows, type Page } from '../support'

const SCHEDULE = 'data_setting_store_employee_schedule_index'
const QUESTION = 'Unsaved changes will be lost. Continue?'

/**
 * `row` counts employees from zero. The header cell is not a `td`, so index 0 is the first day of
 * the week shown.
 */
const cellsOf = (page: Page, row = 0) => front(page).locator('tbody tr').nth(row).locator('td button')
/**
 * The label ends with the number of changes, as in "Save changes (1)", so just its beginning is
 * matched.
 */
const saveButton = (page: Page) => front(page).getByRole('button', { name: /^Save changes/ })
const pick = (page: Page, name: string) => front(page).getByRole('option', { name }).click()

/** Turns the first wheel of a picker, once its sheet has stopped moving, and confirms. */
async function turnWheel(page: Page, value: string) {
  // A trial click waits until the button is visible, still and enabled, but does not press it.
  // Clicking a wheel that is still sliding in could hit the wrong item.
  await front(page).getByRole('button', { name: 'Confirm' }).click({ trial: true })
  const wheel = front(page).locator('.van-picker-column').first()
  await wheel.getByText(value).click()
  // The wheel needs time to settle; confirming earlier could take the value it showed before.
  await expect(wheel.locator('.van-picker-column__item--selected')).toHaveText(value)
  await tap(page, 'Confirm')
}

async function menu(page: Page, entry: string) {
  // Waits until the schedule has loaded, since the entries act on the data shown.
  await expect(front(page).locator('[aria-busy=false]')).toBeVisible()
  await answer(page, 'More')
  await page.getByRole('menuitem', { name: entry }).click()
}

/** Shows a week that lies wholly in a month of next year, which has no shifts yet. Returns the month. */
async function openEmptyWeek(page: Page) {
  await logInAs(page, accounts.salon.owner)
  // Has to listen before the window opens, as the request goes out while it loads.
  const asked = page.waitForRequest(/APP_EmployeeSchedule\?/)
  const screen = await open(page, SCHEDULE)
  // Splits a month such as 2025-03 into year and month, as the page itself asked for it.
  const [year, month] = new URL((await asked).url()).searchParams.get('Month')!.split('-')
  const nextYear = String(Number(year) + 1)
  await screen.getByRole('button', { name: year }).click()
  await turnWheel(page, nextYear)
  await expect(screen.getByRole('heading')).toHaveText(`${nextYear}-${month}-01`)
  // The week with the 1st may begin in the month before. The next one starts on the 8th at the
  // latest and ends on the 14th at the latest, so it lies wholly inside the month.
  await tap(page, 'Next week')
  return `${nextYear}-${month}`
}

test('a day off shows on the appointment board', async ({ page }) => {
  await logInAs(page, accounts.salon.owner)
  const { storeID: StoreID } = await currentSession(page)
  const asked = page.waitForRequest(/APP_ReserveStoreInfo/)
  await tabPage(page).getByRole('button', { name: 'Reservations' }).click()
  const today = new URL((await asked).url()).searchParams.get('CurrentDay')!
  // Posts an empty list for the month, so that the total "Day off: 1" below counts just the change
  // made here.
  await post(page, 'APP_EmployeeScheduleModify', { StoreID, Month: today.slice(0, 7), json_data: '[]' })
  const [{ UserName }] = (await askRecord(page, 'APP_ReserveStoreInfo', { StoreID, CurrentDay: today })).$1

  const screen = await open(page, SCHEDULE)
  // For 2025-03-07, `slice(8)` gives 07, so the pattern picks this worker's button for today.
  await screen.getByRole('button', { name: new RegExp(`^${UserName}, \\w+ ${today.slice(8)}:`) }).click()
  await pick(page, 'Day off')
  await expect(screen.getByText('Day off: 1')).toBeVisible()
  await saveButton(page).click()
  await expect(screen.getByText('Schedule saved')).toBeVisible()
  await pressBack(page)

  const resting = shown(page, 'worker_role1_reserve_v2_timeline').locator('.employee-head', { hasText: 'Rest' })
  // An array with one entry demands exactly one resting employee, so a mark on anyone else fails
  // too.
  await expect(resting).toHaveText([new RegExp(UserName)])
})

test('fills weeks by cycle, copy and batch, and saves the whole month', async ({ page }) => {
  const Month = await openEmptyWeek(page)
  const posts = postsOf(page, 'APP_EmployeeScheduleModify')
  const team = await front(page).locator('tbody tr').count()
  // Three shifts repeated over seven days: the cycle starts again on the fourth and the seventh
  // day, which is why the week ends with Early.
  const rota = ['Early', 'Late', 'Day off', 'Early', 'Late', 'Day off', 'Early']

  await menu(page, 'Repeat shifts')
  // Early is in the sequence from the start. Adding three and deleting Split leaves Early, Late,
  // Day off.
  for (const name of ['+ Split', '+ Late', '+ Day off', 'Delete Split']) await tap(page, name)
  // Takes the second employee out, so the count drops by one and that row stays empty.
  await front(page).getByRole('checkbox').nth(1).click()
  await expect(front(page).getByRole('status').last()).toContainText(`Employees: ${team - 1}`)
  await tap(page, 'Apply')
  await expect(cellsOf(page)).toHaveText(rota)
  await expect(cellsOf(page, 1)).toHaveText(Array(7).fill('Not set'))

  await tap(page, 'Next week')
  await menu(page, 'Repeat shifts')
  await front(page).getByRole('radio', { name: 'By weekday' }).click()
  // With no weekday filled in, there is nothing to apply.
  await expect(front(page).getByRole('button', { name: 'Apply' })).toBeDisabled()
  await front(page).getByRole('textbox', { name: 'Sunday' }).click()
  await pick(page, 'Split')
  await tap(page, 'Apply')
  // Sunday is the last column, and it alone was given a shift.
  await expect(cellsOf(page).last()).toHaveText('Split')

  await menu(page, 'Copy shifts')
  // Each of the employees taking part has six free days and a Split on Sunday. With a team of
  // five, 24 shifts are added, and replacing also overwrites 4.
  await expect(front(page).getByText(`${6 * (team - 1)} added`)).toBeVisible()
  await front(page).getByRole('radio', { name: 'Replace existing shifts' }).click()
  await expect(front(page).getByText(`${team - 1} replaced`)).toBeVisible()
  await tap(page, 'Apply')
  await expect(cellsOf(page)).toHaveText(rota)

  await menu(page, 'Select several')
  // The row header selects the seven days of the second employee. The next click adds one cell of
  // the first row and the last one removes a cell again: 7 + 1 - 1 = 7.
  await front(page).getByRole('rowheader').nth(1).click()
  await cellsOf(page).first().click()
  await cellsOf(page, 1).first().click()
  await expect(front(page).getByText('7 selected')).toBeVisible()
  await tap(page, 'Set shift')
  await tap(page, 'Clear selected shifts')
  await answer(page)
  await expect(cellsOf(page)).toHaveText(['Not set', ...rota.slice(1)])
  // Two full weeks for everyone but the second employee, less the one shift just cleared; the
  // other six selected cells were empty already. A team of five gives 14 * 4 - 1 = 55.
  const count = 14 * (team - 1) - 1
  await expect(saveButton(page)).toHaveText(`Save changes (${count})`)

  await loseRequest(page, 'APP_EmployeeScheduleModify')
  await saveButton(page).click()
  await expect(front(page).getByText('Your changes are still here')).toBeVisible()
  // The double click must send one post. Together with the lost one, that makes the two expected
  // below.
  await saveButton(page).dblclick()
  await expect(front(page).getByText('Schedule saved')).toBeVisible()
  expect(posts).toHaveLength(2)
  const { storeID: StoreID } = await currentSession(page)
  // The stored month has as many entries as the button announced, so the week that is not on
  // screen was saved too.
  expect((await askRecord(page, 'APP_EmployeeSchedule', { StoreID, Month })).$3).toHaveLength(count)
})

test('keeps unsaved shifts while shifts are edited, and asks before dropping them', async ({ page }) => {
  const Month = await openEmptyWeek(page)
  await cellsOf(page).first().click()
  await pick(page, 'Late')

  // A colleague saves the same month meanwhile.
  const { storeID: StoreID } = await currentSession(page)
  const [, { EmployeeID }] = (await askRecord(page, 'APP_EmployeeSchedule', { StoreID, Month })).$1
  // The 8th is seven days after the 1st, so it lies in the week shown. The number -1 appears there
  // as a day off.
  const json_data = JSON.stringify([{ EmployeeID, ChargeDay: `${Month}-08`, ScheduleNO: '-1' }])
  await post(page, 'APP_EmployeeScheduleModify', { StoreID, Month, json_data })

  await menu(page, 'Manage shifts')
  await answer(page, 'Add shift')
  await front(page).getByLabel('Shift name').fill(' Long ')
  // The added hours collide with those already in the form, so Save is refused until they are
  // deleted again.
  await tap(page, 'Add working hours')
  await tap(page, 'Save')
  await expect(front(page).getByText('Working hours must not overlap')).toBeVisible()
  await front(page).getByRole('button', { name: 'Delete' }).last().click()
  await front(page).getByLabel('End time').click()
  await turnWheel(page, '19')
  await tap(page, 'Save')
  await expect(front(page).getByText('09:00–19:00')).toBeVisible()
  await front(page).getByText('Split').click()
  await tap(page, 'Delete shift')
  await answer(page)
  await expect(front(page).locator('.user-text')).toHaveText(['Early', 'Late', 'Long', 'Day off'])
  await pressBack(page)
  // Back from the shifts, the schedule shows the colleague's entry in the second row and still
  // holds the unsaved Late in the first.
  await expect(cellsOf(page, 1).filter({ hasText: 'Day off' })).toHaveCount(1)
  await expect(cellsOf(page).first()).toHaveText('Late')

  await menu(page, 'Select several')
  await tap(page, 'Select week')
  await tap(page, 'Set shift')
  await expect(front(page).getByRole('option', { name: 'Long' })).toBeVisible()
  // Back closes one layer at a time: first the list of shifts, then the selection, while the
  // window stays open.
  await pressBack(page)
  await expect(front(page).getByRole('listbox')).toBeHidden()
  await pressBack(page)
  await expect(front(page).getByText(/\d selected/)).toBeHidden()

  // Going back, pulling and changing the week would each drop the changes. They are functions so
  // that each runs in its turn, and Cancel has to leave the page ready for the next.
  for (const leave of [() => pressBack(page), () => pull(page, 200, 300), () => tap(page, 'This week')]) {
    await leave()
    await expect(page.getByText(QUESTION)).toBeVisible()
    await answer(page, 'Cancel')
    await expect(page.getByText(QUESTION)).toBeHidden()
  }
  // Even after the loss is confirmed, the change has to stay when loading fails, as there is
  // nothing to put in its place.
  await loseRequest(page, 'APP_EmployeeSchedule')
  await tap(page, 'This week')
  await answer(page)
  await expect(front(page).getByText('Could not load the data')).toBeVisible()
  await expect(saveButton(page)).toHaveText('Save changes (1)')

  await menu(page, 'Select several')
  await tap(page, 'Select week')
  await tap(page, 'This week')
  await answer(page)
  // Once the other week has loaded, neither the old selection nor the old changes remain, though
  // selecting is still switched on.
  await expect(front(page).getByText('0 selected', { exact: true })).toBeVisible()
  await expect(saveButton(page)).toBeHidden()
  await tap(page, 'Cancel')
  // With nothing unsaved, back closes the window without a question.
  await pressBack(page)
  await expect.poll(() => windows(page)).not.toContain(SCHEDULE)
})

test('an employee can read the schedule and the shifts, but change neither', async ({ page }) => {
  await logInAs(page, accounts.salon.employee)
  const screen = await open(page, SCHEDULE)
  await expect(screen.getByText('Only the owner and managers can change the schedule.')).toBeVisible()
  // `cellIndex` includes the column of names, while `cellsOf` starts at the first day. A head at
  // index 3 therefore belongs to cell 2, hence the subtraction below.
  const today = await screen
    .locator('th:has([aria-current=date])')
    .evaluate((head: HTMLTableCellElement) => head.cellIndex)
  await cellsOf(page)
    .nth(today - 1)
    .click()
  await expect(screen.getByRole('listbox')).toHaveCount(0)

  await answer(page, 'More')
  await expect(page.getByText('Manage shifts')).toBeVisible()
  // Checked after another entry has appeared; before that, a count of zero could just mean that
  // the menu is not open yet.
  await expect(page.getByText('Repeat shifts')).toHaveCount(0)
  await page.getByText('Manage shifts').click()
  await expect(front(page).locator('.user-text').first()).toHaveText('Early')
  await expect(front(page).locator('.van-cell--clickable')).toHaveCount(0)
  await expect(page.getByRole('button', { name: 'Add shift' })).toHaveCount(0)
})

test('a change for somebody who has left meanwhile does not block the save', async ({ page }) => {
  const Month = await openEmptyWeek(page)
  const { storeID: StoreID } = await currentSession(page)
  const { $1: team } = await askRecord(page, 'APP_EmployeeSchedule', { StoreID, Month })
  // Changes the first and the last row, so that one change remains when the last employee leaves.
  for (const row of [0, team.length - 1]) {
    await cellsOf(page, row).first().click()
    await pick(page, 'Late')
  }
  const leaver = await askRecord(page, 'APP_V2MEmployee', { EmployeeID: team.at(-1).EmployeeID })
  // Sends the whole record back with one field changed, so the employee's other data is kept.
  await post(page, 'EmployeeModify', { ...leaver, UpdateFlag: 'U', Tag: 2 })
  // Tells the open window to load again. The leaver's change disappears and the number of changes
  // falls from two to one.
  await inPage(page, HOME, (shell) => shell.events.send('reload_employee_schedule_shifts'))
  await expect(saveButton(page)).toHaveText('Save changes (1)')
  await saveButton(page).click()
  await expect(front(page).getByText('Schedule saved')).toBeVisible()
})
