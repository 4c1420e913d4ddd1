import './orderList.css'

import { translate } from '@/core/language/language'
import { $reloadPage } from '@/core/navigation/reloadPage'
import { $toast } from '@/core/ui/toast'
import { usePagedList } from '@/core/composables/usePagedList'

/**
 * Orders that load on as the user scrolls, without a notice after the first ones. The page exposes `reload`: pages that
 * change orders call for it.
 */
export function useOrderList<Order>(
  fetchPage: (start: number, length: number) => Promise<Order[]>,
  rowKey: (order: Order) => string,
) {
  void $reloadPage.addEventOrderList()
  return usePagedList(
    async (start, length) => {
      const clearNotice = start ? undefined : $toast.loading(translate('common.loading'), { blocksTaps: true })
      try {
        return await fetchPage(start, length)
      } finally {
        clearNotice?.()
      }
    },
    { rowKey },
  )
}
