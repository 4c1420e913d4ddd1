import type { Code } from '@/core/backend/session'
import { isCode, type Station } from '../order/orderValue'

export const STATION_NAMES: Record<Station, string> = {
  1: 'order.confirm.seniorTechnician',
  2: 'order.confirm.intermediateTechnician',
  3: 'order.confirm.juniorTechnician',
}

/** What is paid in cash, and what counts as performance. */
const NAMES: Record<string, [cash: string, performance: string]> = {
  saleCommission: ['order.cashCommission', 'order.salesPerformance'],
  workCommission: ['order.cashCommission', 'order.laborPerformance'],
  assignWorkCommission: ['order.confirm.assignedCashCommission', 'order.assignedLaborPerformance'],
  extWorkCommission: ['order.surchargeLaborPerformance', 'order.surchargeLaborPerformance'],
  geWorkCommission: ['order.confirm.extraCashCommission', 'order.extraLaborPerformance'],
}

/** The text key for a `CommissionField`: what a line earns, in all or for one employee. */
export function commissionName(field: string, type: Code | undefined) {
  const [cash, performance] = NAMES[field.replace(/\d$/, '')]!
  return isCode(type, 1) || isCode(type, 2) ? cash : performance
}
