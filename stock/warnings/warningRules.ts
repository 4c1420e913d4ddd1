import type { TextKey } from '@/core/language/textKeys'

export interface KnownWarning {
  text: TextKey
  tone: 'danger' | 'warning'
}

export const LOW_STOCK = '低库存'

/** The backend names the kinds of warning with these words in every language. */
export const KNOWN_WARNINGS = new Map<string | undefined, KnownWarning>([
  ['负库存', { text: 'stockList.negativeStock', tone: 'danger' }],
  [LOW_STOCK, { text: 'stockList.lowStock', tone: 'warning' }],
  ['已过期', { text: 'stockList.expired', tone: 'danger' }],
  ['临期', { text: 'stockList.nearExpire', tone: 'warning' }],
])

/** Reads the leading digits as a number of days. Returns `undefined` if there are none, or the number is negative. */
export function readDays(value: unknown) {
  const days = Number.parseInt(String(value))
  return days >= 0 ? days : undefined
}
