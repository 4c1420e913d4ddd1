// @vitest-environment happy-dom
import { afterEach, expect, it, vi } from 'vitest'
import { $emp_config } from './employeeConfig'
import { $empPower } from './employeePower'
import { fakeBackend, fakeShell } from '../testing/fakes'
import { $config } from './merchantConfig'
import { $tempPrefs } from '../shell/tempPrefs'

const CONFIG = '/fastApi/apiGet/query/App_V2Config'
const POWER = '/fastApi/apiGet/dataObject/App_EmpPower'
const session = { token: 't', merchantNO: 'M1', userID: 5, sysVersion: 'mei' }
/**
 * Shapes values like the backend's reply, one row per code. A code left out has no row, so
 * `configOf` falls back to its usual value.
 */
const rows = (values: Record<string, unknown>) => ({
  StdQuery: Object.entries(values).map(([Code, Value]) => ({ Code, Value })),
})

afterEach(() => vi.restoreAllMocks())

// Flags are compared as text with '1', so the number 0 turns off `outsiderUserInfo`, which is on
// by default. `10,2☷5,1` gives two choices, each with the commission before its type.
it.each([
  {
    title: 'a merchant who has set nothing',
    values: {},
    config: {
      outsiderUserInfo: true,
      serviceLogMinLen: 0,
      serviceLogImgBefore: false,
      reserveTime: '15',
      orderDisplayGoodsImage: false,
      orderTipEnabled: true,
      orderTipChoise: '',
      orderTipChoices: [],
    },
  },
  {
    title: 'numbers and texts alike',
    values: { OutsiderUserInfo: 0, ServiceLogImgBefore: 1, ServiceLogMinLen: '20', OrderTipChoise: '10,2☷5,1' },
    config: {
      outsiderUserInfo: false,
      serviceLogImgBefore: true,
      serviceLogMinLen: 20,
      orderTipChoices: [
        { SaleCommission: 10, SaleCommissionType: 2 },
        { SaleCommission: 5, SaleCommissionType: 1 },
      ],
    },
  },
])('reads the configuration of $title', async ({ values, config }) => {
  fakeShell({ session })
  fakeBackend({ [CONFIG]: rows(values) })
  await expect($config.getConfig()).resolves.toMatchObject(config)
})

it('asks for the configuration once, again after a change, and takes the trade over', async () => {
  // This stored copy lacks `orderTipChoise`, so `getConfig` passes over it and asks the backend
  // despite the `reserveTime` in it.
  const { readJson } = fakeShell({ session, config: { reserveTime: '30' } })
  const paths = fakeBackend({ [CONFIG]: rows({ SysVersion: 'pet' }) })
  await $config.getConfig()
  await $config.getConfig()
  expect(paths).toEqual([CONFIG])
  // A single `SysVersion` row replaces the trade in the session, here `mei` by `pet`, and leaves
  // the other fields alone.
  expect(readJson('session')).toEqual({ ...session, sysVersion: 'pet' })
  await $config.modifyConfig('OutsiderUserInfo', 0)
  await $config.getConfig()
  // One read before the change and one after it, since `modifyConfig` drops the stored copy. The
  // filter keeps the request of the change itself out of the count.
  expect(paths.filter((path) => path === CONFIG)).toHaveLength(2)
})

it('keeps the stored configuration when a change is refused', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const { readJson } = fakeShell({ session, config: { orderTipChoise: '' } })
  fakeBackend({ '/fastApi/apiPost/App_V2ConfigModify': new Error('No') })
  // The rejection leaves `modifyConfig` before it reaches `clearConfig`, so the stored copy
  // survives.
  await expect($config.modifyConfig('ReserveTime', 5)).rejects.toThrow('No')
  expect(readJson('config')).toEqual({ orderTipChoise: '' })
})

