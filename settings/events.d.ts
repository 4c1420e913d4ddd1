/*
 * Merges event names into the shell's `Events` interface, tying each to its payload type: the
 * reload events use `NoPayload`, the two apply events carry `BulkChanges`.
 */
import type { NoPayload } from '@/core/shell/events'
import type { BulkChanges } from './schedule/schedule'

declare module '@/core/shell/events' {
  interface Events {
    reload_miniapp_home_list: NoPayload
    reload_sms_marketing: NoPayload
    reload_sms_report: NoPayload
    reload_m_employeelist: NoPayload
    reload_employee_schedule_shifts: NoPayload
    employee_schedule_apply_copy: BulkChanges
    employee_schedule_apply_cycle: BulkChanges
    reload_data_setting_print_cloudPrint: NoPayload
  }
}
