/*
 * Adds the member pages to the app's `Pages` interface, tying each page name to the type of its
 * parameters. The imports make this a module, so the block below extends the existing declarations
 * instead of replacing them.
 */
import type { NoParameters } from '@/core/shell/pages'
import type { Code } from '@/core/values/codes'
import type { TrackLogKey } from './logs/logs'

declare module '@/core/shell/pages' {
  interface Pages {
    /**
     * Every parameter is optional, so an empty object is enough to open the page.
     */
    member_add_index: { MemberAddPageAddDebitCard?: Code; MemberConsume?: number; addAfterCallback?: number }
    member_detail_index: { MemberID: Code; UserName?: string; Mobile?: string; showTools?: boolean }
    member_detail_grade_index: { MemberID: Code }
    member_detail_modify: { MemberID: Code }
    member_detail_modify_tags: { MemberID?: Code; CateNO: Code; UserName?: string }
    member_detail_platenum_platenum: { MemberID: Code }
    member_detail_tags: { MemberID: Code; UserName?: string }
    member_service_log_index: { MemberID: Code }
    member_service_log_modify: {
      MemberID: Code
      ChargeDay: string
      Memo?: string | null
      BeforePics?: string[]
      AfterPics?: string[]
    }
    /**
     * The whole key of the follow-up is required, while its memo and pictures may be missing.
     */
    member_track_log_modify: TrackLogKey & { TrackMemo?: string | null; Pics?: string[] }
    member_order_list_index: { MemberID: Code }
    /**
     * A prepaid card takes both `CardID` and `CardIdx` to identify, the pair that
     * `LastDebitCardID` joins with "_".
     */
    member_debitcard_give_log_index: { CardID: Code; CardIdx: Code; MemberID: Code }
    member_debitcard_log_index: { CardID: Code; CardIdx: Code; MemberID: Code }
    member_times_log_index: { CardPaperNO: string; MemberID: Code }
    member_detail_bodyDesc_index: { MemberID: Code; UserName?: string; ChargeDay?: string }
    member_detail_bodyDesc_modify: { MemberID: Code; UserName?: string; ChargeDay?: string }
    member_detail_bodyDesc_report: { MemberID: Code }
    member_detail_opportunity: { MemberID: Code; UserName?: string }
    member_mine_index: NoParameters
    member_remind1_index: NoParameters
    member_remind_work_index: NoParameters
    member_remindday_index: NoParameters
    member_seas_index: NoParameters
    member_target_index: NoParameters
  }
}
