import type { NoParameters } from '@/core/shell/pages'

declare module '@/core/shell/pages' {
  interface Pages {
    member_reserve_list: { reserve_display_day?: number }
    worker_queue_employee_index: NoParameters
    worker_queue_store_index: NoParameters
    worker_role1_reserve_list: NoParameters
    worker_role1_reserve_member_reserve: NoParameters
    worker_role1_reserve_outsider_reserve: NoParameters
    worker_role1_reserve_v2_index: { reserve_display_day?: number }
  }
}
