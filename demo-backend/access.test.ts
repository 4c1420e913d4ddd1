import { expect, it } from 'vitest'
import { writeEscapedJson } from '@/core/values/percentEscape'
import { accounts } from './accounts'
import { worthOf } from './ledger/figures'
import { CATEGORY, ORDER, ROLE, type Credit, type Employee, type MerchantData } from './model'
import { addDays, today } from './storeTime'
import type { Parameters } from './server'
import { TestClient } from './testClient'
import { worldOf } from './world'

const { beauty } = accounts

/** Signs in as somebody who works in the first of the salon's two stores only. */
async function signIn(role: 'owner' | 'manager' | 'employee', changes: Partial<Employee> = {}) {
  const client = new TestClient()
  const { data: session } = await client.signIn(beauty[role])
  const books = worldOf(`demo_world=${client['world']}`).merchants.get(beauty.MerchantNO)!
  const self = books.employees.find(({ EmployeeID }) => EmployeeID === session.UserID)!
  Object.assign(self, { StoreIDS: [self.StoreID] }, changes)
  return { client, books, self }
}

interface Scene {
  books: MerchantData
  self: Employee
}

const here = ({ books }: Scene) => ({ StoreID: books.stores[0]!.StoreID })
const elsewhere = ({ books }: Scene) => ({ StoreID: books.stores[1]!.StoreID })
const member = ({ books }: Scene) => ({ MemberID: books.members[0]!.MemberID })
const owner = ({ books }: Scene) => books.employees[0]!
const technician = ({ books }: Scene) => books.employees[3]!
const edit = (employee: Employee, changes: Partial<Employee>) => ({ ...employee, UpdateFlag: 'U', ...changes })

function orderElsewhere(scene: Scene) {
  const { PaperNO } = scene.books.orders.findLast(
    ({ StoreID, Tag }) => StoreID === elsewhere(scene).StoreID && Tag === ORDER.paid,
  )!
  return { PaperNO, RelPaperNO: PaperNO, XianJin: 1 }
}

function orderOfColleague({ books, self }: Scene) {
  const isOwn = ({ EmployeeID }: { EmployeeID: string }) => EmployeeID === self.EmployeeID
  const { PaperNO } = books.orders.find(
    (order) =>
      order.StoreID === self.StoreID &&
      order.Tag === ORDER.paid &&
      !isOwn(order) &&
      !order.lines.some((line) => line.credits.some(isOwn)),
  )!
  return { PaperNO }
}

/** One piece of the first service for a member, paid in cash. */
function sale(scene: Scene, changes: object = {}) {
  const { ProjectID, Price } = scene.books.services[0]!
  const form = { ServiceID: [ProjectID], ServiceQty: [1], ServiceOrderIdx: [1], ServiceTotal: [Price], ...changes }
  return { ...here(scene), ...member(scene), ...form, XianJin: form.ServiceTotal[0] }
}

function areaElsewhere(scene: Scene) {
  const area = { CateNO: 'roof', CateDesc: 'Roof', Type: CATEGORY.tableAreas, OrderIdx: 0, RemindDay: 0 }
  scene.books.categories.push({ ...area, ...elsewhere(scene) })
  return { ...area, ...here(scene), UpdateFlag: 'U' }
}

const NO_RIGHT = 'no right'
const MANAGERS = 'owner and managers'
const STORE = 'not work in this store'
const ABOVE = 'cannot grant'
const OWNER = 'Only the owner may change'

type Case = [
  role: 'manager' | 'employee',
  changes: Partial<Employee>,
  call: string,
  refusal: string,
  form?: (scene: Scene) => object,
]

