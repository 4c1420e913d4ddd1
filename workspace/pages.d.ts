import type { OpportunityFilter } from '@/controls/opportunities/opportunityFilter'
import type { NoParameters } from '@/core/shell/pages'
import type { Code } from '@/core/values/codes'

declare module '@/core/shell/pages' {
  interface Pages {
    mine_arrear_order_index: NoParameters
    mine_commission_check_list: NoParameters
    mine_order_verification_index: NoParameters
    mine_summary_index: NoParameters
    mine_top_index: NoParameters
    worker_opportunity_add: NoParameters
    worker_opportunity_detail: { MemberID?: Code; PaperNO: string }
    worker_opportunity_filter: OpportunityFilter
    worker_opportunity_index: NoParameters
    worker_opportunity_oppTypeReport: NoParameters
    worker_role1_nurse_log_index: NoParameters
    worker_role1_opportunity_report_all_list: { StatusType?: Code }
    worker_role1_opportunity_report_index: NoParameters
    worker_role1_order_pay_index: NoParameters
    worker_role1_service_log_report_index: NoParameters
    worker_role1_track_log_list_index: NoParameters
    worker_role1_track_log_report_index: NoParameters
    worker_service_log_index: { MemberID?: Code; ChargeDay?: string; UserName?: string }
    worker_summary_log_index: NoParameters
    worker_track_log_index: NoParameters
  }
}
