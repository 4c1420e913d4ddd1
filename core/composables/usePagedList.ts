import { reactive, ref, shallowRef } from 'vue'
import type { QueryResult } from '../backend/frame'
import { reportFailure } from '../ui/failures'
import { showNotice, type Notice } from './useLoaded'

export type PagedList<Row, Totals = unknown> = Omit<ReturnType<typeof usePagedList<Row, Totals>>, 'rows'> & {
  rows: { readonly value: Row[] }
}

export interface PagedListOptions<Row> {
  /** Identifies a row. A row that comes again replaces the earlier one. */
  rowKey: (row: Row) => PropertyKey
  /** Rows per request, 10 by default. `'all'` is for a query without paging. */
  length?: number | 'all'
  /** Shows one page at a time with a pager below it, instead of adding pages as the user scrolls. */
  pager?: boolean
  /** A loading toast for the first rows, instead of the list's own spinner. */
  notice?: Notice
}

/**
 * Rows loaded page by page, for `<PagedList>`. After a reload, answers to earlier requests are ignored.
 * `fetchPage` returns a query's whole result or just its rows. A whole page of rows uses `useListPage` instead.
 */
export function usePagedList<Row, Totals = unknown>(
  fetchPage: (start: number, length: number) => Promise<Row[] | QueryResult<Row, Totals>>,
  { rowKey, length = 10, pager, notice }: PagedListOptions<Row>,
) {
  const isPaged = length !== 'all'
  const pageLength = isPaged ? length : Infinity
  const rows = shallowRef<Row[]>([])
  const totals = shallowRef<QueryResult<Row, Totals>['StdQuerySum']>()
  const loading = ref(false)
  const isNoticed = ref(false)
  const finished = ref(false)
  const failed = ref(false)
  const pagination = pager ? reactive({ total: 0, currentPage: 1, length: pageLength }) : undefined
  let run = 0
  let received = 0
  /** Something has changed since the rows were loaded, so they may not stay if the next answer fails to come. */
  let isOutdated = false

  function take(page: Row[] | QueryResult<Row, Totals>) {
    // A backend may leave out the rows of an empty page, and the totals on later pages.
    const result = Array.isArray(page) ? { StdQuery: page, StdQuerySum: undefined } : page
    const newRows = result.StdQuery ?? []
    const sum = result.StdQuerySum ?? (received ? totals.value : undefined)
    const earlier = received ? rows.value : []
    received += newRows.length
    isOutdated = false
    rows.value = [...new Map([...earlier, ...newRows].map((row) => [rowKey(row), row])).values()]
    totals.value = sum
    // A refresh asks for several pages at once.
    finished.value =
      !newRows.length || newRows.length % pageLength > 0 || received >= (Number(sum?.RowsCount) || Infinity)
    if (!pagination) return
    finished.value = true
    pagination.total = Number(sum?.RowsCount) || 0
    if (newRows.length || pagination.currentPage === 1) return
    // The last rows of this page are gone, so go back to the last page that still exists.
    const lastPage = Math.ceil(pagination.total / pageLength) || 1
    pagination.currentPage = Math.min(lastPage, pagination.currentPage - 1)
    void refresh()
  }

  async function load(count: number) {
    if (loading.value || finished.value) return
    const thisRun = run
    const clearNotice = rows.value.length ? undefined : showNotice(notice)
    isNoticed.value = !!clearNotice
    loading.value = true
    failed.value = false
    try {
      const page = await fetchPage(pagination ? (pagination.currentPage - 1) * pageLength : received, count)
      if (thisRun === run) take(page)
    } catch (error) {
      reportFailure(error)
      if (thisRun !== run) return
      failed.value = true
      if (isOutdated && !received) rows.value = []
    } finally {
      clearNotice?.()
      if (thisRun === run) loading.value = false
    }
  }

  const loadMore = () => load(pageLength)

  /** Loads what is on the screen again when nothing is known to have changed, such as after a break. */
  function lookAgain() {
    const pages = pagination || !isPaged ? 1 : Math.ceil(rows.value.length / pageLength)
    run++
    received = 0
    loading.value = finished.value = false
    return load(pageLength * Math.max(1, pages))
  }

  /** The same after a change. The rows stay there until the answer has come, so that the user keeps his place. */
  function refresh() {
    isOutdated = isPaged && !pagination
    return lookAgain()
  }

  /** Empties the list and starts again from the first page. */
  function reload() {
    rows.value = []
    totals.value = undefined
    if (pagination) Object.assign(pagination, { total: 0, currentPage: 1 })
    return refresh()
  }

  /** Loads the page that the pager was turned to. */
  function turnPage() {
    rows.value = []
    return refresh()
  }

  const state = { rows, totals, loading, finished, failed, isNoticed, isPaged, pagination }
  return { ...state, rowKey, loadMore, reload, refresh, lookAgain, turnPage }
}
