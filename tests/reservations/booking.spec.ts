import type { Request } from '@playwright/test'
import { accounts } from '@/demo-backend/accounts'
import { addDays } from '@/demo-backend/storeTime'
import {
  answer,
  ask,
  colleague,
  currentSession,
  expect,
  FIRST_DAY,
  front,
  logInAs,
  loseAnswer,
  loseRequestAfter,
  open,
  post,
  postsOf,
  pressBack,
  tap,
  test,
  toast,
  today,
  windows,
  type Page,
} from '../support'
import { faultsInFront } from '../support/inspection'

// The seeded appointments end two weeks ahead.
const FREE_DAY = addDays(FIRST_DAY, 20)
const at = (time: string) => `${FREE_DAY} ${time}`

const field = (page: Page, name: string) => front(page).getByRole('textbox', { name })
const availability = (page: Page) => front(page).locator('.availability')
const expectInFront = (page: Page, name: string) => expect.poll(async () => (await windows(page)).at(-1)).toBe(name)
const expectClosed = (page: Page, name: string) => expect.poll(() => windows(page)).not.toContain(name)

async function save(page: Page, button = 'Save') {
  await tap(page, button)
  await answer(page)
}

async function confirmTime(page: Page) {
  await field(page, 'Appointment time').click()
  await tap(page, 'Confirm')
  return field(page, 'Appointment time').inputValue()
}

async function openStore(page: Page) {
  await logInAs(page, accounts.salon.owner)
  const { storeID: StoreID } = await currentSession(page)
  const [first, second] = await ask(page, 'App_ReserveEmployee')
  const book = (UserName: string, begin: string, end: string, { EmployeeID } = first!) =>
    post(page, 'App_V2Role1OutsiderReserve', { StoreID, EmployeeID, UserName, BegDate: at(begin), EndDate: at(end) })
  const day = () => ask(page, 'APP_ReserveList', { StoreID, BegDate: FREE_DAY, EndDate: FREE_DAY })
  return { first: first!, second: second!, book, day }
}

test('a member is booked only into free time, and once although the answer is lost', async ({ page }) => {
  const { first, book, day } = await openStore(page)
  const [member] = await ask(page, 'App_V2AllMember', { start: 0, length: 1 })
  const [service] = (await ask(page, 'App_V2ReserveService')).filter(({ Minute }) => Minute > 0 && Minute <= 90)
  await book('Ms Early', '13:00', '14:00')
  const form = 'worker_role1_reserve_member_reserve'
  await open(page, form, { EmployeeID: first.EmployeeID, EmployeeName: first.UserName, ReserveDate: at('11:00') })
  await expect(availability(page)).toHaveText('The start time 11:00 is available')

  await tap(page, 'Save')
  await expect(front(page).getByText('Select a customer')).toBeVisible()
  await field(page, 'Customer').click()
  await front(page).locator('.member', { hasText: member!.MemberNO }).click()
  await expectInFront(page, form)
  await tap(page, 'Save')
  await expect(toast(page, 'Select at least one service')).toBeVisible()

  await field(page, 'Services').click()
  await front(page).getByRole('searchbox').fill(service!.ProjectDesc)
  await front(page).getByRole('checkbox').first().click()
  await pressBack(page)
  await expect(field(page, 'Estimated duration')).toHaveValue(String(Math.round(service!.Minute / 0.6) / 100))

  // The typed duration is what gets stored, and so what has to fit.
  await field(page, 'Estimated duration').fill('0')
  await tap(page, 'Save')
  await expect(front(page).getByText('Enter the estimated duration')).toBeVisible()
  await field(page, 'Estimated duration').fill('99999999999999')
  await expect(availability(page)).toContainText('after the store closes')
  await field(page, 'Estimated duration').fill('0.1')
  await expect(availability(page)).toContainText('The end time 11:06 is available')
  await expect(availability(page)).toContainText('but the appointment lasts only 6 min')
  await field(page, 'Estimated duration').fill('2.5')
  await expect(availability(page)).toContainText('Overlaps another appointment: 13:00 - 14:00 (Ms Early)')
  await field(page, 'Estimated duration').fill('2')
  await expect(availability(page)).toContainText('until 13:00. There is enough time')

  const rival = await book('Mr Quick', '12:00', '12:30')
  await tap(page, 'Save')
  await expect(toast(page, 'This time slot is unavailable')).toBeVisible()
  await expect(availability(page)).toContainText('Mr Quick')
  await post(page, 'App_V2MemberReserveDel', rival)

  await loseAnswer(page, 'App_V2Role1MemberReserve')
  await save(page)
  await answer(page, 'OK')
  await save(page)
  await expectClosed(page, form)
  expect(await day()).toMatchObject([
    { MemberID: member!.MemberID, ProjectID: service!.ProjectID, BegDate: at('11:00:00'), EndDate: at('13:00:00') },
    { UserName: 'Ms Early' },
  ])
})

