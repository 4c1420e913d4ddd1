import { $frame } from '../backend/frame'
import { findTextIn, i18nState, translate } from '../language/language'
import { isChinaMerchant } from '../region/merchantBrandRules'
import { parseJsonObject, readJson, readPreference, writePreference } from '../shell/preferences'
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
  type Viewer,
} from './toolbarRules'

const KEY = 'toolbar_config'

async function currentViewer(): Promise<Viewer> {
  const { roleID, registerCountry } = readSession() ?? {}
  const country = String(registerCountry ?? '').trim()
  return {
    isOwner: isOwner({ roleID }),
    rights: ($empPower.lastKnown() ??
      (await $empPower.getEmpPower({ quiet: true }).catch(logFailure)) ??
      {}) as SellingRights,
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
    const viewer = await currentViewer()
    const stored = readJson<unknown[]>(KEY)
    let entries = stored ? normalizeToolbarItems(stored) : firstToolbar(await $toolbar_config.getEmployeeInfo())
    if (viewer.isOverseas) entries = arrangeOverseasEntries(entries, readOverseasSelection())
    if (JSON.stringify(entries) !== JSON.stringify(stored)) await store(entries).catch(logFailure)
    return visibleEntries(entries, viewer)
  },

  async modifyConfig(changed: ToolbarEntry[]) {
    const entries = normalizeToolbarItems(changed)
    if ((await currentViewer()).isOverseas) {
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
    return toolbarTemplate(await $toolbar_config.getEmployeeInfo(), await currentViewer())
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
