import type { NoParameters } from '@/core/shell/pages'
import type { Code } from '@/core/values/codes'
import type { Depositor, ItemName } from './deposits/deposits'
import type { PetKey } from './pets/pets'

/** An opener may also put the parameters inside `pageParam`. */
type MaybeNested<Parameters> = Parameters & { pageParam?: Parameters }

declare module '@/core/shell/pages' {
  interface Pages {
    deposit_goods_index: NoParameters
    deposit_list_add_index: NoParameters
    deposit_list_detail_index: Depositor
    deposit_list_index: NoParameters
    deposit_list_log_index: MaybeNested<Depositor & ItemName & { PaperNO?: string }>
    deposit_report_detail_index: MaybeNested<ItemName & { GoodsID?: Code }>
    deposit_report_index: NoParameters
    pet_info_detail: Partial<PetKey> & { UpdateFlag: 'I' | 'U'; PetName?: string; UserName?: string; Mobile?: string }
    pet_info_list: { MemberID: Code; UserName?: string; Mobile?: string }
    pet_order_list: PetKey & { PetName?: string }
    pet_remind_expell: NoParameters
    pet_remind_rabies: NoParameters
    pet_remind_vaccine: NoParameters
    qmei_car_list: { MemberID?: Code; UserName?: string; Mobile?: string; Type?: 'select_car' }
    qmei_car_modify: { UpdateFlag: 'I' | 'U'; CarID?: Code; MemberID?: Code; UserName?: string; Mobile?: string }
    qmei_construction_history: { action?: 'toolbar'; CarID?: Code }
    qmei_construction_list: NoParameters
    qmei_construction_modify: { UpdateFlag?: 'I' | 'U' | 'V'; PaperNO?: string }
  }
}
