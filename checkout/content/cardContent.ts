import type { Amount } from '@/core/values/money'
import type { Code } from '@/core/values/codes'

/** How often an item can be used: `value` times, or without limit. */
export interface UseCount {
  value: Amount
  NumberEnabled: Code
  DisabledEnabled?: Code | boolean
}

/** How long an item stays valid: a number of days (type 1), weeks (2), months (3) or years (4), or without limit. */
export interface UseTime {
  EndDays: Amount
  EndDaysType: Code
  EndDaysEnabled: Code
}

/** The work commission for one use, up to `LENumber` uses or from `GENumber` uses on. */
export interface UseCredit {
  LENumber?: Amount
  GENumber?: Amount
  GEEnabled?: Code
  WorkCommission: Amount
  WorkCommissionType: Code
}

/** One item, or a group of alternatives with the same terms. For a group, `id` lists the ids of its items. */
export interface CardContentEntry {
  desc: string
  id: Code | Code[]
  groupno: Code
  desc_list?: string[]
  number: UseCount
  limit_day: UseTime
  extWorkCommission?: Amount
  leWorkCommission?: UseCredit
  geWorkCommission?: UseCredit
  /** For pages that price what was picked: the item's price, how many, and both together. */
  price?: Amount
  qty?: Amount
  total?: Amount
}

/** What a card or package contains. An item's key is `id_` and its id, a group's `groupno_` and its number. */
export interface CardContentMap {
  service: Record<string, CardContentEntry>
  goods: Record<string, CardContentEntry>
  service_id: string[]
  goods_id: string[]
}

export const emptyCardContent = (): CardContentMap => ({ service: {}, goods: {}, service_id: [], goods_id: [] })
