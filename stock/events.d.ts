import type { NoPayload } from '@/core/shell/events'

declare module '@/core/shell/events' {
  interface Events {
    reload_stock_adjust_list: NoPayload
    reload_stock_inventory_batch_list: NoPayload
    reload_stock_list: NoPayload
  }
}
