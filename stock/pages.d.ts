import type { NoParameters } from '@/core/shell/pages'

declare module '@/core/shell/pages' {
  interface Pages {
    stock_adjust_list: NoParameters
    stock_check_list: NoParameters
    stock_inventory_batch_list: NoParameters
    stock_inventory_consumable_list: NoParameters
    stock_inventory_expire_warning_list: NoParameters
    stock_inventory_goods_list: NoParameters
    stock_inventory_warning_list: NoParameters
    stock_out_list: NoParameters
    stock_storage_list: NoParameters
    stock_trans_list: NoParameters
  }
}
