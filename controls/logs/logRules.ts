import type { MerchantConfig } from '@/core/merchant/merchantConfig'
import { mergeChoices, mergeNote, mergerOf } from '@/core/values/versions'

export interface ServiceLogDraft {
  Memo: string
  before: string[]
  after: string[]
}

export interface FollowUpDraft {
  memo: string
  pictures: string[]
}

/** Keeps the notes and the pictures of both. */
export const mergeServiceLogs = mergerOf<ServiceLogDraft>({
  Memo: (versions) => mergeNote(versions).text,
  before: mergeChoices,
  after: mergeChoices,
})

export type LogDemands = Pick<MerchantConfig, 'serviceLogMinLen' | 'serviceLogImgBefore' | 'serviceLogImgAfter'>

/** Returns the first of the merchant's demands that the log does not meet. */
export function findLogFault({ Memo, before, after }: ServiceLogDraft, demands: LogDemands) {
  if (Memo.trim().length < demands.serviceLogMinLen) return 'minLength'
  if (demands.serviceLogImgBefore && !before.length) return 'beforeRequired'
  if (demands.serviceLogImgAfter && !after.length) return 'afterRequired'
}
