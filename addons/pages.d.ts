import type { NoParameters } from '@/core/shell/pages'
import type { Code } from '@/core/values/codes'

declare module '@/core/shell/pages' {
  interface Pages {
    deposit_list_index: NoParameters
    deposit_report_index: NoParameters
    pet_info_list: { MemberID: Code; UserName?: string; Mobile?: string }
    pet_remind_expell: NoParameters
    pet_remind_rabies: NoParameters
    pet_remind_vaccine: NoParameters
    qmei_car_list: { MemberID?: Code; UserName?: string; Mobile?: string }
    qmei_construction_history: { action?: 'toolbar' }
    qmei_construction_list: NoParameters
    qmei_construction_modify: { UpdateFlag?: 'I' | 'U' }
  }
}