it.each<Case>([
  ['employee', { OutsiderConsume: 0 }, 'App_V2OSOrderAdd', NO_RIGHT, here],
  ['employee', { OutsiderConsume: 0 }, 'APP_V3QuickOrderAdd', NO_RIGHT, here],
  ['employee', { OutsiderConsume: 0 }, 'APP_TradeGoodsOrderAdd_v2', NO_RIGHT, here],
  ['employee', { MemberConsume: 0 }, 'App_V2OSOrderAdd', NO_RIGHT, member],
  ['employee', { MemberConsume: 0 }, 'App_V2QuickDebitCardAdd', NO_RIGHT, member],
  ['employee', { MemberConsume: 0 }, 'APP_V2MemberAddPackageGoods', NO_RIGHT, member],
  ['employee', {}, 'App_V2OSOrderAdd', STORE, elsewhere],
  ['employee', {}, 'App_V2OSOrderAdd', 'change a price', (scene) => sale(scene, { ServiceTotal: [0.01] })],
  ['employee', {}, 'App_V2OSOrderAdd', 'change the date', (scene) => sale(scene, { OrderDate: '2024-10-05 10:00:00' })],
  ['employee', {}, 'APP_V2MemberAddPackageGoods', 'change a price', (scene) => sale(scene, { ServiceTotal: [0.01] })],
  ['employee', {}, '/cloudPrint/printOrder', 'may not see this order', orderOfColleague],
  ['employee', {}, 'APP_OrderRefundSubmit', NO_RIGHT],
  ['employee', {}, '/suixingpay/orderRefund', NO_RIGHT],
  ['employee', {}, 'App_V2OrderCommissionModify2', NO_RIGHT],
  ['employee', {}, 'APP_MemberModify', NO_RIGHT, member],
  ['employee', {}, 'App_V2ModifyMember', NO_RIGHT, (scene) => ({ ...member(scene), GradeEndDate: '2099-01-01' })],
  ['employee', {}, 'APP_GoodsPriceBatchModify', MANAGERS],
  ['employee', {}, 'APP_V2MServiceModify', MANAGERS],
  ['employee', {}, 'APP_V2MMerchantModify', MANAGERS],
  ['employee', {}, 'APP_V2MStoreModify', MANAGERS, here],
  ['employee', {}, 'App_V2ConfigModify', MANAGERS, () => ({ Code: 'OrderReturnDay', Value: 999 })],
  ['employee', {}, '/userApi/removeSession', MANAGERS, () => ({ Mobile: beauty.owner })],
  ['employee', {}, 'SMSLianLuTaskModify', MANAGERS],
  ['employee', {}, 'SMSLianLuTaskSend', MANAGERS],
  ['manager', {}, '/userApi/removeSession', OWNER, () => ({ Mobile: beauty.owner })],
  ['manager', {}, 'EmployeeModify', OWNER, (scene) => edit(owner(scene), { Tag: 2, RoleID: ROLE.technician })],
  ['manager', {}, 'EmployeeModify', ABOVE, ({ self }) => edit(self, { RoleID: ROLE.owner })],
  ['manager', {}, 'EmployeeModify', ABOVE, (scene) => edit(technician(scene), { IsSysMan: 1 })],
  [
    'manager',
    {},
    'EmployeeModify',
    ABOVE,
    (scene) => ({ ...here(scene), UpdateFlag: 'I', RoleID: ROLE.owner, Mobile: '13811112222', Password: 'secret1' }),
  ],
  ['manager', {}, 'EmployeeModify', STORE, (scene) => edit(scene.self, { StoreIDS: [elsewhere(scene).StoreID] })],
  [
    'manager',
    { ViewCostPrice: 0 },
    'APP_V2MEmployeeStockPowerModify',
    ABOVE,
    ({ self }) => edit(self, { ViewCostPrice: 1 }),
  ],
  ['manager', {}, 'APP_V2MStoreModify', STORE, elsewhere],
  ['manager', {}, 'APP_V2MCateModify', STORE, areaElsewhere],
  ['manager', {}, 'GoodsCateDel', STORE, areaElsewhere],
  ['manager', {}, 'App_V2MemberOrderReturn', STORE, orderElsewhere],
  ['manager', {}, 'APP_OrderRefundSubmit', STORE, orderElsewhere],
  ['manager', {}, 'App_V2OrderCommissionModify2', STORE, (scene) => ({ ...orderElsewhere(scene), OrderIdx: 1 })],
])('refuses the %s %o the call %s: %s', async (role, changes, call, refusal, form) => {
  const { client, ...scene } = await signIn(role, changes)
  const body = form?.(scene) ?? {}
  const staff = structuredClone(scene.books.employees)
  const reply = await (call.startsWith('/') ? client.request('POST', call, { body }) : client.post(call, body))
  expect(reply).toMatchObject({ success: false, message: expect.stringContaining(refusal) })
  expect(scene.books.employees).toEqual(staff)
})

