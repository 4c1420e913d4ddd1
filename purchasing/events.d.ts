import type { NoPayload } from '@/core/shell/events'

declare module '@/core/shell/events' {
  interface Events {
    reload_purchase_in_list: NoPayload
    reload_supplier_goods_list: NoPayload
    reload_supplier_list: NoPayload
  }
}
