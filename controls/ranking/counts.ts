import type { Code } from '@/core/values/codes'

/** Reads a count that may be written with thousands separators, such as "1,200". Anything unreadable is 0. */
export const readCount = (count: Code | null | undefined) => parseFloat(String(count).replaceAll(',', '')) || 0
