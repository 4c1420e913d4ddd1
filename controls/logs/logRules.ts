import type { MerchantConfig } from '@/core/merchant/merchantConfig'

export interface ServiceLogDraft {
  Memo: string
  before: string[]
  after: string[]
}

export interface FollowUpDraft {
  memo: string
  pictures: string[]
}

export type LogDemands = Pick<MerchantConfig, 'serviceLogMinLen' | 'serviceLogImgBefore' | 'serviceLogImgAfter'>

/** Returns the first of the merchant's demands that the log does not meet. */
export function findLogFault({ Memo, before, after }: ServiceLogDraft, demands: LogDemands) {
  if (Memo.trim().length < demands.serviceLogMinLen) return 'minLength'
  if (demands.serviceLogImgBefore && !before.length) return 'beforeRequired'
  if (demands.serviceLogImgAfter && !after.length) return 'afterRequired'
}
