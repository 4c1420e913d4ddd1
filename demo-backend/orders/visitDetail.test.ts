import { expect, it } from 'vitest'
import { creditLists, newCredit, type CreditRow } from '@/sales/records/lineCredits'
import { arrangeVisit, sumOrderAmount } from '@/sales/records/visit'
import { audit } from '../audit'
import { recordSale } from '../ledger/sales'
import { LINE, ORDER, type Payments } from '../model'
import { storeTime } from '../storeTime'
import { TestClient } from '../testClient'
import { worldOf } from '../world'

const SHOP = { beauty: '13800001001', beautician: '13800001003' }

/** Somebody at the till, with a look into the books. */
async function till(account: string) {
  const client = new TestClient()
  const { data: session } = await client.signIn(account)
  const books = worldOf(`demo_world=${client['world']}`).merchants.get(session.MerchantNO)!
  const store = books.stores.find(({ StoreID }) => StoreID === session.StoreID)!
  const by = { StoreID: store.StoreID, EmployeeID: session.UserID, CreateDate: storeTime(store) }
  const staff = books.employees.filter(({ StoreID }) => StoreID === store.StoreID)
  const [service] = books.services
  const sell = (MemberID: string, payments: Payments) =>
    recordSale(books, {
      ...{ ...by, MemberID, payments, TipAmount: 10 },
      lines: [
        {
          ...{ Type: LINE.service, RelContentID: service!.ProjectID, RelContentName: service!.ProjectDesc },
          SalePrice: 90,
          servers: [{ EmployeeID: staff[0]!.EmployeeID, IsAssign: 1, TipAmount: 10 }],
        },
      ],
    })
  const visit = async (key: object) => arrangeVisit((await client.object('AppV2MemberOrderDtl', key)).data)
  return { client, books, staff, sell, visit }
}

it('shows a visit whole, and cancels its orders one by one', async () => {
  const { client, books, sell, visit } = await till(SHOP.beauty)
  const { MemberID } = books.members.find(
    (member) => !books.orders.some((order) => order.MemberID === member.MemberID),
  )!
  const [paid, unpaid] = [sell(MemberID, { XianJin: 100 }), sell(MemberID, { XianJin: 40, QRCode: 60 })]
  const { ChargeDay } = paid

  const before = await visit({ ChargeDay, MemberID })
  expect(before).toMatchObject({ Days: 0, IsNonMember: 0, ReturnOrderPower: 1, ModifyCommission: 1, IsServiceLog: 0 })
  expect(before.orders.map(({ PaperNO }) => PaperNO)).toEqual([paid.PaperNO, unpaid.PaperNO])
  expect(before.orders[1]).toMatchObject({ Tag: ORDER.unpaid, QRCodePayAmount: 60, payment: { XianJin: 40 } })
  expect(sumOrderAmount(before.orders, 'CashAmount').toNumber()).toBe(130)
  expect(before.orders[0]!.lines[0]!.employees[0]).toMatchObject({ TipAmount: 10, IsAssign: 1 })

  const beautician = new TestClient()
  Object.assign(beautician, { world: client['world'] })
  await beautician.signIn(SHOP.beautician)
  const cancel = (from: TestClient, PaperNO: string) => from.post('App_V2MemberOrderReturn', { PaperNO })
  expect(await cancel(beautician, paid.PaperNO)).toMatchObject({ success: false })
  expect(await cancel(client, paid.PaperNO)).toMatchObject({ success: true })
  expect(await cancel(client, paid.PaperNO)).toMatchObject({ success: false })
  expect(await cancel(client, unpaid.PaperNO)).toMatchObject({ success: true })
  expect((await visit({ ChargeDay, MemberID })).orders.map(({ Tag }) => Tag)).toEqual([2, 2])
  // The cash of the second order has to be given back too, though its phone part never came.
  expect(books.refunds.slice(-2).map(({ payments }) => payments)).toEqual([{ XianJin: 100 }, { XianJin: 40 }])
  expect(audit(books)).toEqual([])
})