// With `now` at 1000, an `expiresAt` of 1000 is already too old, because the comparison is strict.
// The record's user '5' still matches the session's number 5.
it.each([
  { title: 'the same user', stored: {}, reads: 0 },
  { title: 'another user', stored: { userID: 6 }, reads: 1 },
  { title: 'another merchant', stored: { merchantNO: 'M2' }, reads: 1 },
  { title: 'more than 20 minutes ago', stored: { expiresAt: 1000 }, reads: 1 },
])('takes stored rights of $title with $reads reads', async ({ stored, reads }) => {
  const record = { merchantNO: 'M1', userID: '5', expiresAt: 2000, data: { ReturnOrder: 1 } }
  fakeShell({ session, emp_power: { ...record, ...stored } })
  const paths = fakeBackend({ [POWER]: { ReturnOrder: '0' } })
  // The stored right is 1 and the backend's is '0', so the answer also shows which of the two was
  // used.
  await expect($empPower.hasPower('ReturnOrder', { now: 1000 })).resolves.toBe(!reads)
  expect(paths).toHaveLength(reads)
})

it('shares one read of the rights, and stores none that were cleared meanwhile', async () => {
  const { prefs, readJson } = fakeShell({ session })
  const paths = fakeBackend({ [POWER]: { ReturnOrder: '1' } })
  // The calls start before the first reply, so the later ones join the read under way, even the
  // forced one. `Track` is missing from the reply and counts as not granted.
  const asked = [$empPower.hasPower('ReturnOrder'), $empPower.hasPower('Track'), $empPower.getEmpPower({ force: true })]
  await expect(Promise.all(asked)).resolves.toEqual([true, false, { ReturnOrder: '1' }])
  expect(paths).toEqual([POWER])
  expect(readJson('emp_power')).toMatchObject({ merchantNO: 'M1', userID: 5 })

  const slow = vi.fn(async () => {
    // `startReading` sets `reading` only once `read` has handed back its promise. A clear made
    // before that would be overwritten, and the late reply would be stored after all.
    await Promise.resolve() // the page goes on while the request is under way
    await $empPower.clearEmpPower()
    return new Response('{"success":true,"data":{}}')
  })
  vi.stubGlobal('fetch', slow)
  await $empPower.getEmpPower({ force: true })
  expect(slow).toHaveBeenCalledTimes(1)
  // The clear unset `reading`, so the finished read no longer finds itself there and skips its
  // write.
  expect(prefs.get('emp_power')).toBe('')
})

it('gives the employee three days at once unless set otherwise, also after an unreadable text', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { prefs } = fakeShell({ session })
  // Text that cannot be parsed counts as nothing stored, so the backend is asked. Its `AppConfig`
  // holds no settings either, which leaves the default of 3.
  prefs.set('employee_config', '{')
  fakeBackend({ '/fastApi/apiGet/dataObject/App_V2EmployeeConfig': { AppConfig: '' } })
  await expect($emp_config.getConfig()).resolves.toEqual({ reserve_display_day: 3 })
  prefs.set('employee_config', '{"reserve_display_day":7}')
  await expect($emp_config.getConfig()).resolves.toEqual({ reserve_display_day: 7 })
})

it('remembers a date range for each home view, replacing the older one whole', () => {
  const { readJson } = fakeShell()
  $tempPrefs.setHomeTabs2ManagerMode('employee')
  $tempPrefs.setHomeTabs2HomeDate('manager', { quickType: 20 })
  $tempPrefs.setHomeTabs2HomeDate('employee', { defaultDate: ['2026-01-01', '2026-01-31'] })
  // When both are given, the dates are kept and `quickType` is not.
  $tempPrefs.setHomeTabs2HomeDate('employee', { quickType: 0, defaultDate: ['2026-02-01', '2026-02-28'] })
  $tempPrefs.setHomeTabs2HomeDate('manager', { defaultDate: ['2026-03-01', '2026-03-31'] })
  expect(readJson('tessarel_temp_prefs')).toEqual({
    homeTabs2: {
      managerMode: 'employee',
      homeDate: {
        employee: { defaultDate: ['2026-02-01', '2026-02-28'] },
        manager: { defaultDate: ['2026-03-01', '2026-03-31'] },
      },
    },
  })
})

it('takes the home view over from where older versions kept it', () => {
  const { prefs, readJson } = fakeShell()
  prefs.set('homeTabs2_manager_mode', 'manager')
  expect($tempPrefs.getHomeTabs2ManagerMode()).toBe('manager')
  expect(readJson('tessarel_temp_prefs')).toEqual({ homeTabs2: { managerMode: 'manager' } })
  // The old value goes to `homeTabs2` alone; the similarly named getter does not pick it up.
  expect($tempPrefs.getHomeTabsManagerMode()).toBeUndefined()
})
