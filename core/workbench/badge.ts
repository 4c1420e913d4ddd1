import { $frame } from '../backend/frame'
import { callPage } from '../shell/pageMethods'
import { $session, type Code } from '../backend/session'
import { getShell, sendEvent } from '../shell/shell'

/** What waits for the employee, by counter. */
export type BadgeCounts = Record<string, unknown>

const EVENTS = ['event_bagde_home', 'event_bagde_frame4', 'event_bagde_frame3']

async function countRows(query: string, params: object) {
  try {
    const { StdQuerySum } = await $frame.getStdQueryData(query, params)
    return Number(StdQuerySum?.RowsCount) || 0
  } catch (error) {
    console.error(`Failed to count ${query}:`, error)
    return 0
  }
}

const stockFilter = (StoreID: Code) => ({ StoreID, GoodsDesc: '', TypeID: '-1', CateNO: '-1', start: 0, length: 1 })

async function load(): Promise<BadgeCounts> {
  const counts = await $frame.getDataObjectData<BadgeCounts>('App_V2Bagde')
  const filter = stockFilter((await $session.getSession()).storeID)
  const StockWarningCount = await countRows('APP_StockWarningStd', filter)
  const StockExpireWarningCount = await countRows('APP_StockExpireWarningStd', { ...filter, ExpireStatus: '-1' })
  const record = { ...counts, StockWarningCount, StockExpireWarningCount }
  for (const event of EVENTS) sendEvent(event, record)
  return record
}

let loading: Promise<BadgeCounts> | undefined

/** The page that calls this is handed the counts, through its `updateBadge`, whenever they are loaded. */
const listen = (event: string) => () =>
  getShell()?.events.on<BadgeCounts>(event, ({ value }) => callPage('updateBadge', value))

export const $bagde = {
  /** Loads the counts and sends them to the home pages. Calls that overlap share one load. */
  getBagde: () => (loading ??= load().finally(() => (loading = undefined))),
  addEventHome: listen('event_bagde_home'),
  addEventFrame4: listen('event_bagde_frame4'),
  addEventFrame3: listen('event_bagde_frame3'),
}
