import type { NoParameters } from '@/core/shell/pages'
import type { DayRange } from '@/core/values/dateRanges'

declare module '@/core/shell/pages' {
  interface Pages {
    report_employee_index: NoParameters
    report_employee_performance_index: Partial<DayRange>
    report_gross_profit_index: NoParameters
    report_member_cash_supp_index: Partial<DayRange>
    report_member_debitcard_buy_index: Partial<DayRange>
    report_member_debitcard_consume_index: Partial<DayRange>
    report_member_gift_consume_index: Partial<DayRange>
    report_member_index: NoParameters
    report_member_new_index: Partial<DayRange>
    report_member_outsider_visit_index: Partial<DayRange>
    report_member_single_consume_index: Partial<DayRange>
    report_member_times_buy_index: Partial<DayRange>
    report_member_times_consume_index: Partial<DayRange>
    report_member_visit_index: Partial<DayRange>
    report_sales_rank_index: NoParameters
    report_store_index: NoParameters
    report_store_receive_index: Partial<DayRange>
  }
}
