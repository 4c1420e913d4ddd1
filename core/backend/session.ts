import { $frame } from './frame'
import { httpClient, RequestFailure } from './http'
import { MERCHANT_COUNTRY_CHANGED_EVENT, setMerchantCountry, translate } from '../language/language'
import { readJson, writePreference } from '../shell/preferences'
import { merge } from '../values/records'
import { getShell, sendEvent } from '../shell/shell'
import { $tempPrefs } from '../shell/tempPrefs'
import { $toast } from '../ui/toast'
import { sessionOf } from './sessionRecord'
import { logFailure, ShownFailure } from '../ui/failures'
import type { Code } from '../values/codes'
import { isManager } from '../merchant/roles'

export interface StoreSettings {
  timeZoneIana: string
  timeZoneMssql: string
  /** When the store's business day turns, `04:00:00` as a rule. */
  dayCutoff: string
  dateFormat: string
  timeFormat: string
}

/** Who is signed in, and where: the record that all pages share. */
export interface Session extends Partial<StoreSettings> {
  token: string
  userID: Code
  userNO: string
  mail: string
  userName: string
  /** The store that the user works in now. */
  storeID: Code
  /** The user's own store. */
  attrStoreID: Code
  storeDesc: string
  merchantNO: Code
  /** 1 owner, 2 manager, else employee. */
  roleID: Code
  headimgUrl: string
  /** The merchant's trade. */
  sysVersion: string
  createDate: string
  regionCode: string
  apiBaseUrl: string
  CurrencySymbol: string
  CurrencyCode: string
  registerCountry: string
}

export interface LoginReply {
  Token: string
  UserID: Code
  UserNO: string
  Mail: string
  UserName: string
  StoreID: Code
  StoreDesc: string
  MerchantNO: Code
  RoleID: Code
  HeadimgUrl: string
  SysVersion: string
  CreateDate: string
  RegionCode: string
  ApiBaseUrl: string
  CurrencySymbol: string
  CurrencyCode: string
  RegisterCountry: string
}

export interface StoreChoice {
  StoreID: Code
  StoreDesc: string
}

interface StoreTimes {
  TimeZoneIana?: string
  TimeZoneMssql?: string
  DayCutoff?: string
  DateFormat?: string
  TimeFormat?: string
}

/** Returns the stored record, if any. For code that also runs without a sign-in; pages use `currentSession`. */
export const readSession = () => readJson<Session>('session')

/** Returns who is signed in. If nobody is, opens the login page and throws, which ends the caller's action. */
export function currentSession(): Session {
  const session = readSession()
  if (session?.token) return session
  $session.openLoginPage()
  throw new ShownFailure(translate('globalCore010.session.notLoggedIn'))
}

function announceCountry(countryCode = '') {
  setMerchantCountry(countryCode)
  sendEvent(MERCHANT_COUNTRY_CHANGED_EVENT, { countryCode })
}

/** The store's own settings; what it lacks comes from the device's time zone and the usual formats. */
async function settingsOf(store: StoreTimes): Promise<StoreSettings> {
  // Few pages need the table of all time zones.
  const { deviceTimeZone, normalizeStoreTimeSettings } = await import('../region/storeTimeZoneRules')
  const usual = normalizeStoreTimeSettings(store, deviceTimeZone())
  return {
    timeZoneIana: store.TimeZoneIana || usual.TimeZoneIana,
    timeZoneMssql: store.TimeZoneMssql || usual.TimeZoneMssql,
    dayCutoff: store.DayCutoff || usual.DayCutoff,
    dateFormat: store.DateFormat || 'YMD_DASH',
    timeFormat: store.TimeFormat || 'H24',
  }
}

