import { SET_UP_CODES } from '@/home/setUp/setUpCodes'
import { isManager, type Need } from '../access'
import { rowsOf } from '../forms'
import { smsBalanceOf } from '../marketing/credit'
import type { MerchantData, PayDesc } from '../model'
import { answerObject, answerPost, answerQuery, type Caller, type Parameters } from '../server'
import { SETTINGS, settingOf } from './settings'

const allSettings = (_parameters: Parameters, { settings }: MerchantData) =>
  Object.entries({ ...SETTINGS, ...settings }).map(([Code, Value]) => ({ Code, Value }))

answerQuery('App_V2Config', 'staff', allSettings)
answerQuery('APP_MerchantConfig', 'staff', allSettings)

const DEFAULTS = new Map<string, string>(Object.entries(SETTINGS))

/** An emptied field restores the default. Read as 0 days, for example, it would forbid cancelling yesterday's orders. */
function write({ settings }: MerchantData, code: unknown, value: unknown) {
  settings[String(code)] = String(value ?? '') || (DEFAULTS.get(String(code)) ?? '')
}

/** Only the codes listed change; a `ServiceTag` beside them does not count. */
function writeListed(form: Parameters, data: MerchantData) {
  for (const { Code, Value } of rowsOf(form, ['Code', 'Value'])) write(data, Code, Value)
}

/** The cashier has two settings at hand in the sale itself: the walk-in form's switch here, and the tip choices below. */
const toChangeSetting = ({ Code }: Parameters): Need[] => [Code === 'OutsiderUserInfo' ? 'staff' : 'manager']

/** Whoever works with the appointment board may change its slot length, but no other setting along with it. */
const toChangeListed = (form: Parameters): Need[] => [
  rowsOf(form, ['Code', 'Value']).every(({ Code }) => Code === 'ReserveTime') ? 'staff' : 'manager',
]

answerPost('APP_MerchantConfigModify', 'manager', writeListed)
answerPost('PC_MerchantConfigModify', toChangeListed, writeListed)
answerPost('App_V2ConfigModify', toChangeSetting, ({ Code, Value }, data) => write(data, Code, Value))
answerPost('APP_OrderTipChoiseModify', 'staff', ({ OrderTipChoise }, data) =>
  write(data, 'OrderTipChoise', OrderTipChoise),
)

const payNames = (_parameters: Parameters, { payDesc }: MerchantData) => [payDesc]

answerQuery('PC_PayDesc', 'staff', payNames)
answerQuery('APP_PayDesc', 'staff', payNames)
// The payment screens lead every cashier to these names.
answerPost('PC_PayDescModify', 'staff', (form, { payDesc }) => {
  for (const name of Object.keys(payDesc) as PayDesc[]) payDesc[name] = String(form[name] ?? '').trim()
})

answerQuery('PC_InitConfig', 'staff', (_parameters, { setUpSteps }) =>
  SET_UP_CODES.map((Code) => ({ Code, Value: setUpSteps.includes(Code) ? 1 : 0 })),
)
answerPost('PC_InitConfigModify', 'manager', ({ Code }, data) => {
  data.setUpSteps.push(Code)
})

/** The number and the address are the owner's login. */
const merchantFor = ({ employee }: Caller, { merchant }: MerchantData) =>
  isManager(employee) ? merchant : { ...merchant, Mobile: '', Mail: '' }

answerObject('PC_MerchantInfo', 'staff', (_parameters, data, caller) => merchantFor(caller, data))
answerObject('APP_V2MMerchant', 'staff', (_parameters, data, caller) => ({
  ...merchantFor(caller, data),
  SysVersion: settingOf(data, 'SysVersion'),
}))

answerPost(
  'APP_V2MMerchantModify',
  'manager',
  ({ MerchantDesc, LogoUrl = '', CurrencySymbol, CurrencyCode }, { merchant }) => {
    Object.assign(merchant, { MerchantDesc, LogoUrl, CurrencySymbol, CurrencyCode })
  },
)

answerQuery('APP_SMSBalance', 'staff', (_parameters, data, { world }) => [{ Balance: smsBalanceOf(world, data) }])
