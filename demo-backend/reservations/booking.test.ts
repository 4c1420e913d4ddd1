/*
 * Runs the booking, moving, cancelling and reminder posts against the demo server and reads the
 * lists back to see what was kept. `signIn` gives each test a fresh client with helpers tied to
 * the caller's store and to one fixed day. Tests that need a second person sign in again on the
 * same client, so later calls act for that person while ids read earlier stay usable.
 */
import { expect, it } from 'vitest'
import { accounts } from '../accounts'
import { addDays } from '../storeTime'
import { TestClient } from '../testClient'

/**
 * The first test expects exactly three appointments on this day, so it has to be one on which
 * nothing else is booked.
 */
const DAY = '2099-03-02'
const span = (begin: string, end: string) => ({ BegDate: `${DAY} ${begin}`, EndDate: `${DAY} ${end}` })

async function signIn(account = accounts.salon.owner) {
  const client = new TestClient()
  const { StoreID, UserID } = (await client.signIn(account)).data
  const [first, second] = (await client.rows('App_ReserveEmployee')).map(({ EmployeeID }) => EmployeeID)
  // The form is spread last, so a test can replace the default employee or name. Because an
  // EmployeeID is sent here, the server checks that the time is free.
  const book = (form: object) =>
    client.post('App_V2Role1OutsiderReserve', { StoreID, EmployeeID: first, UserName: 'Guest', ...form })
  const day = () => client.rows('APP_ReserveList', { StoreID, BegDate: DAY, EndDate: DAY })
  return { client, StoreID, UserID, first, second, book, day }
}

it('never gives an employee two appointments at once, and books a retry once', async () => {
  const { client, first, second, book, day } = await signIn()
  // The same SubmitNO on both posts is what marks the second one as a repeat.
  const form = { ...span('10:00', '11:00'), SubmitNO: 'one' }
  const early = (await book(form)).data
  expect(await book(form)).toMatchObject({ success: true, isRepeat: true })
  // One shared minute is a conflict: 10:59 lies before the end at 11:00. The next booking starts
  // at 11:00 sharp, only touches the first one, and is accepted.
  expect((await book(span('10:59', '12:00'))).message).toBe('This employee is booked from 10:00 to 11:00.')
  const late = (await book(span('11:00', '12:00'))).data
  const beside = (await book({ ...span('10:00', '11:00'), EmployeeID: second })).data

  const before = await day()
  expect(before).toHaveLength(3)
  // Each change must fail. `early` holds 10:00 to 11:00 and `late` 11:00 to 12:00 for the first
  // employee, and `beside` holds 10:00 to 11:00 for the second. Moving `late` to 10:30 hits
  // `early`, or `beside` when the employee changes too; sending an empty service list does not get
  // round the check. The fourth change ends before it starts, the fifth runs into `late`, and the
  // last brings `beside` onto `early`.
  for (const [name, change] of [
    ['App_V2MemberReserveModify', { ...late, ...span('10:30', '11:30') }],
    ['App_V2MemberReserveModify', { ...late, ...span('10:30', '11:30'), ProjectID: [] }],
    ['App_V2MemberReserveModify', { ...late, ...span('10:30', '11:30'), ProjectID: [], EmployeeID: second }],
    ['App_V2MemberReserveModify', { ...late, ...span('13:00', '12:00') }],
    ['APP_ReserveModify', { ...early, ...span('10:00', '11:30') }],
    ['PC_ReserveModify', { ...beside, ...span('10:00', '11:00'), EmployeeID: first }],
  ] as const) {
    expect((await client.post(name, change)).success, name).toBe(false)
  }
  // A refused change may not leave part of itself behind, such as the emptied services or the
  // other employee.
  expect(await day()).toEqual(before)

  // Tag 1 gives the hour free, so the same time can be booked again. Were the old appointment then
  // allowed another state, two could claim that hour.
  await client.post('PC_ReserveModifyStatus', { ...early, Tag: 1 })
  expect((await book(span('10:00', '11:00'))).success).toBe(true)
  expect((await client.post('PC_ReserveModifyStatus', { ...early, Tag: 5 })).success).toBe(false)
})

it('books nothing in a store where the employee does not work', async () => {
  const { client, StoreID } = await signIn(accounts.beauty.owner)
  // The other store has to be looked up while the owner is signed in, before the same client
  // becomes the employee.
  const [other] = (await client.rows('AppV2EmployeeStore')).filter((store) => store.StoreID !== StoreID)
  await client.signIn(accounts.beauty.employee)
  const form = { ...span('10:00', '11:00'), StoreID: other.StoreID, UserName: 'Guest' }
  expect((await client.post('App_V2MemberOutsiderReserve', form)).message).toBe('You do not work in this store.')
})

