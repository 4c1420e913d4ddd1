import type { NoParameters } from '@/core/shell/pages'

declare module '@/core/shell/pages' {
  interface Pages {
    data_setting_table_table_manager_cate: NoParameters
    data_setting_table_table_manager_storelist: NoParameters
    order_catering_calling_pickUp: NoParameters
    order_catering_kuaican_index: NoParameters
    order_catering_table_index: NoParameters
    order_catering_table_order_list: NoParameters
  }
}
