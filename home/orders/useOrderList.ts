import { useListPage, type ListOptions } from '@/core/composables/useListPage'
import { translate } from '@/core/language/language'

/** Orders that load as the user scrolls, and again when a page changes one. Only the first ones show a notice. */
export const useOrderList = <Order, Filter extends object>(options: ListOptions<Order, Filter>) =>
  useListPage({
    notice: () => ({ text: translate('common.loading'), blocksTaps: true }),
    reloadOn: ['event_reload_OrderList'],
    ...options,
  })
