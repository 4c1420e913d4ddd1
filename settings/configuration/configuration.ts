import { serializeTipChoices } from '@/checkout/tips/tipRules'
import { parseTipChoiceString } from '@/core/merchant/tipChoices'
import type { Amount } from '@/core/values/money'

/** What counts while nothing is stored, in the order in which the codes are saved. */
const DEFAULTS = {
  SysVersion: 'mei',
  MiniAppMobile: '1',
  PromoterShareholderRule: '0',
  SeqOrderNOStart: 1,
  DefaultPayType: '0',
  OrderTipEnabled: '1',
  OrderTipChoise: '',
  BirthCount: 14,
  OrderReturnDay: 30,
  ServiceLogModifyDays: 7,
  OrderExtrachargeMemo: 5,
  OutsiderUserInfo: '1',
  StockEnoughOut: '1',
  StockBatchOutStrategy: '1',
  StockBatchSaleManualSelect: '0',
  StockBatchAllowExpiredSale: '0',
  StockBatchAllowExpiredOut: '0',
  StockBatchNearExpireDays: 30,
  EnabledPoints: '0',
  OrderDisplayGoodsImage: '0',
  ATVMultiple: 1.5,
  ATVMultipleDay: 730,
  ReserveTime: 15,
  DebitCardConsumeCalcPercent: 50,
  ModifyTimesContentService: '0',
  ModifyTimesContentGoods: '0',
  ModifyDebitCardGiveService: '0',
  ModifyDebitCardGiveGoods: '0',
  ModifyDebitCardAmount: '0',
}

type Defaults = typeof DEFAULTS

/** A number may be held as a text. Stored codes that the page doesn't know are kept too, and saved as they came. */
export type Configuration = { [Code in keyof Defaults]: Defaults[Code] extends number ? Amount : string } & {
  ServiceTag?: string
}

export interface ConfigurationEntry {
  Code: string
  Value?: string | number | null
}

export interface ConfigurationForm {
  Code: string[]
  Value: Amount[]
  ServiceTag: string
}

/** These trades have no shareholders, so only the promoter's rebate is paid. */
export const isRebateFixed = (trade: string) => trade === 'canyin' || trade === 'lingshou'
export const isServiceTrade = (trade: string) => ['mei', 'qmei', 'pet'].includes(trade)
export const hasDailyNumbers = (trade: string) => trade === 'canyin' || trade === 'mei'

export const isDayCount = (days: Amount) => Number.isInteger(Number(days)) && Number(days) > 0

export function fixRebateRule(configuration: Configuration) {
  if (isRebateFixed(configuration.SysVersion)) configuration.PromoterShareholderRule = '1'
}

/** `trade` is the session's. It counts if no trade is stored, so that a save never changes the trade by itself. */
export function readConfiguration(entries: ConfigurationEntry[], trade: string) {
  // The app takes `null` for the default. Saved back as an empty text, it would switch tips off, for example.
  const filled = entries.filter(({ Value }) => Value !== null && Value !== undefined)
  const stored = Object.fromEntries(filled.map(({ Code, Value }) => [Code, String(Value)]))
  const configuration: Configuration = { ...DEFAULTS, ...stored }
  configuration.SysVersion = stored.SysVersion || trade || DEFAULTS.SysVersion
  for (const code of ['ATVMultipleDay', 'StockBatchNearExpireDays'] as const) {
    const days = Number.parseInt(String(configuration[code]))
    configuration[code] = Number.isNaN(days) ? DEFAULTS[code] : days
  }
  const days = configuration.ServiceLogModifyDays
  configuration.ServiceLogModifyDays = isDayCount(days) ? Number(days) : DEFAULTS.ServiceLogModifyDays
  fixRebateRule(configuration)
  return configuration
}

export function configurationForm(edited: Configuration, { isMainland }: { isMainland: boolean }): ConfigurationForm {
  const configuration = {
    ...edited,
    ServiceLogModifyDays: Number(edited.ServiceLogModifyDays),
    // Merchants abroad have no QR payments.
    DefaultPayType: isMainland ? edited.DefaultPayType : '0',
    OrderTipChoise: serializeTipChoices(parseTipChoiceString(edited.OrderTipChoise)),
  }
  fixRebateRule(configuration)
  return { Code: Object.keys(configuration), Value: Object.values(configuration), ServiceTag: edited.ServiceTag ?? '' }
}
