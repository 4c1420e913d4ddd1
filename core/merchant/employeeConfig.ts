import { $frame } from '../backend/frame'
import { parseJsonObject, readJson, writePreference } from '../shell/preferences'

const KEY = 'employee_config'

export interface EmployeeConfig {
  /** Days shown at once on the employee's appointment calendar. */
  reserve_display_day: number
  [name: string]: unknown
}

/** What the signed-in employee has set for the app. */
export const $emp_config = {
  async getConfig(): Promise<EmployeeConfig> {
    const stored = readJson<EmployeeConfig>(KEY)
    if (stored) return stored
    const { AppConfig } = await $frame.getDataObjectData<{ AppConfig: string }>('App_V2EmployeeConfig')
    const own = parseJsonObject<Partial<EmployeeConfig>>(AppConfig)
    const config = { ...own, reserve_display_day: own?.reserve_display_day || 3 }
    void writePreference(KEY, JSON.stringify(config))
    return config
  },

  clearConfig() {
    void writePreference(KEY, '')
  },
}
