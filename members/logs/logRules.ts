import type { MerchantConfig } from '@/core/merchant/merchantConfig'

export interface ServiceLogDraft {
  Memo: string
  before: string[]
  after: string[]
}

export type LogDemands = Pick<MerchantConfig, 'serviceLogMinLen' | 'serviceLogImgBefore' | 'serviceLogImgAfter'>

export const NO_DEMANDS: LogDemands = { serviceLogMinLen: 0, serviceLogImgBefore: false, serviceLogImgAfter: false }

/** Returns the first of the merchant's demands that the log does not meet. */
export function findLogFault({ Memo, before, after }: ServiceLogDraft, demands: LogDemands) {
  if (Memo.trim().length < demands.serviceLogMinLen) return 'minLength'
  if (demands.serviceLogImgBefore && !before.length) return 'beforeRequired'
  if (demands.serviceLogImgAfter && !after.length) return 'afterRequired'
}

/** Returns the pictures that an opener has passed, or none if it passed something else than a list. */
export const givenPictures = (given: string[] | undefined) => (Array.isArray(given) ? [...given] : [])
