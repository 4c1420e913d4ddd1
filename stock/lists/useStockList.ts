import { reactive } from 'vue'
import type { QueryResult } from '@/core/backend/frame'
import { currentSession } from '@/core/backend/session'
import { useListPage, type ListOptions, type ListPageState } from '@/core/composables/useListPage'
import { translate } from '@/core/language/language'
import type { TextKey } from '@/core/language/textKeys'
import type { Code } from '@/core/values/codes'

const PAGE_SIZE = 20

/** What every stock list sends besides its own filters. */
export interface StorePage {
  StoreID: Code
  pageNo: number
  pageSize: number
  start: number
  length: number
}

interface Options<Row, Filter, Totals> extends Pick<
  ListOptions<Row, Filter>,
  'rowKey' | 'filter' | 'keywords' | 'reloadOn'
> {
  fetch: (query: Filter & StorePage, keywords: string) => Promise<QueryResult<Row, Totals>>
  /** The filter that has a text field. Bind the field to `list.typed.text`: it counts only once the user searches. */
  typedFilter?: keyof Filter
  loadingText?: TextKey
}

export type StockList<Row> = ListPageState<Row> & { searchData: () => unknown }

/** A list of the current store with numbered pages, for `<StockListPage>`. */
export function useStockList<Row, Filter extends object = object, Totals = unknown>(
  options: Options<Row, Filter, Totals>,
) {
  const { fetch, typedFilter, loadingText = 'common.loading', ...listOptions } = options
  const list = useListPage<Row, Filter, Totals>({
    ...listOptions,
    length: PAGE_SIZE,
    pager: true,
    search: 'enter',
    notice: () => ({ text: translate(loadingText) }),
    fetch(query, keywords) {
      const pageNo = query.start / PAGE_SIZE + 1
      return fetch({ ...query, StoreID: currentSession().storeID, pageNo, pageSize: PAGE_SIZE }, keywords)
    },
  })
  const typed = reactive({ text: typedFilter ? String(list.filter[typedFilter]) : '' })

  /** Loads the first page with all that has been typed. */
  function searchData() {
    if (typedFilter) Object.assign(list.filter, { [typedFilter]: typed.text.trim() })
    if (list.pagination) list.pagination.currentPage = 1
    return list.reload()
  }

  return { ...list, typed, searchData }
}
