import { isCode, type Code } from '@/core/values/codes'

/** The `SaleTag` of goods, services, cards and packages. Queries and posts call it `Tag`. */
export const SALE = { on: 0, off: 1 } as const

export type SaleTag = (typeof SALE)[keyof typeof SALE]

/** Returns the state that a product can be switched to, or `undefined` if it is neither on nor off sale. */
export function otherSaleTag(SaleTag: Code | undefined): SaleTag | undefined {
  if (isCode(SaleTag, SALE.on)) return SALE.off
  return isCode(SaleTag, SALE.off) ? SALE.on : undefined
}