it('credits a line to others, who are asked whether they agree', async () => {
  const { client, books, staff, sell } = await till(SHOP.beauty)
  const order = sell('', { XianJin: 100 })
  const key = { PaperNO: order.PaperNO, OrderIdx: 1 }
  const read = async () => (await client.object('App_V2OrderCommission2', key)).data
  const save = (rows: CreditRow[]) =>
    client.post('App_V2OrderCommissionModify2', { RelPaperNO: order.PaperNO, OrderIdx: 1, ...creditLists(rows) })

  const line = await read()
  expect(line).toMatchObject({ type: 'service', WorkCommissionType: 1, $1: [{ RelContentID: line.RelContentID }] })
  const [first, second, third] = staff.map(({ EmployeeID, UserName }) => newCredit(EmployeeID, UserName))

  expect(await save([])).toMatchObject({ success: false })
  expect(await save([second!, second!])).toMatchObject({ success: false })
  // The customer's wish stays with whom it was for.
  await save([{ ...line.$1[0], WorkCommission: 20, WorkCommissionType: 1 }, second!])
  expect(order.lines[0]!.credits).toMatchObject([
    {
      EmployeeID: first!.EmployeeID,
      IsAssign: 1,
      AssignWorkCommission: 20,
      AssignWorkCommissionType: 1,
      TipAmount: 10,
    },
    { EmployeeID: second!.EmployeeID, IsAssign: 0, WorkCommission: 0, WorkCommissionType: 3, TipAmount: 0 },
  ])
  expect((await read()).$1[0]).toMatchObject({ WorkCommission: 20, WorkCommissionType: 1 })

  await save([second!, third!])
  expect(order.lines[0]!.credits.map(({ TipAmount }) => TipAmount)).toEqual([0, 10])
  const answers = books.commissionChecks.at(-1)!.answers.map(({ UpdateFlag, EmployeeID }) => [UpdateFlag, EmployeeID])
  expect(answers).toEqual([
    ['U', second!.EmployeeID],
    ['I', third!.EmployeeID],
    ['D', first!.EmployeeID],
  ])
  expect(audit(books)).toEqual([])
})

it('gives the tip of an employee who is removed to those who stay', async () => {
  const { client, books, staff, sell } = await till(SHOP.beauty)
  const order = sell('', { XianJin: 100 })
  const [first, second] = staff.map(({ EmployeeID, UserName }) => newCredit(EmployeeID, UserName))
  for (const rows of [[first!, second!], [second!]]) {
    await client.post('App_V2OrderCommissionModify2', { RelPaperNO: order.PaperNO, OrderIdx: 1, ...creditLists(rows) })
  }
  const { credits } = order.lines[0]!
  expect(credits).toMatchObject([{ EmployeeID: second!.EmployeeID, TipAmount: 10 }])
  expect(audit(books)).toEqual([])

  credits[0]!.TipAmount = 0
  expect(audit(books)).toContainEqual(expect.stringContaining('tips of 10 on line 1 have become 0'))
})

it.each([
  { name: 'App_V2ArrearsPay', success: false, refunds: [] },
  { name: 'App_V2MemberOrderReturn', success: true, refunds: [{ payments: { XianJin: 40, QRCode: 60 } }] },
])('asks the acquirer about a waiting repayment before $name', async ({ name, success, refunds }) => {
  const { client, books, sell } = await till(SHOP.beauty)
  const order = sell(books.members[0]!.MemberID, { XianJin: 100 })
  const { PaperNO } = order
  order.lines[0]!.Arrears = 60
  order.payments.XianJin = 40
  const owed = { PaperNO, ArrearPaperNO: `${PaperNO}-1` }
  const { OrderPaperNO } = (await client.post('App_V2ArrearsPay', { ...owed, QRCode: 60 })).data
  // The customer pays, but the page is left before it hears of that.
  await client.request('POST', '/suixingpay/getOrderPayQRCode', { query: { PaperNO: OrderPaperNO } })

  expect(await client.post(name, { ...owed, XianJin: 60 })).toMatchObject({ success })
  expect(books.refunds.filter((refund) => refund.PaperNO === PaperNO)).toMatchObject(refunds)
  expect(await client.rows('App_V2ArrearPayLog', { PaperNO, Idx: 1 })).toMatchObject([{ Tag: ORDER.paid, Amount: 60 }])
  expect(audit(books)).toEqual([])
})

it('counts a repaid debt in the drawer of the store that takes the money, and only for its staff', async () => {
  const { client, books, sell } = await till(SHOP.beauty)
  const order = sell(books.members[0]!.MemberID, { XianJin: 100 })
  const { PaperNO, ChargeDay } = order
  order.lines[0]!.Arrears = 90
  order.payments.XianJin = 10
  const [here, there] = books.stores.map(({ StoreID }) => StoreID)
  const repay = (payment: object) =>
    client.post('App_V2ArrearsPay', { PaperNO, ArrearPaperNO: `${PaperNO}-1`, ...payment })
  async function drawers() {
    const days = { BegDate: ChargeDay, EndDate: ChargeDay }
    const totals = [here, there].map((StoreID) => client.query('APP_Receive', { ...days, StoreID }))
    return (await Promise.all(totals)).map(({ data }) => Number(data.StdQuerySum.XianJinMoney))
  }
  const [cashHere, cashThere] = await drawers()
  await repay({ StoreID: there, XianJin: 30 })
  await repay({ XianJin: 5 }) // as older apps do
  expect(await drawers()).toEqual([cashHere! + 5, cashThere! + 30])

  const colleague = books.employees.findLast(({ StoreIDS, Tag }) => !Tag && !StoreIDS.includes(here!))!
  await client.signIn(colleague.Mobile)
  expect((await repay({ StoreID: here, XianJin: 5 })).message).toBe('You do not work in this store.')
  const { OrderPaperNO } = (await repay({ StoreID: there, QRCode: 55 })).data
  expect(await client.object('App_V2OrderPay', { PaperNO: OrderPaperNO })).toMatchObject({ data: { QRCode: 55 } })
  expect(audit(books)).toEqual([])
})