test('an appointment goes to a free colleague with its length, and is then completed', async ({ page }) => {
  const { second, book, day } = await openStore(page)
  await book('Ms Ames', '10:10', '11:00')
  const blocker = await book('Mr Ortiz', '10:30', '11:30', second)
  const detail = 'worker_role1_reserve_v2_detail'
  await open(page, detail, { reserve: (await day())[0] })

  // The wheels can't show 10:10, and must not move the appointment by being opened.
  await field(page, 'Appointment time').click()
  await front(page).getByRole('button', { name: 'Cancel' }).click({ trial: true })
  await expect.poll(() => faultsInFront(page)).toEqual([])
  await tap(page, 'Cancel')
  await field(page, 'Assigned staff').click()
  await front(page).getByText(second.UserName).click()
  await expect(availability(page)).toContainText('10:30 - 11:30 (Mr Ortiz)')
  await post(page, 'App_V2MemberReserveDel', blocker)

  await field(page, 'Notes').fill('Prefers tea')
  await save(page, 'Save changes')
  await expectClosed(page, detail)
  const [reserve] = await day()
  const kept = { BegDate: at('10:10:00'), EndDate: at('11:00:00') }
  expect(reserve).toMatchObject({ ...kept, EmployeeID: second.EmployeeID, Memo: 'Prefers tea' })

  await open(page, detail, { reserve })
  await save(page, 'Complete service')
  await expectClosed(page, detail)
  expect(await day()).toMatchObject([{ Tag: 5 }])
})

test('a refusal stays in the box, and a cancelled appointment takes notes although its time is taken', async ({
  page,
}) => {
  const { first, second, book, day } = await openStore(page)
  const cancelled = await book('Ms Ames', '10:00', '11:00')
  await post(page, 'PC_ReserveModifyStatus', { ...cancelled, Tag: 1 })
  await book('Mr Quick', '10:00', '11:00')
  const { storeID: StoreID } = await currentSession(page)
  const BegDate = `${addDays(FREE_DAY, -1)} 23:00` // so it is not in the list of the day
  const night = { StoreID, EmployeeID: second.EmployeeID, UserName: 'Ms Lund', BegDate, EndDate: at('10:30') }
  await post(page, 'App_V2Role1OutsiderReserve', night)
  const detail = 'worker_role1_reserve_v2_detail'
  const reserves = await day()

  await open(page, detail, { reserve: reserves.find(({ UserName }) => UserName === 'Mr Quick') })
  await field(page, 'Assigned staff').click()
  await front(page).getByText(second.UserName).click()
  await expect(availability(page)).toContainText('There is enough time')
  await save(page, 'Save changes')
  await expect(availability(page)).toHaveText('This employee is booked from 23:00 to 10:30.')
  await field(page, 'Assigned staff').click()
  await front(page).getByText(first.UserName).click()
  await expect(availability(page)).toHaveCount(0)
  await field(page, 'Assigned staff').click()
  await front(page).getByText(second.UserName).click()
  await expect(availability(page)).toHaveText('This employee is booked from 23:00 to 10:30.')
  await pressBack(page)

  await open(page, detail, { reserve: reserves.find(({ UserName }) => UserName === 'Ms Ames') })
  await field(page, 'Notes').fill('Called in sick')
  await expect(availability(page)).toHaveCount(0)
  await save(page, 'Save changes')
  await expectClosed(page, detail)
  expect((await day()).find(({ Tag }) => Tag === 1)).toMatchObject({ Memo: 'Called in sick' })
})

