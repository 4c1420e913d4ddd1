import { $frame } from '../backend/frame'
import { findTextIn, i18nState, translate } from '../language/language'
import { isChinaMerchant } from '../region/merchantBrandRules'
import { parseJsonObject, readJson, readPreference, writePreference } from '../shell/preferences'
import { sendEvent } from '../shell/shell'
import { readSession } from '../backend/session'
import type { TextKey } from '../language/textKeys'
import { $empPower } from '../merchant/employeePower'
import { isOwner } from '../merchant/roles'
import { logFailure } from '../ui/failures'
import { TOOLBAR_BADGE_FIELDS, type ToolbarEntry } from './toolbarCatalogue'
import { openToolbarEntry } from './toolbarOpening'
import {
  arrangeOverseasEntries,
  firstToolbar,
  normalizeToolbarIdentity,
  normalizeToolbarItem,
  normalizeToolbarItems,
  OVERSEAS_TOOLBAR_URLS,
  toolbarTemplate,
  visibleEntries,
  type EmployeeInfo,
  type SellingRights,
} from './toolbarRules'

const KEY = 'toolbar_config'

/** How long the workbench waits for the rights, in milliseconds. */
const PATIENCE = 2000

/** At the first sign-in no rights are known yet. If they come late, the home reads its workbench again. */
async function readRights() {
  const known = $empPower.lastKnown()
  if (known) return known as SellingRights
  const reading = $empPower.getEmpPower({ quiet: true }).catch(logFailure)
  const isLate = new Promise<undefined>((resolve) => setTimeout(resolve, PATIENCE))
  const rights = await Promise.race([reading, isLate])
  if (!rights) void reading.then((late) => late && sendEvent('reload_home_toolbar'))
  return (rights ?? {}) as SellingRights
}

function currentViewer() {
  const { roleID, registerCountry } = readSession() ?? {}
  const country = String(registerCountry ?? '').trim()
  return {
    isOwner: isOwner({ roleID }),
    isMainland: isChinaMerchant(registerCountry),
    isOverseas: country !== '' && country.toUpperCase() !== 'CN',
  }
}

const store = (entries: ToolbarEntry[]) => writePreference(KEY, JSON.stringify(entries))

function overseasKey() {
  const { merchantNO, userID } = readSession() ?? {}
  return `overseas_workbench_toolbar_selection_v1_${encodeURIComponent(merchantNO || userID || 'merchant')}`
}

/** The overseas entries that the user keeps: all of them until one is taken away. */
function readOverseasSelection() {
  const text = readPreference(overseasKey())
  if (!text) void writePreference(overseasKey(), JSON.stringify(OVERSEAS_TOOLBAR_URLS))
  const selection = parseJsonObject<string[]>(text)
  return Array.isArray(selection) ? selection : OVERSEAS_TOOLBAR_URLS
}

/** The workbench: the shortcuts that the user has chosen, and what there is to choose from. */
export const $toolbar_config = {
  normalizeToolbarIdentity,
  normalizeToolbarItem,

  getEmployeeInfo: () => $frame.getDataObjectData<EmployeeInfo>('App_V2EmployeeConfig'),

  /** What the workbench shows. The stored list also keeps what the user may not see now. */
  async getConfig() {
    const viewer = currentViewer()
    const stored = readJson<unknown[]>(KEY)
    const [rights, own] = await Promise.all([
      readRights(),
      stored ? normalizeToolbarItems(stored) : $toolbar_config.getEmployeeInfo().then(firstToolbar),
    ])
    const entries = viewer.isOverseas ? arrangeOverseasEntries(own, readOverseasSelection()) : own
    if (JSON.stringify(entries) !== JSON.stringify(stored)) await store(entries).catch(logFailure)
    return visibleEntries(entries, { ...viewer, rights })
  },

  async modifyConfig(changed: ToolbarEntry[]) {
    const entries = normalizeToolbarItems(changed)
    if (currentViewer().isOverseas) {
      const kept = entries.map(({ url }) => url).filter((url) => OVERSEAS_TOOLBAR_URLS.includes(url))
      await writePreference(overseasKey(), JSON.stringify(kept))
    }
    await store(entries)
  },

  /** The next read starts from what the merchant's trade begins with. */
  clearConfig() {
    void writePreference(KEY, '')
  },

  /** What the editor offers, by section. */
  async getTemplate() {
    const [rights, employee] = await Promise.all([readRights(), $toolbar_config.getEmployeeInfo()])
    return toolbarTemplate(employee, { ...currentViewer(), rights })
  },

  getDisplayText(entry?: Partial<ToolbarEntry>) {
    const url = entry?.url
    if (!url) return ''
    if (url === 'data_setting_store_employee_schedule_index') return translate('employeeScheduling.titles.schedule')
    if (url === 'order_return_review_index') return translate('returnReview.pageTitle')
    const key = entry.displayKey || `toolbar.apps.${url}`
    return findTextIn(i18nState.locale, key) ? translate(key as TextKey) : url
  },

  getToolbarBadgeField: (url: string) => TOOLBAR_BADGE_FIELDS[url],

  openPage(entry: ToolbarEntry) {
    return openToolbarEntry(normalizeToolbarIdentity(entry) ?? entry.url, $toolbar_config.getDisplayText(entry))
  },
}
