import type { NoParameters } from '@/core/shell/pages'
import type { Code } from '@/core/values/codes'

declare module '@/core/shell/pages' {
  interface Pages {
    data_setting_index: NoParameters
    data_setting_payType_index: NoParameters
    data_setting_store_brand_detail: NoParameters
    data_setting_store_douyin_meituan_verify_douyin: NoParameters
    data_setting_store_douyin_meituan_verify_meituan: NoParameters
    data_setting_store_store_detail: { StoreID: Code }
    data_setting_store_employee_list: NoParameters
    data_setting_store_employee_schedule_index: NoParameters
    data_setting_store_employee_workStation_setting: { WorkStationType: Code }
    data_setting_store_store_list: NoParameters
    overseas_marketing_index: NoParameters
    overseas_online_store_index: NoParameters
    sms_marketing_index: NoParameters
    sms_report_index: NoParameters
  }
}
