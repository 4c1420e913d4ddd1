import type { EmployeeRow } from '@/controls/employees/employees'
import { $frame } from '@/core/backend/frame'
import { currentSession } from '@/core/backend/session'
import type { Code } from '@/core/values/codes'
import type { Station } from '../order/orderValue'

/** An employee with a flag per station, which is 1 if they work there. */
export type StationEmployee = EmployeeRow & Record<`WorkStation${Station}`, Code>

/** The current store's employees at one station, or at any. */
export async function listStationEmployees(station?: Station) {
  const { storeID: StoreID } = currentSession()
  const parameters = { WorkStation: station ?? -1, StoreID }
  return (await $frame.getStdQueryData<StationEmployee>('App_V2EmployeeWorkStation', parameters)).StdQuery
}
