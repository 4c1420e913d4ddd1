import { useBarMenu, type MenuAction } from '@/core/composables/useBarButtons'
import type { OrderConfirmValue } from '../order/orderValue'

/** The menu of a sale. It is hidden while a line's editor or the signature pad is open, since it can't be used then. */
export const useSaleMenu = (order: OrderConfirmValue, entries: () => Array<MenuAction | false>) =>
  useBarMenu(() => (order.control1.show || order.signature.show ? [] : entries()))
