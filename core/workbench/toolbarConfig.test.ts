// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { fakeBackend, fakeShell } from '../testing/fakes'
import { $toolbar_config } from './toolbarConfig'
import type { ToolbarEntry } from './toolbarCatalogue'

const EMPLOYEE = '/fastApi/apiGet/dataObject/App_V2EmployeeConfig'
const RIGHTS = '/fastApi/apiGet/dataObject/App_EmpPower'
const SELECTION = 'overseas_workbench_toolbar_selection_v1_7'
const signedIn = (fields: object = {}) => ({ token: 't', merchantNO: 7, roleID: '1', registerCountry: 'CN', ...fields })
const urls = (entries: ToolbarEntry[]) => entries.map(({ url }) => url)
const stored = (...entries: string[]) => entries.map((url) => ({ url }))

beforeEach(() => void fakeBackend({}))
afterEach(() => vi.restoreAllMocks())

it('reads the names of older versions, drops what is gone, and stores the list mended', async () => {
  const { readJson } = fakeShell({
    session: signedIn(),
    toolbar_config: [{ desc: '会员列表', icon: 'old.png' }, '桌台点单历史', { url: '拍照入库' }, { url: 'worker_role1_reserve_list' }], // prettier-ignore
  })
  const entries = await $toolbar_config.getConfig()
  expect(urls(entries)).toEqual([
    'order_member_consume_select_index',
    'order_catering_table_order_list',
    'worker_role1_reserve_v2_index',
  ])
  expect(entries[0]).toEqual({
    url: 'order_member_consume_select_index',
    icon: expect.stringContaining('order_member_consume_select_index'),
    displayKey: 'toolbar.apps.order_member_consume_select_index',
  })
  expect(readJson('toolbar_config')).toEqual(entries)
})

it.each([
  { viewer: 'owner in China', session: {}, sees: ['gross', 'vouchers'] },
  { viewer: 'manager in China', session: { roleID: 2 }, sees: ['vouchers'] },
  { viewer: 'owner abroad', session: { registerCountry: 'HK' }, sees: ['gross', 'shop', 'marketing'] },
  { viewer: 'owner without a country', session: { registerCountry: '' }, sees: ['gross'] },
])('shows the $viewer $sees, and keeps the rest stored', async ({ session, sees }) => {
  const short: Record<string, string> = {
    report_gross_profit_index: 'gross',
    order_douyin_meituan_index: 'vouchers',
    overseas_online_store_index: 'shop',
    overseas_marketing_index: 'marketing',
  }
  const { readJson } = fakeShell({ session: signedIn(session), toolbar_config: stored(...Object.keys(short)) })
  expect(urls(await $toolbar_config.getConfig()).map((url) => short[url])).toEqual(sees)
  expect(readJson('toolbar_config')).toHaveLength(4)
})

it.each([
  { rights: {}, sees: ['walk-in', 'package', 'scan'] },
  { rights: { OutsiderConsume: 0 }, sees: ['package', 'scan'] },
  { rights: { MemberConsume: 0 }, sees: ['walk-in', 'scan'] },
  { rights: { OutsiderConsume: 0, MemberConsume: 0 }, sees: [] },
])('shows an employee with $rights the tills $sees', async ({ rights, sees }) => {
  const short: Record<string, string> = {
    order_outsider_add_index: 'walk-in',
    order_quickTimesAdd_index: 'package',
    order_quick_goods_add_index: 'scan',
  }
  fakeShell({
    session: signedIn({ roleID: 3, userID: 9 }),
    emp_power: { merchantNO: 7, userID: 9, expiresAt: 0, data: rights },
    toolbar_config: stored(...Object.keys(short)),
  })
  expect(urls(await $toolbar_config.getConfig()).map((url) => short[url])).toEqual(sees)
})

it('waits for the rights at the first sign-in, but not for long', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const till = 'order_outsider_add_index'
  const signIn = () => fakeShell({ session: signedIn({ roleID: 3, userID: 9 }), toolbar_config: stored(till) }).callsOf
  const sees = async () => urls(await $toolbar_config.getConfig())
  signIn()
  fakeBackend({ [RIGHTS]: { OutsiderConsume: 0 } })
  expect(await sees()).toEqual([])

  signIn()
  fakeBackend({ [RIGHTS]: new Error('Closed') })
  expect(await sees()).toEqual([till])

  vi.useFakeTimers()
  const callsOf = signIn()
  let answer = (_rights: object) => {}
  fakeBackend({ [RIGHTS]: new Promise((resolve) => (answer = resolve)) })
  const early = sees()
  await vi.advanceTimersByTimeAsync(3000)
  expect(await early).toEqual([till])
  answer({ OutsiderConsume: 0 })
  await vi.waitFor(() => expect(callsOf('send')).toEqual(['send reload_home_toolbar undefined']))
  expect(await sees()).toEqual([])
  vi.useRealTimers()
})

it('puts the overseas entries last and leaves out the one that the user took away', async () => {
  const { readJson } = fakeShell({
    session: signedIn({ registerCountry: 'US' }),
    toolbar_config: stored('member_add_index'),
  })
  const entries = await $toolbar_config.getConfig()
  expect(urls(entries)).toEqual(['member_add_index', 'overseas_online_store_index', 'overseas_marketing_index'])

  await $toolbar_config.modifyConfig([entries[2]!, entries[0]!])
  expect(readJson(SELECTION)).toEqual(['overseas_marketing_index'])
  expect(urls(await $toolbar_config.getConfig())).toEqual(['member_add_index', 'overseas_marketing_index'])
})

it('starts from the defaults of the trade, without walk-in sales for whom they are barred', async () => {
  const { prefs } = fakeShell({ session: signedIn() })
  fakeBackend({ [EMPLOYEE]: { SysVersion: 'canyin' } })
  expect(urls(await $toolbar_config.getConfig())).toContain('order_catering_table_index')

  prefs.set('toolbar_config', '')
  fakeBackend({ [EMPLOYEE]: { SysVersion: 'other', OutsiderConsume: '0' } })
  const general = urls(await $toolbar_config.getConfig())
  expect(general).toHaveLength(14)
  expect(general).not.toContain('order_outsider_add_index')

  await $toolbar_config.modifyConfig([])
  expect(await $toolbar_config.getConfig()).toEqual([])
})

it('offers work orders and walk-in sales only to those who may have them', async () => {
  fakeShell({ session: signedIn({ registerCountry: 'US' }) })
  const offered = async (employee: object) => {
    fakeBackend({ [EMPLOYEE]: { SysVersion: 'qmei', ...employee } })
    return urls((await $toolbar_config.getTemplate()).store)
  }
  const barred = await offered({ OutsiderConsume: 0 })
  expect(barred).not.toContain('qmei_construction_modify')
  expect(barred).not.toContain('order_outsider_add_index')
  expect(barred).not.toContain('order_douyin_meituan_index')
  expect(barred.slice(-2)).toEqual(['overseas_online_store_index', 'overseas_marketing_index'])
  expect(await offered({ QMOrder: 1 })).toEqual(
    expect.arrayContaining(['qmei_construction_modify', 'order_outsider_add_index']),
  )
})
