import { $frame } from '../backend/frame'
import { readJson, writePreference } from '../shell/preferences'
import { readSession } from '../backend/session'
import { parseTipChoiceString } from './tipChoices'

const KEY = 'config'

interface ConfigRow {
  Code: string
  Value: string | number
}

/** A merchant without an entry has the usual value. */
function configOf(rows: ConfigRow[]) {
  const valueOf = (code: string, usual = '') => String(rows.find(({ Code }) => Code === code)?.Value ?? usual)
  const isOn = (code: string, usual = '0') => valueOf(code, usual) === '1'
  const orderTipChoise = valueOf('OrderTipChoise')
  return {
    outsiderUserInfo: isOn('OutsiderUserInfo', '1'),
    serviceLogMinLen: Number.parseInt(valueOf('ServiceLogMinLen')) || 0,
    serviceLogImgBefore: isOn('ServiceLogImgBefore'),
    serviceLogImgAfter: isOn('ServiceLogImgAfter'),
    /** Minutes of one appointment slot. */
    reserveTime: valueOf('ReserveTime', '15'),
    orderDisplayGoodsImage: isOn('OrderDisplayGoodsImage'),
    orderTipEnabled: isOn('OrderTipEnabled', '1'),
    orderTipChoise,
    orderTipChoices: parseTipChoiceString(orderTipChoise),
  }
}

export type MerchantConfig = ReturnType<typeof configOf>

/** What the merchant has set for all stores. The app clears the stored copy at each start. */
export const $config = {
  async getConfig(): Promise<MerchantConfig> {
    const stored = readJson<MerchantConfig>(KEY)
    // Older versions stored no tip choices.
    if (stored?.orderTipChoise !== undefined) return stored
    const { StdQuery: rows } = await $frame.getStdQueryData<ConfigRow>('App_V2Config')
    const config = configOf(rows)
    const trades = rows.filter(({ Code }) => Code === 'SysVersion')
    const session = readSession()
    if (session && trades.length === 1) {
      const changed = { ...session, sysVersion: String(trades[0]!.Value) }
      void writePreference('session', JSON.stringify(changed))
    }
    void writePreference(KEY, JSON.stringify(config))
    return config
  },

  /** The stored copy goes as soon as the backend has taken the new value. */
  async modifyConfig(Code: string, Value: string | number) {
    const reply = await $frame.postBusiness('App_V2ConfigModify', { Code, Value })
    $config.clearConfig()
    return reply
  },

  clearConfig() {
    void writePreference(KEY, '')
  },
}
