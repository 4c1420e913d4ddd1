/*
 * Merges the sales events and their payload types into the shell's `Events`.
 */
import type { NoPayload } from '@/core/shell/events'

declare module '@/core/shell/events' {
  interface Events {
    event_pay_success: NoPayload
    quick_goods_add_scan_goods_success: { Barcode?: string }
    reload_orderOutsider: NoPayload
  }
}
