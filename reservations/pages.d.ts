import type { NoParameters } from '@/core/shell/pages'
import type { Code } from '@/core/values/codes'
import type { BoardReserve } from './board/reserveBoard'
import type { ServiceChoice } from './booking/services'

declare module '@/core/shell/pages' {
  interface Pages {
    member_reserve_list: { reserve_display_day?: number }
    member_reserve_member_reserve: NoParameters
    member_reserve_outsider_reserve: NoParameters
    member_reserve_today: NoParameters
    member_reserve_service: { Service?: ServiceChoice }
    worker_role1_reserve_v2_detail: { reserve?: BoardReserve }
    member_reserve_next_time: { MemberID: Code; UserName?: string }
    member_reserve_no_reserve: { MemberID: Code; UserName?: string }
    member_reserve_reserve: { MemberID: Code; UserName?: string }
    worker_queue_employee_index: NoParameters
    worker_queue_store_index: NoParameters
    worker_role1_reserve_list: NoParameters
    worker_role1_reserve_member_reserve: { EmployeeID?: Code; EmployeeName?: string; ReserveDate?: string }
    worker_role1_reserve_outsider_reserve: { EmployeeID?: Code; EmployeeName?: string; ReserveDate?: string }
    worker_role1_reserve_v2_index: { reserve_display_day?: number }
    worker_role1_reserve_v2_employee: NoParameters
    worker_role1_reserve_v2_global: NoParameters
    worker_role1_reserve_v2_parallel: NoParameters
    worker_role1_reserve_v2_schedule: NoParameters
    worker_role1_reserve_v2_timeline: NoParameters
  }
}
