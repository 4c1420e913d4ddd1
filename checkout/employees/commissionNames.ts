import { isCode, type Code } from '@/core/values/codes'
import type { TextKey } from '@/core/language/textKeys'
import type { Station } from '../order/orderValue'

export const STATION_NAMES: Record<Station, TextKey> = {
  1: 'order.confirm.seniorTechnician',
  2: 'order.confirm.intermediateTechnician',
  3: 'order.confirm.juniorTechnician',
}

/** Each commission has one label when it is paid in cash and another when it counts as performance. */
const NAMES: Record<string, [cash: TextKey, performance: TextKey]> = {
  saleCommission: ['order.cashCommission', 'order.salesPerformance'],
  workCommission: ['order.cashCommission', 'order.laborPerformance'],
  assignWorkCommission: ['order.confirm.assignedCashCommission', 'order.assignedLaborPerformance'],
  extWorkCommission: ['order.surchargeLaborPerformance', 'order.surchargeLaborPerformance'],
  geWorkCommission: ['order.confirm.extraCashCommission', 'order.extraLaborPerformance'],
}

/** The text key for a `CommissionField`: what a line earns, in all or for one employee. */
export function commissionName(field: string, type: Code | undefined) {
  const [cash, performance] = NAMES[field.replace(/\d$/, '')]!
  return isCode(type, 1, 2) ? cash : performance
}