it('books a member for the signed-in employee, and a move keeps what it does not send', async () => {
  const { client, StoreID, UserID } = await signIn()
  const [{ MemberID, UserName }] = await client.rows('App_V2AllMember', { start: 0, length: 1 })
  const [{ ProjectID }] = await client.rows('App_V2ReserveService')
  const terms = { Consume: 30, Cash: 20, Memo: 'Window seat', MemberID }
  // No EmployeeID is sent, so the appointment goes to the caller. The UserName differs from the
  // member's on purpose: the list below must show the name from the member's record.
  const form = { ...terms, ...span('10:00', '11:00'), StoreID, UserName: 'Name - 123', ProjectID: [ProjectID] }
  const { PaperNO } = (await client.post('App_V2MemberReserve', form)).data
  await client.post('App_V2MemberReserveModify', { PaperNO, ...span('10:30', '11:30') })

  const own = () => client.rows('App_V2EmpReserveList', { BegDate: DAY, EndDate: DAY })
  // Matching against an array also checks its length, so the move must not have left a second
  // appointment. The terms come back although the move sent only the number and times.
  expect(await own()).toMatchObject([{ ...terms, UserName, ProjectID, EmployeeID: UserID, BegDate: `${DAY} 10:30:00` }])
  await client.post('App_V2MemberReserveDel', { PaperNO })
  expect(await own()).toEqual([])
})

it('lets an appointment that overlaps another one take a note, but not a new time that does', async () => {
  const { client, StoreID } = await signIn()
  // Without an EmployeeID the server skips the check for free time, which is how the test gets two
  // overlapping appointments.
  const book = async (from: string, to: string) =>
    (await client.post('App_V2MemberOutsiderReserve', { ...span(from, to), StoreID, UserName: 'Guest' })).data.PaperNO
  await book('10:00', '11:00')
  const PaperNO = await book('10:30', '11:30')
  const change = async (from: string, to: string) =>
    (await client.post('App_V2MemberReserveModify', { PaperNO, ...span(from, to), Memo: 'Tea' })).success
  // The times are unchanged, so only the memo is new and the overlap is accepted. Moving to 10:45
  // asks for a new slot, and that still collides with the appointment until 11:00.
  expect(await change('10:30', '11:30')).toBe(true)
  expect(await change('10:45', '11:45')).toBe(false)
})

// Three outcomes end a due reminder: a later date, a stop, or a booking. The booking is sent
// without a UserName, since that is how the server tells the outcome of a reminder from an
// ordinary booking.
it.each([
  ['App_V2MemberNextReserve', { RemindDate: addDays(DAY, 1), RemindMemo: 'Away' }],
  ['App_V2MemberNoReserve', { RemindMemo: 'Moved' }],
  ['App_V2MemberReserve', span('10:00', '11:00')],
])('%s takes the member off the reminder list', async (name, form) => {
  const { client, StoreID } = await signIn()
  const [{ MemberID }] = await client.rows('App_V2AllMember', { start: 0, length: 1 })
  const due = async () => (await client.rows('App_V2RemindMember')).map((member) => member.MemberID)
  // A date in the past makes the member due at once.
  await client.post('App_V2MemberNextReserve', { MemberID, RemindDate: '2020-01-01', RemindMemo: 'Call' })
  expect(await due()).toContain(MemberID)
  await client.post(name, { ...form, MemberID, StoreID })
  expect(await due()).not.toContain(MemberID)
})

it('keeps the reminder of an employee when a colleague sets one for the same member', async () => {
  const { client } = await signIn()
  const [{ MemberID }] = await client.rows('App_V2AllMember', { start: 0, length: 1 })
  const remind = (RemindDate: string, RemindMemo: string) =>
    client.post('App_V2MemberNextReserve', { MemberID, RemindDate, RemindMemo })
  const due = async () => (await client.rows('App_V2RemindMember')).find((row) => row.MemberID === MemberID)?.RemindMemo
  await remind('2020-01-01', 'Ask about her knee')
  await remind('2020-01-02', 'Send the photos')
  await client.signIn(accounts.salon.manager)
  // The owner's second reminder has replaced the first. The manager's is added beside it and lies
  // far ahead, so the manager sees nothing due while the owner still sees 'Send the photos'.
  await remind('2099-01-01', 'After the holidays')
  expect(await due()).toBeUndefined()
  await client.signIn(accounts.salon.owner)
  expect(await due()).toBe('Send the photos')
})

it('lists a member who has stayed away no more once the reminders are stopped', async () => {
  const { client } = await signIn(accounts.salon.employee)
  const [{ MemberID }, ...others] = await client.rows('App_V2RemindDayMember')
  await client.post('App_V2MemberNoReserve', { MemberID, RemindMemo: 'Moved' })
  // Comparing with the remaining rows also shows that no other member left the list or changed
  // place.
  expect(await client.rows('App_V2RemindDayMember')).toEqual(others)
})