it('keeps another store’s figures from an employee, but not its members, whom all stores share', async () => {
  const { client, ...scene } = await signIn('employee')
  expect((await client.object('App_V2HomeRole1Data', elsewhere(scene))).message).toContain(STORE)
  expect(await client.rows('App_V2AllMember', elsewhere(scene))).not.toEqual([])
})

it('keeps the orders of colleagues and of other stores from an employee, and what they earn', async () => {
  const { client, ...scene } = await signIn('employee')
  const { books, self } = scene
  const ofColleague = orderOfColleague(scene)
  const there = orderElsewhere(scene)
  const { ChargeDay, MemberID } = books.orders.find(({ PaperNO }) => PaperNO === there.PaperNO)!
  books.orders = books.orders.filter(
    (order) => order.MemberID !== MemberID || order.ChargeDay !== ChargeDay || order.PaperNO === there.PaperNO,
  )
  const message = async (name: string, query: object) => (await client.object(name, query)).message
  for (const name of ['APP_OrderRefundDos', 'App_V2OrderPay', 'App_V2OrderCommission', 'App_V2OrderCommission2']) {
    const [own, other] = [ofColleague, there].map((order) => ({ ...order, OrderIdx: 1 }))
    expect([await message(name, own!), await message(name, other!)]).toEqual([
      'You may not see this order.',
      'You do not work in this store.',
    ])
  }
  expect(await message('AppV2MemberOrderDtl', { ChargeDay, MemberID })).toContain(STORE)
  expect((await client.object('PC_MerchantInfo')).data).toMatchObject({ Mobile: '', Mail: '' })

  const always = { BegDate: '2000-01-01', EndDate: '2999-12-31', StoreID: -1 }
  books.refunds.push({ ...books.refunds[0]!, ...there, StoreID: elsewhere(scene).StoreID })
  for (const [list, field] of [
    ['PC_TradReturnStd', 'PaperNO'],
    ['App_V2OrderStd20', 'PaperNO'],
    ['APP_VerifyCertStd', 'RelPaperNO'],
  ] as const) {
    const papers = new Set((await client.rows(list, always)).map((row) => row[field]))
    const stores = books.orders.filter(({ PaperNO }) => papers.has(PaperNO)).map(({ StoreID }) => StoreID)
    expect([list, ...new Set(stores)]).toEqual([list, self.StoreID])
  }
  const figures = async (store: object) => (await client.object('APP_V2DataStore', { ...always, ...store })).data
  expect(await figures({})).toEqual(await figures(here(scene)))

  const ranking = await client.rows('App_V2Top', { ...here(scene), beginDate: '2000-01-01', endDate: '2999-12-31' })
  expect(ranking.filter((row) => 'Cash' in row).map(({ EmployeeID }) => EmployeeID)).toEqual([self.EmployeeID])

  // Whoever makes refunds also makes those of colleagues' orders.
  self.ReturnOrder = 1
  expect(await message('APP_OrderRefundDos', ofColleague)).toBe('')
})

interface Caller extends Scene {
  client: TestClient
}

/** How many stores a list shows to somebody who names none: first to an employee of one store, then to one of both. */
async function countStores({ client, books, self }: Caller, list: string, papersOf: (row: Parameters) => string[]) {
  const counts = []
  for (const stores of [books.stores.slice(0, 1), books.stores]) {
    self.StoreIDS = stores.map(({ StoreID }) => StoreID)
    const papers = (await client.rows(list, { StoreID: -1 })).flatMap(papersOf)
    counts.push(new Set(books.orders.filter(({ PaperNO }) => papers.includes(PaperNO)).map((o) => o.StoreID)).size)
  }
  return counts
}

