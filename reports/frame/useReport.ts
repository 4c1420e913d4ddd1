import { computed } from 'vue'
import type { Lacking } from '@/controls/figures/figures'
import type { QueryResult } from '@/core/backend/frame'
import { currentSession } from '@/core/backend/session'
import { useListPage } from '@/core/composables/useListPage'
import { getShell, useShellEvent } from '@/core/shell/shell'
import type { Code } from '@/core/values/codes'
import type { DateRange, DayRange } from '@/core/values/dateRanges'
import { keyOrOwn, type ReportQuery } from './reportQuery'
import { firstRange, rangeOf, storeOf, type FirstRange } from './reportRange'

export interface ReportOptions<Row, Filter, Totals> {
  fetch: (query: ReportQuery & Filter) => Promise<QueryResult<Row, Totals>>
  /** A row's id, if it has one. A row that comes again replaces the earlier one. */
  key?: (row: NoInfer<Row>) => Code | null | undefined
  /** Rows per request, 10 by default. */
  length?: number
  /** One page at a time, for a table. */
  pager?: boolean
  /** The range at the start, today by default. */
  first?: FirstRange
  /** For a report that takes its range from its opener: the event that brings another one while it is open. */
  rangeEvent?: `${string}_date_change`
  /** Lets the opener name another store than the current one. */
  anyStore?: boolean
  /** The first values of further filters. Each change of `report.filter` reloads. */
  filter?: Filter
  /** Leaves out rows that have nothing to show. They still count for the paging. */
  keep?: (row: Row) => boolean
}

export type Report<Row extends object, Totals> = Omit<ReturnType<typeof useReport<Row, object, Totals>>, 'filter'>

/** A report on the current store over a date range, for `<ReportPage>`. Figures never stand under another range. */
export function useReport<Row extends object, Filter extends object = object, Totals = unknown>(
  options: ReportOptions<Row, Filter, Totals>,
) {
  const { fetch, key, length, pager, first = 'today', rangeEvent, anyStore, keep } = options
  const StoreID = (anyStore && storeOf(getShell()?.page.pageParam)) || currentSession().storeID
  const start = (rangeEvent && rangeOf(getShell()?.page.pageParam)) ?? firstRange(first, new Date())

  const list = useListPage<Row, Filter & DayRange, Totals>({
    length,
    pager,
    rowKey: keyOrOwn(key),
    reloadOn: ['event_reload_OrderList'],
    filter: { ...(options.filter as Filter), ...start },
    // Without a store, a backend might answer for all of them.
    fetch: async (query) => (StoreID ? fetch({ ...query, StoreID }) : []),
  })

  const currentDate = computed({
    get: (): DateRange => [list.filter.BegDate, list.filter.EndDate],
    set([BegDate, EndDate]: DateRange) {
      list.filter.BegDate = BegDate
      list.filter.EndDate = EndDate
    },
  })

  /** Asks the same again, from the first page. */
  function restart() {
    if (list.pagination) list.pagination.currentPage = 1
    void list.reload()
  }

  function follow(range: DayRange | undefined) {
    if (!range) return
    const days: DateRange = [range.BegDate, range.EndDate]
    // The event also follows every opening, when the same rows are on the screen already and should not flicker.
    if (days.join() === currentDate.value.join()) void list.refresh()
    else currentDate.value = days
  }
  if (rangeEvent) useShellEvent(rangeEvent, (payload) => follow(rangeOf(payload)))

  /** The store and the range on the screen, for the list behind a row. */
  const scope = computed(() => ({ StoreID, BegDate: list.filter.BegDate, EndDate: list.filter.EndDate }))
  const rows = computed(() => (keep ? list.rows.value.filter(keep) : list.rows.value))

  /** Why there are no totals, for a summary that is always shown. */
  const lacking = computed((): Lacking => (list.totals.value ? undefined : list.failed.value ? 'failed' : 'waiting'))

  return { ...list, rows, currentDate, scope, lacking, restart }
}
