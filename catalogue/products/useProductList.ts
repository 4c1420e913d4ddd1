import { ref, watch } from 'vue'
import type { QueryResult } from '@/core/backend/frame'
import { barMenu, useBarButtons, type MenuAction } from '@/core/composables/useBarButtons'
import { usePagedList } from '@/core/composables/usePagedList'
import { useReloadOnReturn } from '@/core/composables/useReloadOnReturn'
import { translate } from '@/core/language/language'
import type { EventName } from '@/core/shell/events'
import { SALE, type SaleTag } from './saleState'

interface ProductListOptions<Row> {
  /** Loads all products of one sale state. */
  fetch: (Tag: SaleTag) => Promise<Row[] | QueryResult<Row>>
  rowKey: (row: Row) => PropertyKey
  reloadOn: EventName
  /** Opens the editor for a new product. The list's hint points to this plus button. */
  add: () => unknown
  menu: () => Array<MenuAction | false>
}

export type ProductListState<Row> = ReturnType<typeof useProductList<Row>>

/** The list of goods, services, cards or packages, for `<ProductList>`, with its navigation bar. */
export function useProductList<Row>({ fetch, rowKey, reloadOn, add, menu }: ProductListOptions<Row>) {
  const Tag = ref<SaleTag>(SALE.on)
  const list = usePagedList(() => fetch(Tag.value), { rowKey, length: 'all' })

  watch(Tag, list.reload)
  useReloadOnReturn([reloadOn], list.refresh)
  useBarButtons(() => [{ icon: 'toolbar-plus-80', label: translate('common.add'), run: add }, barMenu(menu)])
  void list.loadMore()

  return { ...list, Tag, add }
}
