import { $frame } from '@/core/backend/frame'
import { $manager_page } from '@/core/navigation/managerPage'
import type { Amount } from '@/core/values/money'
import { currentSession } from '@/core/backend/session'
import type { Period } from '../period/usePeriodFigures'
import type { getTradeFigures } from './tradeFigures'

/** What the signed-in employee has achieved. */
export interface OwnPerformance {
  WorkCommissionTotalAmount3_4: Amount
  SaleCommissionTotalAmount3_4: Amount
  WorkCashTotalAmount: Amount
  WorkCommissionItem: Amount
  Member: number
  NonMember: number
  Items: number
}

export const getOwnPerformance = (period: Period) =>
  $frame.getDataObjectData<OwnPerformance>('App_V2HomeR3Dos2', period)

/** The figures above count in all stores, so their report does too. */
export const openOwnWalkIns = (period: Period) =>
  $manager_page.openOutsiderVisitReport({ ...period, StoreID: '-1', EmployeeID: currentSession().userID })

/** The takings and customers of the store that the user works in. */
type StorePerformance = Awaited<ReturnType<typeof getTradeFigures>> & { WorkCommissionTotalAmount3_4: Amount }

export async function getStorePerformance(period: Period) {
  const { storeID } = currentSession()
  return $frame.getDataObjectData<StorePerformance>('App_V2HomeRole1Data', { StoreID: storeID, ...period })
}
