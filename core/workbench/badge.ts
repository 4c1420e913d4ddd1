/*
 * Gathers the counters from one data object and two stock queries and sends them as one record to
 * three shell events. The requests run one after another, and nothing is sent before the last is
 * done. A failed stock query counts as 0, whereas a failure of the data object rejects the load
 * for all callers that share it.
 */
import { $frame } from '../backend/frame'
import { currentSession } from '../backend/session'
import { sendEvent, useShellEvent } from '../shell/shell'
import { logFailure } from '../ui/failures'
import type { Code } from '../values/codes'

/** What waits for the employee, by counter. */
export type BadgeCounts = Record<string, unknown>

const EVENTS = ['event_bagde_home', 'event_bagde_frame4', 'event_bagde_frame3'] as const

async function countRows(query: string, params: object) {
  try {
    const { StdQuerySum } = await $frame.getStdQueryData(query, params)
    // A missing sum or a text that is no number becomes NaN, which `|| 0` turns into 0.
    return Number(StdQuerySum?.RowsCount) || 0
  } catch (error) {
    logFailure(error)
    return 0
  }
}

/**
 * One row is enough to ask for, since `countRows` reads only the total in `StdQuerySum`.
 */
const stockFilter = (StoreID: Code) => ({ StoreID, GoodsDesc: '', TypeID: '-1', CateNO: '-1', start: 0, length: 1 })

async function load(): Promise<BadgeCounts> {
  const counts = await $frame.getDataObjectData<BadgeCounts>('App_V2Bagde')
  const filter = stockFilter(currentSession().storeID)
  const StockWarningCount = await countRows('APP_StockWarningStd', filter)
  const StockExpireWarningCount = await countRows('APP_StockExpireWarningStd', { ...filter, ExpireStatus: '-1' })
  const record = { ...counts, StockWarningCount, StockExpireWarningCount }
  for (const event of EVENTS) sendEvent(event, record)
  return record
}

/**
 * Held only while a load runs. It is cleared after a failure too, so the next call tries again.
 */
let loading: Promise<BadgeCounts> | undefined

/** `updateBadge` gets the counts whenever any page has loaded them. */
const listen = (event: (typeof EVENTS)[number]) => (updateBadge: (counts: BadgeCounts) => void) =>
  useShellEvent(event, (counts) => updateBadge(counts))

export const $bagde = {
  /** Loads the counts and sends them to the home pages. Calls that overlap share one load. */
  getBagde: () => (loading ??= load().finally(() => (loading = undefined))),
  addEventHome: listen('event_bagde_home'),
  addEventFrame4: listen('event_bagde_frame4'),
  addEventFrame3: listen('event_bagde_frame3'),
}
