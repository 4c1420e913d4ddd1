import type { translate } from '../language/language'
import { readAmount, type Amount } from '../values/money'
import { parseJsonField } from '../values/records'
import type { TextKey } from '../language/textKeys'

type Translate = typeof translate

/** The methods that the merchant names itself. */
export const OWN_PAY_CODES = ['Pay1', 'Pay2', 'Pay3', 'Pay4', 'Pay5', 'Pay6', 'Pay7', 'Pay8'] as const

/** How an order is paid. Each code is also the name of the order's field with the amount. */
export const PAY_CODES = ['XianJin', 'DebitCard', 'QRCode', ...OWN_PAY_CODES] as const
export type PayCode = (typeof PAY_CODES)[number]

/** The merchant's names for its own ways to pay: `PayDesc1` belongs to `Pay1`, and so on. */
export type PayLabels = Record<string, string | null | undefined>

export interface PayMethod {
  code: (typeof OWN_PAY_CODES)[number]
  label: string
}

/** Returns the methods that have a name, ordered by number. */
export const payMethodsOf = (labels: PayLabels): PayMethod[] =>
  OWN_PAY_CODES.map((code) => ({ code, label: labels[code.replace('Pay', 'PayDesc')] || '' })).filter(
    ({ label }) => label,
  )

/** The order's columns in the order of display; most of them only older orders have. */
const COLUMN_LABELS = {
  DaZhong: 'globalUtils001.pay.dazhong',
  MeiTuan: 'globalUtils001.pay.meituan',
  WeiXin: 'globalUtils001.pay.wechat',
  ZhiFuBao: 'globalUtils001.pay.alipay',
  KouBei: 'globalUtils001.pay.koubei',
  XianJin: 'globalUtils001.pay.cash',
  LaKaLa: 'globalUtils001.pay.lakala',
  ShouQianBa: 'globalUtils001.pay.shouqianba',
  TianXiaZhiFu: 'globalUtils001.pay.tianxia',
  LeShua: 'globalUtils001.pay.leshua',
  QRCode: 'globalUtils001.pay.qrcode',
  DebitCard: 'globalUtils001.pay.debit',
} as const

const WALLET_LABELS = new Map<string, TextKey>([
  ['WECHAT', 'globalUtils001.pay.wechatScan'],
  ['ALIPAY', 'globalUtils001.pay.alipayScan'],
  ['UQRCODEPAY', 'globalUtils001.pay.unionScan'],
  ['BESTPAY', 'globalUtils001.pay.bestPayScan'],
  ['SUNING', 'globalUtils001.pay.suningScan'],
])

export interface PayMethodLine {
  PayCode: string
  /** The text shown. */
  PayDesc: string
  Amount: number
}

type Fields = Record<string, unknown>

/**
 * How an order was paid, from its own pay lines or else from the fallback, without what is 0. A QR payment is named after
 * the wallet that the acquirer's success record tells.
 */
export function normalizePayMethods(
  payLines: unknown,
  successRecord: unknown,
  translate: Translate,
  fallback: PayMethodLine[] = [],
): PayMethodLine[] {
  const own = parseJsonField(payLines)
  const lines: PayMethodLine[] = Array.isArray(own) && own.length ? own.map(readLine) : fallback
  const label = ({ PayCode, PayDesc }: PayMethodLine) => {
    if (PayCode === 'XianJin') return translate(COLUMN_LABELS.XianJin)
    if (PayCode !== 'QRCode') return PayDesc || PayCode
    const wallet = WALLET_LABELS.get(readWallet(successRecord))
    return wallet ? translate(wallet) : PayDesc || translate(COLUMN_LABELS.QRCode)
  }
  return lines.filter(({ Amount }) => Amount !== 0).map((line) => ({ ...line, PayDesc: label(line) }))
}

function readLine(line: Fields | null): PayMethodLine {
  const { PayCode, payCode, pay_code, PayDesc, payDesc, pay_desc, Amount, amount } = line ?? {}
  return {
    PayCode: String(PayCode ?? payCode ?? pay_code ?? ''),
    PayDesc: String(PayDesc ?? payDesc ?? pay_desc ?? ''),
    Amount: readAmount((Amount ?? amount) as Amount).toNumber(),
  }
}

/** The same for a whole order, whose columns are the fallback. A payment record's fields go before the order's. */
export function buildPayMethods(order: object | null | undefined, translate: Translate, payment?: object) {
  if (!order) return []
  const record: Fields = { ...order, ...payment }
  const amount = (column: string) => readAmount((record[column] ?? record[`n${column}`]) as Amount).toNumber()

  const fixed = Object.entries(COLUMN_LABELS).map(([PayCode, label]) => ({
    PayCode,
    PayDesc: translate(label),
    Amount: (PayCode === 'QRCode' && amount('QRCodePayAmount')) || amount(PayCode),
  }))
  const own = OWN_PAY_CODES.map((PayCode, index) => {
    const number = index + 1
    const name = record[`Pay${number}Desc`] || record[`PayDesc${number}`] || record[`sPayDesc${number}`]
    const PayDesc = name ? String(name) : translate('globalUtils001.pay.custom', { index: number })
    return { PayCode, PayDesc, Amount: amount(PayCode) }
  })
  const { PayMethodJSON, PaySuccessJSON } = order as Fields
  return normalizePayMethods(PayMethodJSON, PaySuccessJSON, translate, [...fixed, ...own])
}

interface Trade {
  trade_status?: string
  pay_mode?: string
  account_type?: string
}

interface AcquirerReply {
  code?: string
  resp_data?: Trade & { order_trade_info_list?: Trade | Array<Trade | null> }
}

function readWallet(successRecord: unknown) {
  const { code, resp_data: payment } = unwrapReply(successRecord)
  const trades = [payment?.order_trade_info_list ?? []].flat()
  const trade = trades.find((trade) => trade?.trade_status === 'S')
  if (trade) return trade.pay_mode || trade.account_type || payment?.pay_mode || payment?.account_type || ''
  return (code === 'BBS00000' && (payment?.account_type || payment?.pay_mode)) || ''
}

/** The reply is stored as it came, in a list, or as text inside a record of its own. */
function unwrapReply(stored: unknown): AcquirerReply {
  const value = parseJsonField(stored)
  const record = (Array.isArray(value) ? value[0] : value) as (AcquirerReply & Fields) | null | undefined
  if (!record || record.code || record.resp_data) return record ?? {}
  const { PaySuccessJSON, sPaySuccessJSON, ResponseData, sResponseData } = record
  const inner = PaySuccessJSON ?? sPaySuccessJSON ?? ResponseData ?? sResponseData
  return inner ? unwrapReply(inner) : {}
}
