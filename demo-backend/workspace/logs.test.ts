/*
 * Tests service logs and follow-ups through the same requests that the pages send. Each test
 * starts from afterSale, which makes a fresh client and sells two services to a walk-in customer,
 * so that one visit and one order-day are waiting to be written up. The tests then switch roles by
 * signing in again on the same client, and reach into books, the server's live data, to check what
 * was stored or to set up a case that no request offers. Because books is shared with the server,
 * a change to it takes effect in the next request.
 */
import { expect, it } from 'vitest'
import { writePictures } from '@/core/values/percentEscape'
import { accounts } from '../accounts'
import { TestClient } from '../testClient'
import { worldOf } from '../world'

const { beauty } = accounts
const Pic = writePictures(['a.png'])
const content = { Memo: 'Dry skin at the temples', BeforePic: Pic, AfterPic: Pic }

/** Signs the employee in, with a sale of two services to a walk-in customer whose follow-ups fall due today. */
async function afterSale() {
  const client = new TestClient()
  await client.signIn(beauty.owner)
  const books = worldOf(`demo_world=${client['world']}`).merchants.get(beauty.MerchantNO)!
  const employee = books.employees.find(({ Mobile }) => Mobile === beauty.employee)!
  const { EmployeeID, StoreID } = employee
  const { ProjectID } = books.services.find(({ Price }) => Price > 150)!
  // Has to precede the sale, which creates the follow-ups. Day 0 makes the stage due on the day of
  // the sale, which is why key can use ChargeDay as its TrackDate.
  books.trackTemplates.find(({ stages }) => stages.length)!.stages[0].Day = 0

  async function sell() {
    const { data, message } = await client.post('App_V2OSOrderAdd', {
      ...{ StoreID, NonMemberUserName: 'Cy', NonMemberMobile: '13911112222', XianJin: 200 },
      ...{ ServiceID: [ProjectID, ProjectID], ServiceQty: [1, 1], ServiceTotal: [100, 100], ServiceOrderIdx: [1, 2] },
      ...{ ServiceEmployeeID: [EmployeeID, EmployeeID], ServiceEmployeeOrderIdx: [1, 2] },
    })
    if (!data) throw new Error(message)
    return books.orders.find(({ PaperNO }) => PaperNO === data.OrderPaperNO)!
  }
  const order = await sell()
  // The sale is posted by whoever is signed in, here the owner. The switch comes afterwards, so
  // that the tests begin as the employee who owes the work.
  await client.signIn(beauty.employee)
  const { MemberID, ChargeDay, PaperNO } = order
  return {
    client,
    books,
    employee,
    order,
    sell,
    visit: { MemberID, ChargeDay },
    key: { PaperNO, TrackDate: ChargeDay },
  }
}

it('keeps the badges equal to the lists and reports, and lowers them when the work is done', async () => {
  const { client, employee, visit, key } = await afterSale()
  const { StoreID, EmployeeID } = employee
  // Checks the badges against the lists at each call, then returns them so that two moments can be
  // compared.
  async function countOwn() {
    const { ServiceLogCount, TrackLogCount } = (await client.object('App_V2Bagde')).data
    expect((await client.object('App_V2ServiceLogOrder')).data.$1).toHaveLength(ServiceLogCount)
    expect(await client.rows('App_V2TrackLogOrder')).toHaveLength(TrackLogCount)
    return [ServiceLogCount, TrackLogCount]
  }
  const before = await countOwn()
  await client.post('App_V2ServiceLogOrderModify', { ...visit, ...content })
  await client.post('App_V2TrackFinish', { ...key, TrackMemo: '', Pic })
  // Each badge drops by one although two services were sold, since a visit needs one log and an
  // order-day one completion: 3 and 5 would become 2 and 4.
  expect(await countOwn()).toEqual(before.map((count) => count - 1))

  await client.signIn(beauty.manager)
  const { data: work } = await client.object('App_V2WorkRole1', { StoreID })
  for (const kind of ['ServiceLog', 'TrackLog']) {
    const counts = await client.rows(`App_V2${kind}Report`, { StoreID })
    expect(counts.reduce((total, { Qtys }) => total + Qtys, 0)).toBe(work[`${kind}Count`])
    const rows = await client.rows(`App_V2${kind}ReportDtl`, { StoreID, EmployeeID })
    // The detail may hold several rows for one piece of work, so distinct keys are counted instead
    // of rows. Service logs bring a GroupRowID, and follow-ups fall back on order and day.
    const cards = new Set(rows.map((row) => row.GroupRowID ?? row.PaperNO + row.TrackDate))
    // The report leaves out employees with nothing missing, hence the 0.
    expect(cards.size).toBe(counts.find((count) => count.EmployeeID === EmployeeID)?.Qtys ?? 0)
  }
})