it.each<[string, (caller: Caller) => Promise<unknown>, unknown]>([
  [
    'top a card up with its own money',
    async ({ client, ...scene }) => {
      const { CardID, tiers } = scene.books.cardProducts[0]!
      const { CardIdx, CardSalePrice: SalePrice, CardGiveAmount: GiveAmount } = tiers[0]!
      const card = { ...member(scene), CardID, CardIdx, Amount: SalePrice, CreateDate: '', LastDay: '' }
      scene.books.memberCards = [card]
      const topUp = { DebitCardID: CardID, DebitCardIdx: CardIdx, SalePrice, GiveAmount, Consume: SalePrice }
      return (await client.post('App_V2DebitCardOrderAdd', { ...here(scene), ...member(scene), ...topUp })).message
    },
    'A card cannot pay for a top-up.',
  ],
  [
    'repay a debt from a card that nobody charges',
    async ({ client, books }) => {
      const { PaperNO, lines } = books.orders.findLast(({ Tag }) => Tag === ORDER.paid)!
      lines[0]!.Arrears = 10
      const form = { PaperNO, ArrearPaperNO: `${PaperNO}-${lines[0]!.Idx}`, Amount: 10, DebitCard: 10 }
      return (await client.post('App_V2ArrearsPay', form)).message
    },
    'A card cannot repay arrears.',
  ],
  [
    'see the visits of stores in which he does not work',
    (caller) =>
      countStores(caller, 'App_OrderStd_v3', ({ GoodsJSON }) =>
        JSON.parse(GoodsJSON).map((line: Parameters) => line.PaperNO),
      ),
    [1, 2],
  ],
  [
    'see the orders of stores in which he does not work',
    (caller) => countStores(caller, 'APP_TradGoodsStd', ({ PaperNO }) => [PaperNO]),
    [1, 2],
  ],
  [
    'see in the report of new members what colleagues earn in money',
    async ({ client, self }) => {
      const always = { BegDate: '2000-01-01', EndDate: '2999-12-31' }
      const credits: Credit[] = (await client.object('APP_ReportMemberNewOrderList', always)).data.$3
      return credits.filter((credit) => {
        const { workCash, saleCash } = worthOf(credit)
        const money = workCash + saleCash + credit.WorkCommissionItem + credit.TipAmount
        return money > 0 && credit.EmployeeID !== self.EmployeeID
      })
    },
    [],
  ],
])('lets no employee %s', async (_what, attempt, result) => {
  expect(await attempt(await signIn('employee', { IsViewAllOrder: 1 }))).toEqual(result)
})

it('lets a manager grant what he has, and a cashier switch the walk-in form and add goods', async () => {
  const { client, ...scene } = await signIn('manager')
  await client.post('EmployeeModify', edit(technician(scene), { ReturnOrder: 1 }))
  expect(technician(scene).ReturnOrder).toBe(1)
  await client.signIn(beauty.employee)
  const { CateNO } = scene.books.categories.find(({ Type }) => Type === CATEGORY.goods)!
  for (const [call, form] of [
    ['App_V2ConfigModify', { Code: 'OutsiderUserInfo', Value: 0 }],
    ['APP_V2MGoodsModify', { UpdateFlag: 'I', GoodsDesc: 'Comb', CateNO, Barcode: '6901234567892' }],
  ] as const) {
    expect(await client.post(call, form), call).toMatchObject({ success: true })
  }
})

