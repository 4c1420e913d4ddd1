import { plainDigits } from '../values/digits'
import { $frame } from './frame'
import { httpClient, RequestFailure } from './http'
import { translate } from '../language/language'
import { writePreference } from '../shell/preferences'
import { merge } from '../values/records'
import { getShell, sendEvent } from '../shell/shell'
import { $tempPrefs } from '../shell/tempPrefs'
import { $toast } from '../ui/toast'
import { sessionOf } from './sessionRecord'
import {
  announceCountry,
  currentSession,
  forgetSession,
  loggedOut,
  openLoginPage,
  readSession,
  type Session,
  type StoreSettings,
} from './storedSession'
import { logFailure } from '../ui/failures'
import type { Code } from '../values/codes'
import { isManager } from '../merchant/roles'

export { currentSession, readSession, type Session, type StoreSettings }

export interface LoginAccount {
  mobile: string
  password: string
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

/** New passwords have plain digits, whatever the keyboard writes. An older one may have been set with others. */
async function postLogin(url: string, account: LoginAccount) {
  const post = (password: string, params?: object) =>
    httpClient<LoginReply>({ url, method: 'POST', params, data: { ...account, password } })
  const password = plainDigits(account.password)
  if (password === account.password) return post(password)
  const reply = await post(password, { hideErrorMsg: true })
  if (reply.success) return reply
  const older = await post(account.password, { hideErrorMsg: true })
  if (older.success) return older
  // The first refusal may say that there were too many tries.
  const message = reply.message || translate('common.operationFail')
  $toast.text(message, { duration: 5000 })
  throw new RequestFailure(message, reply)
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
    await forgetSession({ reboot })
  },

  openLoginPage,

  login: (account: LoginAccount) => postLogin('/userApi/loginMerchantApp', account),

  /** Signs in again and restarts the app. */
  async login2(account: LoginAccount) {
    const { data } = await postLogin('/userApi/loginMerchantApp2', account)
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
    loggedOut.clear()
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
