/*
 * Queries the orders of the current store and groups the flat records into visits, while the
 * summary passes through unchanged.
 */
import { $frame } from '@/core/backend/frame'
import { currentSession } from '@/core/backend/session'
import { groupVisits, type UnpaidRecord } from './unpaidVisits'

type Totals = Pick<UnpaidRecord, 'QRCodePayAmount'>

/** `start` and `length` count visits, while the summary's `RowsCount` counts orders. */
export async function listUnpaidVisits(page: { start: number; length: number }) {
  // `StoreID` stands last, so nothing in `page` can override it.
  const query = { ...page, StoreID: currentSession().storeID }
  const { StdQuery, StdQuerySum } = await $frame.getStdQueryData<UnpaidRecord, Totals>('App_V2OrderStd20', query)
  return { StdQuery: groupVisits(StdQuery), StdQuerySum }
}
