/*
 * Registers the settings, overseas and SMS pages with the shell by merging them into its `Pages`
 * interface, where each page name maps to the type of its parameters. The file holds types only
 * and adds nothing at run time. Parameters shared by several pages, such as `BulkParameters`, come
 * from the module that defines them.
 */
import type { NoParameters } from '@/core/shell/pages'
import type { Code } from '@/core/values/codes'
import type { BulkParameters } from './schedule/schedule'

/**
 * This extends the existing module only because the imports above make the file a module itself.
 * Without any import or export, it would declare the module afresh instead.
 */
declare module '@/core/shell/pages' {
  interface Pages {
    data_setting_index: NoParameters
    data_setting_payType_index: NoParameters
    data_setting_systemConfig_index: NoParameters
    data_setting_backup_index: NoParameters
    data_setting_catering_fee_storelist: NoParameters
    /**
     * The store number is required, while the description may be left out, so a page with these
     * parameters cannot count on having a name to show.
     */
    data_setting_catering_fee_detail: { StoreID: Code; StoreDesc?: string }
    data_setting_distribution_maiyatian_storelist: NoParameters
    data_setting_distribution_maiyatian_detail: { StoreID: Code; StoreDesc?: string }
    data_setting_print_canyin_goods: { StoreID: Code; StoreDesc?: string }
    data_setting_print_canyin_goods_label: { StoreID: Code; StoreDesc?: string }
    data_setting_print_canyin_goods_label_storelist: NoParameters
    data_setting_print_canyin_goods_storelist: NoParameters
    data_setting_print_cloudPrint_index: { StoreID: Code; StoreDesc?: string }
    /**
     * Everything is optional here, so an empty object is accepted too.
     */
    data_setting_print_cloudPrint_modify: { UpdateFlag?: 'I' | 'U'; PrintDeviceNO?: Code; StoreID?: Code }
    data_setting_print_cloudPrint_printLog: NoParameters
    data_setting_print_cloudPrint_storelist: NoParameters
    data_setting_print_index: NoParameters
    data_setting_print_print_help: NoParameters
    data_setting_print_template_index: NoParameters
    /**
     * Unlike the store pages above, this one can be opened without a store.
     */
    data_setting_print_template_kitchen: { StoreID?: Code }
    data_setting_print_template_receipt: NoParameters
    data_setting_store_brand_detail: NoParameters
    data_setting_store_douyin_meituan_verify_douyin: NoParameters
    data_setting_store_douyin_meituan_verify_meituan: NoParameters
    data_setting_store_store_detail: { StoreID: Code }
    /**
     * The flag is required, but the type does not link it to `EmployeeID`, which may be absent
     * with either value.
     */
    data_setting_store_employee_detail: { UpdateFlag: 'I' | 'U'; EmployeeID?: Code }
    data_setting_store_employee_list: NoParameters
    /**
     * Copy and cycle share one parameter type, so a change to it affects both pages.
     */
    data_setting_store_employee_schedule_copy_index: BulkParameters
    data_setting_store_employee_schedule_cycle_index: BulkParameters
    data_setting_store_employee_schedule_index: NoParameters
    'data_setting_store_employee_schedule_shift-edit_index': { ScheduleNO?: Code; UpdateFlag?: 'I' | 'U' }
    data_setting_store_employee_schedule_shifts_index: NoParameters
    data_setting_store_employee_workStation_setting: { WorkStationType: Code }
    data_setting_store_store_list: NoParameters
    data_setting_miniapp_home_catering_ai: NoParameters
    data_setting_miniapp_home_index: NoParameters
    data_setting_miniapp_home_template_select_index: NoParameters
    overseas_marketing_detail: { moduleID: string }
    overseas_marketing_index: NoParameters
    overseas_online_store_index: NoParameters
    /**
     * `PaperNO` is plain text here, not a `Code` like the other numbers.
     */
    sms_marketing_detail_index: { UpdateFlag?: 'I' | 'U'; PaperNO?: string }
    sms_marketing_index: NoParameters
    sms_pay_index: NoParameters
    sms_report_index: NoParameters
  }
}
