// @vitest-environment happy-dom
import { afterEach, expect, it, vi } from 'vitest'
import { fakeBackend, fakeShell } from '../testing/fakes'
import { i18nState } from '../language/language'
import { $session } from './session'

const STORE = '/fastApi/apiGet/dataObject/APP_V2MStore'
const paris = { TimeZoneIana: 'Europe/Paris', TimeZoneMssql: 'Romance Standard Time', DayCutoff: '05:30:00' }

afterEach(() => vi.restoreAllMocks())

it('merges changes into the stored session, and tells all pages the country', async () => {
  const { calls, readJson } = fakeShell({ session: { token: 't', mail: 'a@b.c', registerCountry: 'FR' } })
  await $session.setSession({ mail: undefined, storeID: 2 })
  expect(readJson('session')).toEqual({ token: 't', registerCountry: 'FR', storeID: 2 })
  expect(calls).toEqual(['write session', 'send merchant_country_changed {"countryCode":"FR"}'])
  expect(i18nState.merchantCountry).toBe('FR')
})

it('starts a new session where the stored text is unreadable', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { prefs, callsOf, readJson } = fakeShell()
  prefs.set('session', '{"token":')
  await expect($session.getSession()).rejects.toThrow('globalCore010.session.notLoggedIn')
  expect(callsOf('frame')).toEqual(['frame login login_index'])
  await $session.setSession({ token: 'new' })
  expect(readJson('session')).toEqual({ token: 'new' })
})

it('signs out in an order in which each step still has what it needs', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const { calls } = fakeShell({ session: { token: 't' } })
  const paths = fakeBackend({ '/push/device/unregister': new Error('No such device') })
  await $session.clearSession()
  expect(paths).toEqual(['/push/device/unregister'])
  expect(calls).toEqual([
    'write session',
    'send merchant_country_changed {"countryCode":""}',
    'write toolbar_config',
    'write emp_power',
    'write employee_config',
    'remove tessarel_temp_prefs',
    'remove homeTabs2_manager_mode',
    'remove homeTabs_manager_mode',
    'restart',
  ])
})

it('clears the session without a request or a restart where neither is wanted', async () => {
  const { prefs, callsOf } = fakeShell({ session: { token: 't' } })
  const paths = fakeBackend({})
  await $session.clearSession({ reboot: false, unregister: false })
  expect([prefs.get('session'), paths, callsOf('restart')]).toEqual(['', [], []])
})

it('signs in again: session, store settings, event, restart', async () => {
  const { calls, readJson } = fakeShell()
  const reply = { Token: 't', StoreID: 7, StoreDesc: 'Lyon', RoleID: '2', RegisterCountry: 'FR' }
  fakeBackend({ '/userApi/loginMerchantApp2': reply, [STORE]: paris })
  await $session.login2({ mobile: '1', password: 'x' })
  expect(readJson('session')).toEqual({
    token: 't',
    storeID: 7,
    attrStoreID: 7,
    storeDesc: 'Lyon',
    roleID: '2',
    registerCountry: 'FR',
    timeZoneIana: 'Europe/Paris',
    timeZoneMssql: 'Romance Standard Time',
    dayCutoff: '05:30:00',
    dateFormat: 'YMD_DASH',
    timeFormat: 'H24',
  })
  expect(readJson('tessarel_temp_prefs')).toEqual({ homeTabs2: { managerMode: 'manager' } })
  expect(calls.slice(-3)).toEqual([
    'send init_root_frameGroup {}',
    'toast globalCore010.session.loginSuccess',
    'restart',
  ])
})

it.each<{ by?: 'login' | 'login2'; set?: string; typed: string; sent: string[]; told?: string }>([
  { set: 'pass12', typed: 'pass12', sent: ['pass12'] },
  { set: 'pass12', typed: 'pass١٢', sent: ['pass12'] },
  { set: 'pass١٢', typed: 'pass١٢', sent: ['pass12', 'pass١٢'] },
  { set: 'other', typed: 'pass١٢', sent: ['pass12', 'pass١٢'], told: 'pass12 is refused' },
  { set: 'other', typed: 'pass١٢', sent: ['pass12', 'pass١٢'], told: 'pass12 is refused', by: 'login2' },
  { typed: 'pass١٢', sent: ['pass12'], told: 'common.networkError' },
])(
  '$by: signs in with $typed where $set was set, or says why not',
  async ({ by = 'login', set, typed, sent, told }) => {
    vi.spyOn(console, 'error').mockImplementation(() => {})
    const { callsOf } = fakeShell()
    const passwords: string[] = []
    vi.stubGlobal('fetch', async (_address: string, { body }: { body: string }) => {
      const { password } = JSON.parse(body)
      passwords.push(password)
      if (!set) throw new TypeError('No network')
      return new Response(JSON.stringify({ success: password === set, message: `${password} is refused` }))
    })
    const signedIn = $session[by]({ mobile: '1', password: typed }).then(
      () => true,
      () => false,
    )
    expect(await signedIn).toBe(!told)
    expect(passwords).toEqual(sent)
    expect(callsOf('toast')).toEqual(told ? [`toast ${told}`] : [])
  },
)

it('stores nothing for an account without a store', async () => {
  const { calls } = fakeShell()
  fakeBackend({ '/userApi/loginMerchantApp2': { Token: 't', StoreID: '' } })
  await $session.login2({ mobile: '1', password: 'x' })
  expect(calls).toEqual(['toast globalCore010.session.storeMissing'])
})

it('keeps the store when the settings of the next one cannot be read', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { readJson } = fakeShell({ session: { token: 't', storeID: 1 } })
  fakeBackend({ [STORE]: new Error('Closed') })
  await expect($session.changeCurrentStore({ StoreID: 2, StoreDesc: 'B' })).rejects.toThrow('Closed')
  expect(readJson('session')).toEqual({ token: 't', storeID: 1 })

  await $session.refreshCurrentStoreSettings(1)
  expect(readJson('session')).toMatchObject({ storeID: 1, dayCutoff: '04:00:00', dateFormat: 'YMD_DASH' })
})

it('follows the settings of the store quietly, and tells whether they have changed', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { readJson, callsOf } = fakeShell({ session: { token: 't', storeID: 1, timeZoneIana: 'Asia/Tokyo' } })
  const follow = async () => $session.followStoreSettings(await $session.getSession())
  fakeBackend({ [STORE]: new Error('Closed') })
  expect(await follow()).toBe(false)

  fakeBackend({ [STORE]: { TimeZoneIana: 'America/New_York', TimeZoneMssql: 'Eastern Standard Time' } })
  expect([await follow(), await follow()]).toEqual([true, false])
  expect(readJson('session')).toMatchObject({ timeZoneIana: 'America/New_York' })
  expect(callsOf('toast')).toEqual([])
})