test('an appointment goes back to its employee after a change whose answer was lost', async ({ page }) => {
  const { first, second, book, day } = await openStore(page)
  await book('Ms Ames', '10:00', '11:00')
  const detail = 'worker_role1_reserve_v2_detail'
  await open(page, detail, { reserve: (await day())[0] })
  async function assignTo({ UserName }: { UserName: string }) {
    await field(page, 'Assigned staff').click()
    await front(page).getByText(UserName).click()
    await expectInFront(page, detail)
    await save(page, 'Save changes')
  }

  await loseAnswer(page, 'PC_ReserveModify')
  await assignTo(second)
  await expect.poll(day).toMatchObject([{ EmployeeID: second.EmployeeID }])
  await assignTo(first)
  await expectClosed(page, detail)
  expect(await day()).toMatchObject([{ EmployeeID: first.EmployeeID }])
})

test('a note and another length leave an appointment where a colleague has moved it', async ({ page }) => {
  const { first, second, book, day } = await openStore(page)
  const { PaperNO } = await book('Ms Ames', '10:00', '11:00')
  const detail = 'worker_role1_reserve_v2_detail'
  const [reserve] = await day()
  const other = await colleague(page, accounts.salon.manager)
  for (const phone of [page, other]) await open(phone, detail, { reserve })

  await field(other, 'Assigned staff').click()
  await front(other).getByText(second.UserName).click()
  await field(other, 'Estimated spend').fill('80')
  await save(other, 'Save changes')
  await expectClosed(other, detail)
  await post(other, 'APP_ReserveModify', { PaperNO, BegDate: at('15:00'), EndDate: at('16:00') }) // dragged on the board
  await book('Mr Quick', '10:00', '11:00', first)

  await field(page, 'Notes').fill('Prefers tea')
  await field(page, 'Estimated duration').fill('0.5')
  await save(page, 'Save changes')
  await expectClosed(page, detail)
  const kept = { BegDate: at('15:00:00'), EndDate: at('15:30:00'), EmployeeID: second.EmployeeID, Consume: 80 }
  expect((await day()).find((other) => other.PaperNO === PaperNO)).toMatchObject({ ...kept, Memo: 'Prefers tea' })
  await other.context().close()
})

test('a reminder ends in an arrival, a later reminder or none', async ({ page }) => {
  await logInAs(page, accounts.salon.owner)
  const members = await ask(page, 'App_V2AllMember', { start: 0, length: 3 })
  const [coming, later, never] = members.map(({ MemberID }) => ({ MemberID }))
  const stops = postsOf(page, 'App_V2MemberNoReserve')
  const delays = postsOf(page, 'App_V2MemberNextReserve')

  await open(page, 'member_reserve_no_reserve', never)
  await front(page).getByRole('textbox').fill('  ')
  await tap(page, 'Save')
  await expect(front(page).getByText('Enter a reason to stop reminders')).toBeVisible()
  await front(page).getByRole('textbox').fill(' Moved away ')
  await save(page)
  await expect(front(page).getByText('Done')).toBeVisible()
  expect(stops).toEqual([{ ...never, RemindMemo: 'Moved away' }])
  await pressBack(page)

  await open(page, 'member_reserve_next_time', later)
  await field(page, 'Next reminder date').click()
  await front(page).locator('[data-day]:enabled').last().click()
  await tap(page, 'Confirm')
  await field(page, 'Notes').fill('On holiday')
  await save(page)
  await expect(front(page).getByText('Done')).toBeVisible()
  expect(delays).toEqual([{ ...later, RemindMemo: 'On holiday', RemindDate: expect.stringMatching(/^[\d-]{10}$/) }])
  await pressBack(page)

  await open(page, 'member_reserve_reserve', coming)
  const BegDate = await confirmTime(page)
  const { storeID: StoreID } = await currentSession(page)
  await tap(page, 'Save')
  // Someone else books the time while the question is open.
  await expect(page.getByRole('button', { name: 'Confirm', exact: true })).toBeVisible()
  await post(page, 'App_V2MemberOutsiderReserve', { StoreID, UserName: 'Ms Lund', BegDate, EndDate: at('10:00') })
  await answer(page)
  await expect(page.getByText(/Overlaps another appointment.*\(Ms Lund\)/)).toBeVisible()
  await answer(page)
  await expectClosed(page, 'member_reserve_reserve')
  const own = await ask(page, 'App_V2EmpReserveList', { BegDate: BegDate.slice(0, 10), EndDate: FREE_DAY })
  expect(own).toMatchObject([{ UserName: 'Ms Lund' }, { ...coming, BegDate: `${BegDate}:00` }])
})

