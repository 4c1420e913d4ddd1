// How the hub words what is on a member's cards and packages.

import { giftName, type GiftEntry } from '@/checkout/gifts/giftEntries'
import { textsOf } from '@/core/language/language'
import { isCode } from '@/core/values/codes'
import type { PackageGoods, PackageService } from './memberDetail'

/** One thing that a card or package holds. */
export interface HeldItem {
  name: string
  counts: string
  /** Why it can't be used any more. */
  state?: string
}

const text = textsOf('memberCore002.card')

/**
 * Keyed by EndDaysType. A code that isn't listed here counts in days.
 */
const UNITS: Record<string, 'weeks' | 'months' | 'years' | undefined> = { 2: 'weeks', 3: 'months', 4: 'years' }

/**
 * An unlimited term wins over any EndDays. Otherwise 3 with type 3 reads as "3" plus the word for
 * months, and a zero or missing EndDays gives an empty text that giftItem drops with its
 * separator.
 */
function validityOf({ EndDays, EndDaysType, EndDaysEnabled }: GiftEntry) {
  if (isCode(EndDaysEnabled, 1)) return text('noLimit')
  return Number(EndDays) > 0 ? `${EndDays}${text(UNITS[EndDaysType] ?? 'days')}` : ''
}

export function giftItem(gift: GiftEntry): HeldItem {
  const uses = isCode(gift.NumberEnabled, 1) ? text('unlimited') : text('times', { count: Number(gift.Number ?? 0) })
  return {
    name: gift.children.map(giftName).filter(Boolean).join(' / '),
    counts: [uses, validityOf(gift)].filter(Boolean).join(' · '),
  }
}

export function serviceItem({
  ProjectDesc: name,
  Tag,
  TagDesc,
  Number: granted,
  ConsumeNumber,
}: PackageService): HeldItem {
  // Any other Tag hides the counts, and TagDesc tells why instead.
  if (!isCode(Tag, 0)) return { name, counts: '', state: TagDesc }
  const used = Number(ConsumeNumber) ? text('usedTimes', { count: ConsumeNumber }) : ''
  // The used part brings no separator of its own, and without a grant it is dropped too.
  return { name, counts: granted > 0 ? text('totalTimes', { count: granted }) + used : '' }
}

export function goodsItem({ GoodsDesc: name, Number: granted, ConsumeNumber }: PackageGoods): HeldItem {
  const total = granted > 0 && text('totalItems', { count: granted })
  // Goods are finished by their counts, not by Tag: 2 used of 2 granted. Number() keeps counts
  // that arrive as text from being compared as text, where "10" comes before "9".
  if (total && Number(ConsumeNumber) >= Number(granted)) return { name, counts: total, state: text('finished') }
  const used = ConsumeNumber > 0 && text('usedItems', { count: ConsumeNumber })
  return { name, counts: [total, used].filter(Boolean).join(' · ') }
}
