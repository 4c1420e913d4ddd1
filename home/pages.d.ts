import type { NoParameters } from '@/core/shell/pages'

declare module '@/core/shell/pages' {
  interface Pages {
    homeTabs2_data_index: NoParameters
    homeTabs2_home_index: NoParameters
    homeTabs2_home_role1_index: NoParameters
    homeTabs2_index: NoParameters
    homeTabs2_mine_index: NoParameters
    homeTabs2_mine_wxMsgCode: NoParameters
    homeTabs2_order_index: NoParameters
    homeTabs2_toolBar_set_index: NoParameters
    homeTabs2_worker_index: NoParameters
    homeTabs2_worker_role1_index: NoParameters
    homeTabs_canyin_home_index: NoParameters
    homeTabs_canyin_order_index: NoParameters
    homeTabs_home_index: NoParameters
    homeTabs_index: NoParameters
    homeTabs_lingshou_home_index: NoParameters
    homeTabs_lingshou_order_index: NoParameters
    homeTabs_mine_index: NoParameters
    homeTabs_order_index: NoParameters
    homeTabs_worker_index: NoParameters
    homeTabs_worker_role1_index: NoParameters
  }
}
