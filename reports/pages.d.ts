/*
 * Merges the report pages into the shell's `Pages` interface, with each page name mapped to the
 * type of the parameters it is opened with. It holds types alone and adds nothing at run time. The
 * imports at the top also make it a module, which is what turns the `declare module` block into an
 * addition to the real module instead of a declaration of its own. The scopes come from the code
 * that queries the data, so a changed scope is checked wherever a page is opened with it.
 */
import type { NoParameters } from '@/core/shell/pages'
import type { DayRange } from '@/core/values/dateRanges'
import type { CardScope } from './cards/cardReports'
import type { StoreParameters } from './frame/reportRange'
import type { CategoryScope } from './rankings/rankings'
import type { DayScope, ServedBy } from './visits/visits'

declare module '@/core/shell/pages' {
  // Interfaces of the same name merge, so these keys join those the shell declares. The menu's
  // `entry` accepts only keys that start with `report_`, so a page under another prefix could not
  // be put into a menu through it.
  interface Pages {
    report_employee_bonus_index: NoParameters
    report_employee_index: NoParameters
    /**
     * `Partial` makes each field of the range optional, so such a page can be opened with a range
     * or with none.
     */
    report_employee_performance_index: Partial<DayRange>
    report_employee_summary_index: NoParameters
    report_employee_tip_index: NoParameters
    report_employee_top_index: NoParameters
    report_gross_profit_detail_index: NoParameters
    report_gross_profit_goods_index: NoParameters
    report_gross_profit_index: NoParameters
    report_gross_profit_store_index: NoParameters
    report_gross_profit_summary_index: NoParameters
    report_member_cash_supp_index: Partial<DayRange> & StoreParameters
    report_member_debitcard_balance_index: NoParameters
    report_member_debitcard_buy_index: Partial<DayRange>
    report_member_debitcard_buy_list_index: CardScope
    report_member_debitcard_consume_index: Partial<DayRange>
    report_member_debitcard_consume_list_index: CardScope
    report_member_gift_consume_index: Partial<DayRange>
    report_member_gift_consume_list_index: CardScope
    report_member_index: NoParameters
    report_member_new_index: Partial<DayRange>
    report_member_new_list_index: DayScope
    report_member_outsider_visit_index: Partial<DayRange> & StoreParameters & ServedBy
    /**
     * The scope may stand at the top level or, as a whole, under `pageParam`; code that reads it
     * has to allow for both. This is also the one key here without the `_index` ending, and
     * `listPage` of the walk-ins spells it the same way.
     */
    report_member_outsider_visit_list: DayScope & StoreParameters & { pageParam?: DayScope & StoreParameters }
    report_member_single_consume_index: Partial<DayRange> & StoreParameters
    report_member_times_balance_index: NoParameters
    report_member_times_buy_index: Partial<DayRange>
    report_member_times_buy_list_index: CardScope
    report_member_times_consume_index: Partial<DayRange>
    report_member_times_consume_list_index: CardScope
    report_member_visit_index: Partial<DayRange>
    report_member_visit_list_index: DayScope
    report_sales_rank_goods_cate_index: Partial<DayRange>
    report_sales_rank_goods_cate_list_index: CategoryScope
    report_sales_rank_goods_index: Partial<DayRange>
    report_sales_rank_index: NoParameters
    report_sales_rank_service_cate_index: Partial<DayRange>
    report_sales_rank_service_cate_list_index: CategoryScope
    report_sales_rank_service_index: Partial<DayRange>
    report_store_goods_index: NoParameters
    report_store_index: NoParameters
    report_store_receive_index: Partial<DayRange>
    report_store_service_index: NoParameters
    report_store_tip_index: NoParameters
  }
}
