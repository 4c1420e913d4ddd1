import { computed, reactive, ref, watch } from 'vue'
import type { QueryResult } from '../backend/frame'
import type { EventName } from '../shell/events'
import { getShell } from '../shell/shell'
import { $refreshHeader } from '../ui/shellServices'
import { keyBack } from '../ui/windows'
import { usePagedList, type PagedListOptions } from './usePagedList'
import { useReloadOnReturn } from './useReloadOnReturn'

const TYPING_PAUSE = 700

type Answer<Row, Totals> = Promise<Row[] | QueryResult<Row, Totals>>

export interface ListOptions<Row, Filter, Totals = unknown> extends PagedListOptions<Row> {
  /** Loads rows. `keywords` is the search text, trimmed. */
  fetch: (query: Filter & { start: number; length: number }, keywords: string) => Answer<Row, Totals>
  /** The filter's first values, as plain JSON. Bind tabs and menus to `list.filter`: each change reloads the list. */
  filter?: Filter
  /** The search text that the page starts with. */
  keywords?: string
  /**
   * When the backend is asked for the search text: after a pause in typing (the default) or at the Enter key.
   * A function searches the loaded rows instead, without a request.
   */
  search?: 'typing' | 'enter' | ((row: Row, keywords: string) => boolean)
  /** Events that say that the rows have changed. A list in the background loads once, when the user comes back to it. */
  reloadOn?: EventName[]
}

export type ListPageState<Row, Totals = unknown> = Omit<ReturnType<typeof useListPage<Row, object, Totals>>, 'filter'>

/** A page that is a list, for `<ListPage>`. It loads at once, reloads at a pull, and closes at the back key. */
export function useListPage<Row, Filter extends object = object, Totals = unknown>(
  options: ListOptions<Row, Filter, Totals>,
) {
  const { fetch, length, pager, search = 'typing', reloadOn = [] } = options
  const filter = reactive({ ...options.filter }) as Filter
  const keywords = ref(options.keywords ?? '')
  const matches = typeof search === 'function' ? search : undefined

  const currentQuery = () => JSON.stringify([filter, matches ? '' : keywords.value.trim()])
  // Later pages belong to the same query as the first, whatever has been typed since.
  let askedQuery = currentQuery()

  const list = usePagedList((start, length) => {
    const [asked, text] = JSON.parse(askedQuery) as [Filter, string]
    return fetch({ ...asked, start, length }, text)
  }, options)

  /** The rows, and the user's place, stay until the same query is answered again. Another query starts from the top. */
  function reload() {
    const queryBefore = askedQuery
    askedQuery = currentQuery()
    return askedQuery === queryBefore ? list.refresh() : list.reload()
  }

  /** A pull also gives up the pages that the user has scrolled through. */
  function pull() {
    if (length === 'all' || pager) return reload()
    askedQuery = currentQuery()
    return list.reload()
  }

  function reloadIfChanged() {
    if (currentQuery() !== askedQuery) void reload()
  }

  const rows = computed(() => {
    const text = keywords.value.trim()
    return matches && text ? list.rows.value.filter((row) => matches(row, text)) : list.rows.value
  })

  watch(filter, reloadIfChanged)
  watch(keywords, (text, _before, onCleanup) => {
    if (search === 'enter' && text) return
    const timer = setTimeout(reloadIfChanged, search === 'enter' ? 0 : TYPING_PAUSE)
    onCleanup(() => clearTimeout(timer))
  })

  /** For the Enter key in the search field. */
  function searchNow() {
    if (!matches) void reload()
  }

  useReloadOnReturn(reloadOn, reload)
  useReloadOnReturn(['resume'], list.lookAgain)
  $refreshHeader.enabled(pull)
  // A list in a frame, such as a tab of the home, leaves the back key to its window.
  if (!getShell()?.page.frameName) keyBack()
  void list.loadMore()

  return { ...list, rows, loadedRows: list.rows, filter, keywords, reload, searchNow }
}
