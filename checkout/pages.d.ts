/*
 * Merges two pages that carry part of an order line into the shell's `Pages`.
 */
import type { OrderLine } from './order/orderValue'

declare module '@/core/shell/pages' {
  interface Pages {
    order_debitcard_add_content_modify: Partial<OrderLine>
    order_times_add_content_modify: Partial<OrderLine>
  }
}