it.each([
  { role: 'employee', shown: /^139\*{4}\d{4}$/ },
  { role: 'manager', shown: /^139\d{8}$/ },
] as const)('shows the $role the number on a held order as $shown', async ({ role, shown }) => {
  const { client, ...scene } = await signIn(role)
  const { MemberID } = scene.books.members.find(({ Mobile }) => Mobile)!
  await client.post('PC_MakeOrderModify', { ...here(scene), MemberID, ServicePaperNO: '7', JSON: '{}' })
  expect((await client.rows('APP_MakeOrderStd', here(scene))).at(-1)!.Mobile).toMatch(shown)
})

it('sells at every price that the tills offer, and on the day on which a parked order was begun', async () => {
  const { client, ...scene } = await signIn('employee')
  const [service] = scene.books.services
  const { MemberID } = scene.books.members.find(({ GradeNO }) => GradeNO)!
  Object.assign(service!, { Price: 200, FirstPrice: 99 })
  const { payAmount } = (await client.request('POST', '/douyin/verify', { body: { ...here(scene), Code: '30040050' } }))
    .data
  // The manager has agreed on another price, and the cashier parks the sale once more.
  const JSON = writeEscapedJson({ data: { [`service_${service!.ProjectID}_1`]: { price: 150 } } })
  const held = { ...here(scene), MemberID, ServicePaperNO: '7', JSON }
  scene.self.ModifyGoodsServiceDebitTimesPrice = 1
  const { PaperNO } = (await client.post('PC_MakeOrderModify', held)).data
  scene.self.ModifyGoodsServiceDebitTimesPrice = 0
  await client.post('PC_MakeOrderModify', { ...held, UpdateFlag: 'U', PaperNO, JSON: writeEscapedJson({}) })
  scene.books.heldOrders.at(-1)!.CreateDate = '2024-10-05 18:00:00'
  const free = scene.books.services[1]!
  free.FirstPrice = 0
  for (const changes of [
    { ServiceTotal: [200] },
    { ServiceTotal: [99] },
    { ServiceTotal: [190], MemberID },
    { ServiceTotal: [payAmount], ServiceDMCode: ['30040050'] },
    { ServiceTotal: [170], ServiceExtracharge: [-30] },
    { ServiceID: [free.ProjectID], ServiceTotal: [0] },
    { ServiceTotal: [150], MakeOrder_PaperNO: PaperNO, OrderDate: '2024-10-05 17:30:00' },
  ]) {
    const { message } = await client.post('App_V2OSOrderAdd', sale(scene, changes))
    expect([changes, message]).toEqual([changes, ''])
  }
  const usedVoucher = sale(scene, { ServiceTotal: [payAmount], ServiceDMCode: ['30040050'] })
  service!.Price = payAmount + 10
  expect((await client.post('App_V2OSOrderAdd', usedVoucher)).message).toContain('change a price')

  // Where it pays for nothing any more, an order may have it again, but nobody else.
  const verify = async (body: object) =>
    (await client.request('POST', '/douyin/verify', { body: { ...here(scene), Code: '30040050', ...body } })).data
  const order = scene.books.orders.find(({ lines }) => lines[0]!.DMCode)!
  expect(await verify({ ForOrder: 1 })).toBeNull()
  order.Tag = ORDER.cancelled
  expect(await verify({})).toBeNull()
  expect(await verify({ ForOrder: 1 })).toEqual({ payAmount })
  const twice = {
    ...usedVoucher,
    ServiceID: [free.ProjectID, free.ProjectID],
    ServiceQty: [1, 1],
    ServiceOrderIdx: [1, 2],
  }
  const lines = { ServiceTotal: [0, 0], ServiceDMCode: ['30040050', '30040050'], XianJin: 0 }
  expect((await client.post('App_V2OSOrderAdd', { ...twice, ...lines })).message).toContain('voucher has been used')
})

