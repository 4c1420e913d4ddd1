import { isCode, type Code } from '@/core/values/codes'

/** The right to see purchase prices, as the backend sends it with a list or a record. */
export interface CostRight {
  ViewCostPrice?: Code | null
}

/** A backend that does not send the right lets everybody see prices. */
export const canViewCostPrice = (right?: CostRight) => isCode(right?.ViewCostPrice ?? 1, 1)
