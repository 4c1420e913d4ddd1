/*
 * Adds two events without payload to the shell's event map.
 */
import type { NoPayload } from '@/core/shell/events'

declare module '@/core/shell/events' {
  interface Events {
    reload_order_debitcard_add: NoPayload
    reload_order_times_add: NoPayload
  }
}