it('gives members their price only from the first to the last day of their benefits', async () => {
  const { client, ...scene } = await signIn('employee')
  const [store] = scene.books.stores
  const holder = scene.books.members.find(({ GradeNO }) => GradeNO)!
  const { MemberID } = holder
  scene.books.services[0]!.Price = 200
  const day = (offset: number) => addDays(today(store!), offset)
  for (const [GradeBegDate, GradeEndDate, price, isSold] of [
    ['', '', 190, true],
    [day(0), day(0), 190, true],
    [day(1), '', 0, false],
    [day(-9), day(-1), 0, true], // the sale may have been begun yesterday
    [day(-9), day(-2), 0, false],
  ] as const) {
    Object.assign(holder, { GradeBegDate, GradeEndDate })
    const { data } = await client.object('App_V2OutsiderSG', { MemberID })
    const { success } = await client.post('App_V2OSOrderAdd', sale(scene, { ServiceTotal: [190], MemberID }))
    expect([GradeBegDate, GradeEndDate, data.$1[0].GradePrice, success]).toEqual([
      ...[GradeBegDate, GradeEndDate, price, isSold],
    ])
  }
})

it('sells a parked order at the prices of the day on which it was parked, whoever parked it and whoever sells it', async () => {
  const { client, ...scene } = await signIn('employee')
  const [service] = scene.books.services
  const { MemberID } = scene.books.members.find(({ GradeNO }) => GradeNO)!
  for (const [price, customer] of [
    [200, {}],
    [190, { MemberID }],
  ] as const) {
    service!.Price = 200
    const JSON = writeEscapedJson({ data: { [`service_${service!.ProjectID}_1`]: { price } } })
    const held = { ...here(scene), ...customer, ServicePaperNO: '7', JSON }
    const { PaperNO } = (await client.post('PC_MakeOrderModify', held)).data
    service!.Price = 250
    const form = sale(scene, { ServiceTotal: [price], ...customer })
    expect((await client.post('App_V2OSOrderAdd', form)).message).toContain('change a price')
    expect((await client.post('App_V2OSOrderAdd', { ...form, MakeOrder_PaperNO: PaperNO })).message).toBe('')
  }
})

it('sells a parked order on the day that a colleague with the right has chosen', async () => {
  const { client, ...scene } = await signIn('employee')
  const form = sale(scene, { OrderDate: '2024-10-05 17:30:12' })
  const JSON = writeEscapedJson({ OrderDate: '2024-10-05 17:30' })
  const messages = []
  for (const right of [0, 1] as const) {
    scene.self.ModifyOrderDate = right
    const held = { ...here(scene), ServicePaperNO: String(right), JSON }
    const { PaperNO: MakeOrder_PaperNO } = (await client.post('PC_MakeOrderModify', held)).data
    scene.self.ModifyOrderDate = 0
    messages.push((await client.post('App_V2OSOrderAdd', { ...form, MakeOrder_PaperNO })).message)
  }
  expect(messages).toEqual([expect.stringContaining('change the date'), ''])
})

it('finds masked numbers by all of their digits or the last four, and not one by one', async () => {
  const { client, ...scene } = await signIn('employee')
  const { Mobile } = scene.books.members.find(({ Mobile }) => Mobile)!
  const find = async (Keyword: string) => (await client.rows('App_V2AllMember', { Keyword })).length
  expect(await Promise.all([Mobile, ` ${Mobile.slice(3)}`, Mobile.slice(-4)].map(find))).toEqual([1, 1, 1])
  expect(await Promise.all([Mobile.slice(0, 8), Mobile.slice(-5), Mobile.slice(-6)].map(find))).toEqual([0, 0, 0])
})

it('shows an employee’s record, account and receipts only to whom they concern', async () => {
  const { client, ...scene } = await signIn('employee')
  const colleague = technician(scene)
  Object.assign(colleague, { Memo: 'On probation' })
  const read = async (EmployeeID: string) => (await client.object('APP_V2MEmployee', { EmployeeID })).data
  const record = await read(colleague.EmployeeID)
  expect(record).toMatchObject({ UserName: colleague.UserName, Mobile: '' })
  for (const field of ['Memo', 'SaleBonusNO', 'MemberConsume']) expect(record).not.toHaveProperty(field)
  expect(await read(scene.self.EmployeeID)).toMatchObject({ Mobile: scene.self.Mobile, MemberConsume: 1 })
})