it('lists a debt repaid in another store as a visit only there', async () => {
  const { client, books, sell } = await till(SHOP.beauty)
  const { MemberID } = books.members.find((member) => !books.orders.some((one) => one.MemberID === member.MemberID))!
  const order = sell(MemberID, { XianJin: 100 })
  const { PaperNO, ChargeDay, lines } = order
  Object.assign(lines[0]!, { Arrears: 90, OwedCommission: 9 })
  order.ChargeDay = '2020-01-01'
  const [here, there] = books.stores.map(({ StoreID }) => StoreID)
  await client.post('App_V2ArrearsPay', { PaperNO, ArrearPaperNO: `${PaperNO}-1`, StoreID: there, XianJin: 90 })
  const visits = [here, there].map(async (StoreID) => {
    const rows = await client.rows('APP_ReportMemberVisitList', { BegDate: ChargeDay, EndDate: ChargeDay, StoreID })
    return rows.filter((row) => row.MemberID === MemberID).length
  })
  expect(await Promise.all(visits)).toEqual([0, 1])
})

it('replaces a repayment that waits for the phone, but not one that has come', async () => {
  const { client, books, sell } = await till(SHOP.beauty)
  const order = sell(books.members[0]!.MemberID, { XianJin: 100 })
  const { PaperNO } = order
  order.lines[0]!.Arrears = 90
  order.payments.XianJin = 10
  const acquirer = (path: string, PaperNO: string) =>
    client.request('POST', `/suixingpay/${path}`, { query: { PaperNO } })
  const tell = (answer: string) => client.request('POST', '/demo/acquirer', { body: { answer } })
  const repay = (payments: Payments, UnpaidPaperNO?: string) =>
    client.post('App_V2ArrearsPay', { PaperNO, ArrearPaperNO: `${PaperNO}-1`, ...payments, UnpaidPaperNO })
  const askPhone = async (payments: Payments) => {
    const { OrderPaperNO } = (await repay(payments)).data
    await acquirer('getOrderPayQRCode', OrderPaperNO)
    return OrderPaperNO
  }

  await tell('waiting')
  const late = await askPhone({ XianJin: 10, QRCode: 20 })
  expect(await repay({ XianJin: 20 }, late)).toMatchObject({ success: true })
  await tell('paid')
  // Its cash is booked, but no money came by phone.
  expect(await acquirer('queryArrearTag', late)).toMatchObject({ paySuccess: false })

  const paid = await askPhone({ QRCode: 20 })
  expect((await repay({ XianJin: 20 }, paid)).message).toContain('paid by phone')
  expect(await acquirer('queryArrearTag', paid)).toMatchObject({ paySuccess: true })
  const { Amount, SurplusArrears } = (await client.object('App_V2ArrearPayInfo', { PaperNO, Idx: 1 })).data
  expect([Amount, SurplusArrears, audit(books)]).toEqual([50, 40, []])
})

it('gives a payment back that came by phone just before the void, and lets none come after it', async () => {
  const { client, books, sell } = await till(SHOP.beauty)
  const acquirer = (path: string, PaperNO: string) =>
    client.request('POST', `/suixingpay/${path}`, { query: { PaperNO } })
  const tell = (answer: string) => client.request('POST', '/demo/acquirer', { body: { answer } })
  const [paid, late] = [sell('', { QRCode: 100 }), sell('', { QRCode: 100 })]
  await acquirer('getOrderPayQRCode', paid.PaperNO)
  const { data } = await client.post('App_V2MemberOrderReturn', { PaperNO: paid.PaperNO })
  expect(books.refunds.at(-1)).toMatchObject({ ...data, PaperNO: paid.PaperNO, payments: { QRCode: 100 } })

  await tell('waiting')
  await acquirer('getOrderPayQRCode', late.PaperNO)
  await client.post('App_V2MemberOrderReturn', { PaperNO: late.PaperNO })
  await tell('paid')
  expect(await acquirer('queryTag', late.PaperNO)).toMatchObject({ paySuccess: false })
  expect([late.Tag, audit(books)]).toEqual([ORDER.cancelled, []])

  late.AskedWallet = 'WECHAT'
  expect(audit(books)).toEqual([expect.stringContaining('still payable by phone')])
})

it('refuses a quick package without contents', async () => {
  const { client, books } = await till(SHOP.beauty)
  const sale = {
    StoreID: books.stores[0]!.StoreID,
    MemberID: books.members[0]!.MemberID,
    Amount: 0,
    ServiceID: [],
    GoodsID: [],
  }
  expect((await client.post('APP_V2MemberAddPackageGoods', sale)).message).toContain('at least one')
})
