import { beforeEach, expect, it, vi } from 'vitest'
import type { QueryResult } from '../backend/frame'
import { ShownFailure } from '../ui/failures'
import { usePagedList } from './usePagedList'

interface Visit {
  id: number
  note?: string
}

const visits = (from: number, count: number) => Array.from({ length: count }, (_, i): Visit => ({ id: from + i }))
const ids = (rows: Visit[]) => rows.map(({ id }) => id)
const options = { rowKey: ({ id }: Visit) => id, length: 3 }

beforeEach(() => void vi.spyOn(console, 'error').mockImplementation(() => {}))

it('goes on after the rows received, whatever their keys, up to the total', async () => {
  const pages = [visits(1, 3), [{ id: 3, note: 'again' }, ...visits(4, 2)], visits(6, 3)]
  const fetchPage = vi.fn(async (start: number): Promise<QueryResult<Visit>> => ({
    StdQuery: pages[start / 3]!,
    StdQuerySum: { RowsCount: 9 },
  }))
  const { rows, finished, totals, loadMore } = usePagedList(fetchPage, options)
  await loadMore()
  await loadMore()
  expect(rows.value).toEqual([{ id: 1 }, { id: 2 }, { id: 3, note: 'again' }, { id: 4 }, { id: 5 }])
  expect(finished.value).toBe(false)

  await loadMore()
  expect(ids(rows.value)).toEqual([1, 2, 3, 4, 5, 6, 7, 8])
  expect(totals.value?.RowsCount).toBe(9)
  expect(finished.value).toBe(true)

  await loadMore()
  expect(fetchPage.mock.calls).toEqual([[0, 3], [3, 3], [6, 3]]) // prettier-ignore
})

it('ends at a reply without rows, and keeps the totals that it lacks', async () => {
  const fetchPage = vi.fn().mockResolvedValueOnce({ StdQuery: visits(1, 3), StdQuerySum: { RowsCount: 4 } })
  const { rows, totals, finished, loadMore } = usePagedList<Visit>(fetchPage.mockResolvedValue({}), options)
  await loadMore()
  await loadMore()
  expect([ids(rows.value), totals.value, finished.value]).toEqual([[1, 2, 3], { RowsCount: 4 }, true])
})

it('refreshes all rows that the user has scrolled through, and then goes on below them', async () => {
  let first = 1
  const fetchPage = vi.fn(async (start: number, length: number) => visits(first + start, length))
  const { rows, loadMore, refresh } = usePagedList(fetchPage, options)
  await loadMore()
  await loadMore()
  first = 0 // a new one on top
  const refreshed = refresh()
  expect(ids(rows.value)).toEqual([1, 2, 3, 4, 5, 6])
  await refreshed
  expect(ids(rows.value)).toEqual([0, 1, 2, 3, 4, 5])
  await loadMore()
  expect(ids(rows.value)).toEqual([0, 1, 2, 3, 4, 5, 6, 7, 8])
})

it('drops an answer that comes after a reload', async () => {
  const answers: Array<(page: Visit[]) => void> = []
  const fetchPage = () => new Promise<Visit[]>((resolve) => answers.push(resolve))
  const { rows, loading, finished, loadMore, reload } = usePagedList(fetchPage, options)

  const old = loadMore()
  void loadMore() // the list control asks again while a page is under way
  const fresh = reload()
  expect(answers).toHaveLength(2)

  answers[0]!(visits(1, 1))
  await old
  expect(rows.value).toEqual([])
  expect(loading.value).toBe(true)
  expect(finished.value).toBe(false)

  answers[1]!(visits(7, 3))
  await fresh
  expect(ids(rows.value)).toEqual([7, 8, 9])
  expect(loading.value).toBe(false)
})

it('shows a failed page as failed, keeps the rows, and asks for the same page again', async () => {
  const fetchPage = vi.fn(async (start: number) => visits(start + 1, 3))
  const { rows, failed, loading, finished, loadMore } = usePagedList(fetchPage, options)
  await loadMore()
  fetchPage.mockRejectedValueOnce(new ShownFailure('No network'))
  await loadMore()
  expect(failed.value).toBe(true)
  expect(loading.value).toBe(false)
  expect(finished.value).toBe(false)
  expect(ids(rows.value)).toEqual([1, 2, 3])

  await loadMore()
  expect(failed.value).toBe(false)
  expect(ids(rows.value)).toEqual([1, 2, 3, 4, 5, 6])
})

it('keeps the rows if another look fails, but not while a known change is missing', async () => {
  const fetchPage = vi.fn(async (start: number) => visits(start + 1, 3))
  const { rows, loadMore, refresh, lookAgain } = usePagedList(fetchPage, options)
  await loadMore()
  fetchPage.mockRejectedValue(new ShownFailure('No network'))
  await lookAgain()
  await loadMore() // the user tries again
  expect(ids(rows.value)).toEqual([1, 2, 3])

  void refresh() // after a sale, and while it is under way the phone is picked up
  await lookAgain()
  expect(rows.value).toEqual([])
})

it('shows one page at a time with a pager, and falls back when the last page has gone', async () => {
  let all = visits(1, 7)
  const list = usePagedList(
    async (start, length) => ({ StdQuery: all.slice(start, start + length), StdQuerySum: { RowsCount: all.length } }),
    { ...options, pager: true },
  )
  const pagination = list.pagination!
  await list.loadMore()
  await list.loadMore()
  expect(ids(list.rows.value)).toEqual([1, 2, 3])

  pagination.currentPage = 3
  await list.turnPage()
  expect(ids(list.rows.value)).toEqual([7])

  all = visits(1, 5)
  await list.refresh()
  await vi.waitFor(() => expect(ids(list.rows.value)).toEqual([4, 5]))
  expect(pagination).toMatchObject({ currentPage: 2, total: 5 })

  await list.reload()
  expect(ids(list.rows.value)).toEqual([1, 2, 3])
})
