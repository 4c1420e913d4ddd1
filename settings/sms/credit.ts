import { $frame } from '@/core/backend/frame'
import { httpClient } from '@/core/backend/http'
import { isCode, type Code } from '@/core/values/codes'

export interface SentMessage {
  Mobile: string
  CreateDate: string
  Content: string
  SmsSize: number
}

export interface SmsLog {
  /** Messages left. */
  Balance: number
  RowsCount: number
  $1?: SentMessage[] | null
}

export interface PayLink {
  respData: { ordNo: string; payUrl: string }
}

export interface PayStatus {
  /** 0 once the order is paid. */
  Tag?: Code | null
}

export const SMS_PACKAGES = [
  { Type: 2, amount: 100, count: 'sms.pay.pack1Count' },
  { Type: 3, amount: 200, count: 'sms.pay.pack2Count' },
] as const
export type SmsPackage = (typeof SMS_PACKAGES)[number]

/** The entries have no key of their own, so each gets its position in the log. */
export async function loadBill(start: number, length: number) {
  const { $1, Balance, RowsCount } = await $frame.getDataObjectData<SmsLog>('APP_SMSLog', { start, length })
  return {
    StdQuery: ($1 ?? []).map((entry, index) => ({ ...entry, position: start + index })),
    StdQuerySum: { RowsCount, Balance },
  }
}

export async function orderPackage(Type: number) {
  const { data } = await httpClient<PayLink>({ url: '/renewal_m/getPayUrl_sms', method: 'POST', data: { Type } })
  return data.respData
}

export async function isOrderPaid(PaperNO: string) {
  const status = await $frame.getDataObjectData<PayStatus>('renewal_status', { PaperNO })
  return isCode(status?.Tag, 0)
}