/** A finger rests on a point until `isHeld` passes, moves down or up, and lets go. */
async function drag(page: Page, { x, y }: { x: number; y: number }, distance: number, isHeld: () => Promise<void>) {
  const session = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: Array<{ x: number; y: number }>) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints })
  await touch('touchStart', { x, y })
  await isHeld()
  for (let step = 1; step <= 6; step++) await touch('touchMove', { x, y: y + (distance * step) / 6 })
  await touch('touchEnd')
  await session.detach()
}

// The phone is in Shanghai and the store in the United States.
test('an employee drags and stretches appointments by touch, and a refused drag goes back', async ({ page }) => {
  await logInAs(page, accounts.salon.owner) // the owner has no seeded appointments
  // The home stores the old slots a moment after its start.
  await expect.poll(() => page.evaluate(() => localStorage.getItem('config'))).toBeTruthy()
  await post(page, 'PC_MerchantConfigModify', { Code: ['ReserveTime'], Value: ['60'] })
  await page.evaluate(() => localStorage.removeItem('config'))
  const { storeID: StoreID, timeZoneIana: timeZone } = await currentSession(page)
  const day = addDays(await today(page, timeZone), 1)
  const book = (UserName: string, hour: number, hours = 1) =>
    post(page, 'App_V2MemberOutsiderReserve', {
      ...{ StoreID, UserName, BegDate: `${day} ${hour}:00`, EndDate: `${day} ${hour + hours}:00` },
    })
  const { PaperNO } = await book('<b>Ames</b>', 11)
  await book('Ortiz', 14)
  await book('Brief', 15, 0)
  const moves = postsOf(page, 'App_V2MemberReserveModify')
  const loads = new Set<Request>()
  page.on('request', (request) => request.url().includes('/App_V2EmpReserveList') && loads.add(request))
  page.on('requestfinished', (request) => loads.delete(request))
  page.on('requestfailed', (request) => loads.delete(request))
  await open(page, 'member_reserve_list')

  const block = front(page).locator('.fc-event:not(.fc-event-mirror)', { hasText: '<b>Ames</b>' })
  const mirror = front(page).locator('.fc-event-mirror')
  const slot = front(page).locator('.fc-timegrid-slot-lane').first()
  async function untilLoaded() {
    await expect(front(page).locator('.van-toast--loading:visible, .fc-event-dragging')).toHaveCount(0)
    await expect.poll(() => loads.size).toBe(0)
  }
  async function dragBy(slots: number, part = block, isStretch = false) {
    await untilLoaded() // what comes meanwhile would end the drag
    await part.click({ trial: true })
    const { x, y, width, height } = (await part.boundingBox())!
    const isHeld = async () => !isStretch && expect(mirror).toBeAttached()
    const { height: step } = (await slot.boundingBox())!
    await drag(page, { x: x + width / 2, y: y + height / 2 }, slots * step, async () => void (await isHeld()))
  }

  await dragBy(3) // onto the other one
  await dragBy(1)
  await expect.poll(() => moves).toEqual([{ PaperNO, BegDate: `${day} 12:00`, EndDate: `${day} 13:00` }])
  await expect(block).toContainText('12:00 - 13:00')

  await untilLoaded()
  await book('Lund', 10) // on another phone
  await loseRequestAfter(page, 'App_V2MemberReserveModify', 'App_V2EmpReserveList')
  await dragBy(-2)
  await expect.poll(() => moves.length).toBe(2)
  await expect(block).toContainText('12:00 - 13:00')

  await dragBy(1, block.locator('.fc-event-resizer-end'), true)
  await expect(block).toContainText('12:00 - 14:00')
  await expect.poll(() => moves.at(-1)).toEqual({ PaperNO, BegDate: `${day} 12:00`, EndDate: `${day} 14:00` })

  await dragBy(1, front(page).locator('.fc-event:not(.fc-event-mirror)', { hasText: 'Brief' }))
  await expect.poll(() => moves.at(-1)).toMatchObject({ BegDate: `${day} 16:00`, EndDate: `${day} 16:00` })

  await block.click()
  await expect(front(page).getByRole('button', { name: 'View member details' })).toHaveCount(0)
  await save(page, 'Delete appointment')
  await expect(block).toHaveCount(0)

  await tap(page, 'More')
  await page.getByText('Add guest appointment').click()
  await field(page, 'Customer name').fill('Ms Novak')
  await front(page).locator('input[type=tel]').fill('2075550177')
  await confirmTime(page)
  await save(page)
  await expect(front(page).locator('.fc-event', { hasText: 'Ms Novak' })).toBeAttached()

  await tap(page, 'More')
  await page.getByText('Next', { exact: true }).click()
  await expect(front(page).locator('.fc-event')).toHaveCount(0)
})

