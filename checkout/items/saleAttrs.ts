import type { Code } from '@/core/values/codes'
import type { Amount } from '@/core/values/money'

/** How many options of a group a customer picks. */
export const BUY_TYPE = { optional: 1, single: 2, multiple: 3, quantities: 4 } as const

export interface SaleAttrOption {
  label: string
  /** The extra charge. */
  value: Amount
}

export interface SaleAttrGroup {
  name: string
  buyType?: Code
  item?: SaleAttrOption[]
}
