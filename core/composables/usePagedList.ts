import { ref, shallowRef } from 'vue'
import type { QueryResult } from '../backend/frame'
import { reportFailure } from '../ui/failures'

export type PagedList<Row, Totals = unknown> = ReturnType<typeof usePagedList<Row, Totals>>

interface PagedListOptions<Row> {
  /** What tells rows apart. A row that comes again takes the place of the earlier one. */
  rowKey: (row: Row) => PropertyKey
  /** How many rows are asked for at a time. */
  length?: number
}

/**
 * Rows loaded page by page, for `<PagedList>` or the kit's own list. A reload makes the answers still under way void.
 * `fetchPage` answers a query's result as it comes, or its rows alone.
 */
export function usePagedList<Row, Totals = unknown>(
  fetchPage: (start: number, length: number) => Promise<Row[] | QueryResult<Row, Totals>>,
  { rowKey, length = 10 }: PagedListOptions<Row>,
) {
  const rows = shallowRef<Row[]>([])
  const totals = shallowRef<QueryResult<Row, Totals>['StdQuerySum']>()
  const loading = ref(false)
  const finished = ref(false)
  const failed = ref(false)
  let run = 0
  let received = 0
  // The kit's list sets `loading` before it asks, so that cannot tell whether a page is under way.
  let asking = false

  function take(page: Row[] | QueryResult<Row, Totals>) {
    const { StdQuery: newRows, StdQuerySum: sum } = Array.isArray(page)
      ? { StdQuery: page, StdQuerySum: undefined }
      : page
    received += newRows.length
    rows.value = [...new Map([...rows.value, ...newRows].map((row) => [rowKey(row), row])).values()]
    totals.value = sum
    finished.value = newRows.length < length || received >= (Number(sum?.RowsCount) || Infinity)
  }

  async function loadMore() {
    if (asking || finished.value) return
    const thisRun = run
    asking = loading.value = true
    failed.value = false
    try {
      const page = await fetchPage(received, length)
      if (thisRun === run) take(page)
    } catch (error) {
      reportFailure(error)
      if (thisRun === run) failed.value = true
    } finally {
      if (thisRun === run) asking = loading.value = false
    }
  }

  function reload() {
    run++
    received = 0
    rows.value = []
    asking = finished.value = false
    return loadMore()
  }

  return { rows, totals, loading, finished, failed, rowKey, loadMore, reload }
}