it('takes a repeat and a later version of a note, but lets nobody else overwrite it', async () => {
  const { client, books, visit, key } = await afterSale()
  const write = async (note: string) => [
    (await client.post('App_V2ServiceLogOrderModify', { ...visit, ...content, Memo: note })).success,
    (await client.post('App_V2TrackFinish', { ...key, TrackMemo: note, Pic })).success,
  ]
  expect(await write('A hasty note')).toEqual([true, true])
  // The writer may improve the finished note, and the next line sends the same text again as if
  // the answer had been lost.
  expect(await write('The first note')).toEqual([true, true])
  expect(await write('The first note')).toEqual([true, true])
  await client.signIn(beauty.manager)
  // Being a manager does not help here: the work is finished and belongs to somebody else.
  expect(await write('The second note')).toEqual([false, false])

  // An array of one element also checks the length, so the repeats must not have added a second
  // log.
  expect(books.serviceLogs.filter((log) => log.MemberID === visit.MemberID)).toMatchObject([{ Memo: 'The first note' }])
  const notes = books.followUps.filter(({ PaperNO, FinishDate }) => PaperNO === key.PaperNO && FinishDate)
  // One completion writes its memo to both services of the order.
  expect(notes.map(({ TrackMemo }) => TrackMemo)).toEqual(['The first note', 'The first note'])
})

it('refuses what the merchant does not accept, and the logs of other employees', async () => {
  const { client, books, employee, order, visit, key } = await afterSale()
  const refusal = async (name: string, form: object) => (await client.post(name, form)).message
  expect(await refusal('App_V2ServiceLogOrderModify', { ...visit, ...content, Memo: 'Short' })).toContain('too short')
  // The refusal must leave the follow-up open, because the last check of this test needs it
  // unfinished.
  expect(await refusal('App_V2TrackFinish', { ...key, Pic: writePictures([]) })).toContain('evidence')

  const other = books.employees.find((item) => item !== employee)!
  const duties = [...order.lines.flatMap(({ credits }) => credits), ...books.followUps]
  // The right to a service log hangs on the credits of the sale and the right to a follow-up on
  // its own EmployeeID, so both are handed to the colleague.
  for (const duty of duties) duty.EmployeeID = other.EmployeeID
  expect(await refusal('App_V2ServiceLogOrderModify', { ...visit, ...content })).toContain('Only those who served')
  expect(await refusal('App_V2TrackFinish', { ...key, Pic })).toContain('Another employee')
})

it.each([
  'App_V2ServiceLogReport',
  'App_V2ServiceLogReportDtl',
  'PC_NurseLog',
  'App_V2TrackLogReport',
  'App_V2TrackLogReportDtl',
  'PC_TrackLog',
])('%s gives an employee their own rows and none of a colleague', async (name) => {
  const { client, books, employee } = await afterSale()
  const rowsOf = (EmployeeID: string) =>
    client.rows(name, { StoreID: employee.StoreID, EmployeeID, BegDate: '2000-01-01', EndDate: '2999-12-31' })
  // -1 asks for everybody, which for an employee still comes down to their own rows.
  const own = await rowsOf('-1')
  for (const other of books.employees.filter((item) => item !== employee)) {
    expect(await rowsOf(other.EmployeeID)).toEqual([])
  }

  await client.signIn(beauty.manager)
  // Without any rows of their own, the comparison below would hold for empty lists and prove
  // nothing.
  expect(own).not.toHaveLength(0)
  expect(await rowsOf(employee.EmployeeID)).toHaveLength(own.length)
  expect((await rowsOf('-1')).length).toBeGreaterThan(own.length)
})

it('finds the history of a walk-in customer whose number is masked, without what is still to come', async () => {
  const { client, employee, sell, key } = await afterSale()
  await client.signIn(beauty.owner)
  const second = await sell()
  await client.signIn(beauty.employee)
  // Makes the server mask the number for this employee, so the history request below sends the
  // masked form, as a page would.
  employee.ViewMobile = 0
  const { IsMember, MemberID, NonMemberMobile } = (await client.object('App_V2TrackLogOrderDtl', key)).data
  expect(NonMemberMobile).toBe('139****2222')

  const history = await client.rows('App_V2TrackLogHistory', { IsMember, MemberID, NonMemberMobile })
  // Two visits of two services give four rows. They share a TrackDate, so the later order comes
  // first by its greater PaperNO, and later stages of the template stay out.
  expect(history.map((entry) => entry.MemberID)).toEqual([second.MemberID, second.MemberID, MemberID, MemberID])
})
