import type { EmployeeRow } from '@/controls/employees/employees'
import { $frame } from '@/core/backend/frame'
import { $session, type Code } from '@/core/backend/session'
import type { Station } from '../order/orderValue'

/** With 1 for each station that the employee works at. */
export type StationEmployee = EmployeeRow & Record<`WorkStation${Station}`, Code>

/** The current store's employees at one station, or at any. */
export async function listStationEmployees(station?: Station) {
  const { storeID: StoreID } = await $session.getSession()
  const parameters = { WorkStation: station ?? -1, StoreID }
  return (await $frame.getStdQueryData<StationEmployee>('App_V2EmployeeWorkStation', parameters)).StdQuery
}
