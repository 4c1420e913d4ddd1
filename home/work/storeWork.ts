import { $frame } from '@/core/backend/frame'
import { currentSession } from '@/core/backend/session'
import type { OpportunityRow } from './opportunities'

export type Duty =
  'ReserveToDay' | 'ArrearCount' | 'PayOrderCount' | 'ServiceLogCount' | 'TrackLogCount' | 'OpportunityCount'

/** How much of each duty waits in a store, and its opportunities by stage. */
export type StoreWork = Record<Duty, number> & { $1: OpportunityRow[] }

export async function getStoreWork() {
  const { storeID } = currentSession()
  return $frame.getDataObjectData<StoreWork>('App_V2WorkRole1', { StoreID: storeID })
}
