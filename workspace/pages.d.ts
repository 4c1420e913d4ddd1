/*
 * Types the parameters that go with page names, by adding entries to the `Pages` interface of
 * `@/core/shell/pages`. It holds types only, so it adds no code at run time. Pages that take
 * nothing use `NoParameters`, while others state their fields here or borrow the types of the
 * features they belong to.
 */
import type { OpportunityFilter } from '@/controls/opportunities/opportunityFilter'
import type { NoParameters } from '@/core/shell/pages'
import type { Code } from '@/core/values/codes'
import type { DayRange } from '@/core/values/dateRanges'
import type { FollowUpKey, HistoryCustomer } from './followUps/followUps'
import type { MemoField } from './opportunities/stages'

/**
 * The imports above make this file a module, so the block extends the existing module. Without a
 * top-level import or export it would declare a new one instead.
 */
declare module '@/core/shell/pages' {
  interface Pages {
    mine_arrear_order_index: NoParameters
    mine_commission_check_check: { PaperNO: string }
    mine_commission_check_list: NoParameters
    mine_order_verification_index: NoParameters
    mine_summary_index: NoParameters
    mine_top_index: NoParameters
    worker_opportunity_add: NoParameters
    worker_opportunity_detail: { MemberID?: Code; PaperNO: string }
    worker_opportunity_filter: OpportunityFilter
    worker_opportunity_index: NoParameters
    worker_opportunity_keep: NoParameters
    worker_opportunity_memo: { type: MemoField; PaperNO: string; Content?: string }
    worker_opportunity_opportunityTypeModify: NoParameters
    worker_opportunity_oppTypeReport: NoParameters
    worker_opportunity_remind: NoParameters
    worker_role1_nurse_log_index: NoParameters
    /**
     * Both `{}` and `{ StatusType: 1 }` fit, so the page must cope without a status.
     */
    worker_role1_opportunity_report_all_list: { StatusType?: Code }
    worker_role1_opportunity_report_detail: { EmployeeID: Code }
    worker_role1_opportunity_report_index: NoParameters
    worker_role1_opportunity_report_oppTypeReport: NoParameters
    worker_role1_order_pay_index: NoParameters
    /**
     * The intersection requires the employee and whatever `DayRange` requires, in one flat object.
     */
    worker_role1_service_log_report_detail: { EmployeeID: Code } & DayRange
    worker_role1_service_log_report_index: NoParameters
    worker_role1_track_log_list_index: NoParameters
    worker_role1_track_log_report_detail: { EmployeeID: Code; TrackEmployeeID?: Code } & DayRange
    worker_role1_track_log_report_index: NoParameters
    /**
     * `editorParametersOf` returns this shape and sets `NonMember` to 0 when the visit has none.
     */
    worker_service_log_detail: { MemberID: Code; ChargeDay: string; NonMember?: Code }
    /** The order detail passes its visit, but the page always lists the whole month. */
    worker_service_log_index: { MemberID?: Code; ChargeDay?: string; UserName?: string }
    worker_summary_log_index: NoParameters
    worker_summary_log_memo: { Content?: string }
    worker_track_log_detail: FollowUpKey
    worker_track_log_history: HistoryCustomer & { UserName?: string; NonMemberUserName?: string }
    worker_track_log_index: NoParameters
    worker_track_log_uploadImg: FollowUpKey & { MemberID?: Code }
  }
}
