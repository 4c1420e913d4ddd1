import { readJson, readPreference, removePreference, writePreference } from './preferences'

const KEY = 'tessarel_temp_prefs'

export type ManagerMode = 'manager' | 'employee'

/** A remembered date range: the code of a named period, or first and last day. */
export interface HomeDate {
  quickType?: string | number
  defaultDate?: string[]
}

interface HomeShell {
  managerMode?: string
  homeDate?: Partial<Record<ManagerMode, HomeDate>>
}

type TempPrefs = {
  homeTabs2?: HomeShell
  homeTabs?: HomeShell
  /** The SMS credit as last read. */
  smsBalance?: number
}

const isRecord = (value: unknown) => typeof value === 'object' && value !== null && !Array.isArray(value)

const ownRange = ({ quickType, defaultDate }: HomeDate): HomeDate => ({
  ...(quickType && { quickType }),
  ...(defaultDate?.length && { defaultDate }),
})

/** Older versions kept the mode as a plain text of its own; it moves over when it is first read. */
function readMode(shell: 'homeTabs2' | 'homeTabs') {
  const mode = $tempPrefs.getAll()[shell]?.managerMode
  if (mode) return mode
  const older = readPreference(`${shell}_manager_mode`)
  if (older) $tempPrefs.update({ [shell]: { managerMode: older } })
  return older
}

/** What the home screens remember until the user signs out. */
export const $tempPrefs = {
  getAll: () => readJson<TempPrefs>(KEY) ?? {},

  setAll(choices: TempPrefs = {}) {
    void writePreference(KEY, JSON.stringify(choices))
  },

  /** Records are merged into the stored ones, field by field; anything else takes their place. */
  update(changes: TempPrefs) {
    const all: Record<string, unknown> = $tempPrefs.getAll()
    for (const [name, value] of Object.entries(changes)) {
      all[name] = isRecord(value) && isRecord(all[name]) ? Object.assign({}, all[name], value) : value
    }
    $tempPrefs.setAll(all)
  },

  clear() {
    for (const key of [KEY, 'homeTabs2_manager_mode', 'homeTabs_manager_mode']) removePreference(key)
  },

  getHomeTabs2ManagerMode: () => readMode('homeTabs2'),
  setHomeTabs2ManagerMode: (managerMode: ManagerMode) => $tempPrefs.update({ homeTabs2: { managerMode } }),
  getHomeTabsManagerMode: () => readMode('homeTabs'),
  setHomeTabsManagerMode: (managerMode: ManagerMode) => $tempPrefs.update({ homeTabs: { managerMode } }),

  getHomeTabs2HomeDate: (view: ManagerMode) => ownRange($tempPrefs.getAll().homeTabs2?.homeDate?.[view] ?? {}),

  setHomeTabs2HomeDate(view: ManagerMode, range: HomeDate) {
    const homeDate = { ...$tempPrefs.getAll().homeTabs2?.homeDate, [view]: ownRange(range) }
    $tempPrefs.update({ homeTabs2: { homeDate } })
  },
}
