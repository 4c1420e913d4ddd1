import type { NoParameters } from '@/core/shell/pages'

declare module '@/core/shell/pages' {
  interface Pages {
    purchase_purchase_in_list: NoParameters
    purchase_supplier_goods_list: NoParameters
    purchase_supplier_list: NoParameters
  }
}