export const $session = {
  getSession: async () => currentSession(),

  /** Merges the changes into the stored record; a field given as `undefined` is dropped. */
  async setSession(changes: Partial<Session>) {
    const session = merge(readSession() ?? {}, changes) as Session
    await $session.setPrefsAsync('session', JSON.stringify(session))
    announceCountry(session.registerCountry)
    return session
  },

  setPrefsAsync: writePreference,

  async loadStoreSessionSettings(StoreID: Code, { quiet = false } = {}) {
    const url = '/fastApi/apiGet/dataObject/APP_V2MStore'
    return settingsOf((await httpClient<StoreTimes>({ url, params: { StoreID }, quiet })).data)
  },

  async refreshCurrentStoreSettings(storeID: Code) {
    const settings = await $session.loadStoreSessionSettings(storeID).catch((failure: unknown) => {
      if (failure instanceof RequestFailure && failure.tokenTimeout) throw failure
      console.warn('Store timezone loading failed; device timezone fallback applied')
      return settingsOf({})
    })
    return $session.setSession(settings)
  },

  /**
   * Looks in the background whether the stored settings still hold: they may have been corrected, or may have failed to
   * load at the sign-in. Returns whether any has changed.
   */
  async followStoreSettings({ storeID }: Session) {
    const settings = await $session.loadStoreSessionSettings(storeID, { quiet: true }).catch(logFailure)
    const session = readSession()
    // The user may have changed the store meanwhile, or have signed out.
    if (!settings || session?.storeID !== storeID) return false
    if (JSON.stringify({ ...session, ...settings }) === JSON.stringify(session)) return false
    await $session.setSession(settings)
    return true
  },

  async changeCurrentStore({ StoreID, StoreDesc }: StoreChoice) {
    const settings = await $session.loadStoreSessionSettings(StoreID)
    return $session.setSession({ storeID: StoreID, storeDesc: StoreDesc, ...settings })
  },

  async clearSession({ reboot = true, unregister = true } = {}) {
    // This request still needs the token, but the user shouldn't wait long for it.
    if (unregister) {
      await httpClient({
        url: '/push/device/unregister',
        method: 'POST',
        params: { hideErrorMsg: true },
        hideRequestLog: true,
        timeout: 5000,
      }).catch(() => console.error('推送设备解绑失败'))
    }
    await writePreference('session', '')
    announceCountry()
    await writePreference('toolbar_config', '')
    await writePreference('emp_power', '')
    await writePreference('employee_config', '')
    $tempPrefs.clear()
    if (reboot) getShell()?.device.restart()
  },

  openLoginPage() {
    getShell()?.frames.open({ name: 'login', url: 'login_index', background: '#1e1e1e' })
  },

  login: (account: { mobile: string; password: string }) =>
    httpClient<LoginReply>({ url: '/userApi/loginMerchantApp', method: 'POST', data: account }),

  /** Signs in again and restarts the app. */
  async login2(account: { mobile: string; password: string }) {
    const { data } = await httpClient<LoginReply>({
      url: '/userApi/loginMerchantApp2',
      method: 'POST',
      data: account,
    })
    if (!(await $session.startSession(data))) {
      $toast.text(translate('globalCore010.session.storeMissing'), { duration: 5000 })
      return
    }
    $toast.text(translate('globalCore010.session.loginSuccess'), { duration: 5000 })
    getShell()?.device.restart()
  },

  /** The last step of every sign-in. Returns `false` and stores nothing if the account has no store. */
  async startSession(reply: LoginReply) {
    if ((reply.StoreID ?? '') === '') return false
    if (isManager({ roleID: reply.RoleID })) $tempPrefs.setHomeTabs2ManagerMode('manager')
    await $session.setSession(sessionOf(reply))
    await $session.refreshCurrentStoreSettings(reply.StoreID)
    sendEvent('init_root_frameGroup', {})
    return true
  },

  /** The stores that the user may switch to. */
  async getStores<Store extends StoreChoice = StoreChoice>() {
    return (await $frame.getStdQueryData<Store>('AppV2EmployeeStore')).StdQuery
  },

  async getStoreInfo() {
    const { storeID } = currentSession()
    return $frame.getDataObjectData<{ IsReserve: Code; ReserveBegTime: string; ReserveEndTime: string }>(
      'AppV2EmployeeStoreInfo',
      { StoreID: storeID },
    )
  },
}