test('an appointment that overlaps another one takes a note', async ({ page }) => {
  const { day } = await openStore(page)
  const { storeID: StoreID } = await currentSession(page)
  const employee = await colleague(page, accounts.salon.employee)
  const { userID } = await currentSession(employee)
  // Employees may book their own time twice.
  for (const UserName of ['Ms Early', 'Ms Late']) {
    const times = { BegDate: at('10:00'), EndDate: at('11:00') }
    await post(employee, 'App_V2MemberOutsiderReserve', { StoreID, UserName, ...times })
  }
  const detail = 'worker_role1_reserve_v2_detail'
  await open(page, detail, { reserve: (await day()).find(({ UserName }) => UserName === 'Ms Late') })
  await field(page, 'Notes').fill('Prefers tea')
  await field(page, 'Estimated duration').fill('0.5')
  await expect(availability(page)).toContainText('10:00 - 11:00 (Ms Early)')
  await field(page, 'Estimated duration').fill('1.0')
  await expect(availability(page)).toHaveCount(0)
  await save(page, 'Save changes')
  await expectClosed(page, detail)
  expect(await day()).toMatchObject([{ UserName: 'Ms Early' }, { Memo: 'Prefers tea', EmployeeID: userID }])
})

test('a service that is no longer on sale can be removed from an appointment', async ({ page }) => {
  const { first, day } = await openStore(page)
  const { storeID: StoreID } = await currentSession(page)
  const [kept, gone] = await ask(page, 'App_V2ReserveService')
  await post(page, 'App_V2Role1OutsiderReserve', {
    ...{ StoreID, EmployeeID: first.EmployeeID, UserName: 'Ms Ames', BegDate: at('10:00'), EndDate: at('11:00') },
    ProjectID: [gone!.ProjectID, kept!.ProjectID],
  })
  await post(page, 'APP_ServiceTagBatchModify', { ProjectID: [gone!.ProjectID], Tag: 1 })
  const detail = 'worker_role1_reserve_v2_detail'
  await open(page, detail, { reserve: (await day())[0] })

  await field(page, 'Services').click()
  const row = front(page).getByRole('checkbox', { name: gone!.ProjectDesc })
  await front(page).getByRole('button', { name: 'Off sale' }).click()
  await expect(row).toBeChecked()
  await row.click()
  await expect(row).not.toBeChecked()
  await pressBack(page)
  await expect(field(page, 'Services')).not.toHaveValue(new RegExp(gone!.ProjectDesc))
  await save(page, 'Save changes')
  await expectClosed(page, detail)
  const [reserve] = await day()
  expect(reserve).toMatchObject({ ProjectID: kept!.ProjectID })

  await open(page, detail, { reserve })
  await field(page, 'Services').click()
  await expect(front(page).getByRole('checkbox', { name: kept!.ProjectDesc })).toBeChecked()
  await expect(front(page).getByRole('button', { name: 'Off sale' })).toHaveCount(0)
})
