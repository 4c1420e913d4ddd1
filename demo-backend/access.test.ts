import { expect, it } from 'vitest'
import { accounts } from './accounts'
import { CATEGORY, ORDER, ROLE, type Employee, type MerchantData } from './model'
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
