import { MERCHANT_COUNTRY_CHANGED_EVENT, setMerchantCountry, translate } from '../language/language'
import { readJson, readPreference, removePreference, writePreference } from '../shell/preferences'
import { getShell, sendEvent } from '../shell/shell'
import { $tempPrefs } from '../shell/tempPrefs'
import { ShownFailure } from '../ui/failures'
import type { Code } from '../values/codes'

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

/** Returns the stored record, if any. For code that also runs without a sign-in; pages use `currentSession`. */
export const readSession = () => readJson<Session>('session')

const LOGGED_OUT = 'logged_out'

/** Stays until the next sign-in, so that the login page can say why it has taken the place of what was open. */
export const loggedOut = {
  note: () => writePreference(LOGGED_OUT, '1'),
  isNoted: () => !!readPreference(LOGGED_OUT),
  clear: () => removePreference(LOGGED_OUT),
}

export function openLoginPage() {
  getShell()?.frames.open({ name: 'login', url: 'login_index', background: '#1e1e1e' })
}

/** Returns who is signed in. If nobody is, opens the login page and throws, which ends the caller's action. */
export function currentSession(): Session {
  const session = readSession()
  if (session?.token) return session
  openLoginPage()
  throw new ShownFailure(translate('globalCore010.session.notLoggedIn'))
}

export function announceCountry(countryCode = '') {
  setMerchantCountry(countryCode)
  sendEvent(MERCHANT_COUNTRY_CHANGED_EVENT, { countryCode })
}

/** Deletes the record with all that the pages keep about the user. */
export async function forgetSession({ reboot }: { reboot: boolean }) {
  await writePreference('session', '')
  announceCountry()
  await writePreference('toolbar_config', '')
  await writePreference('emp_power', '')
  await writePreference('employee_config', '')
  $tempPrefs.clear()
  if (reboot) getShell()?.device.restart()
}
