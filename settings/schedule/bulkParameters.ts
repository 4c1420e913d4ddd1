import { storeNow } from '@/core/backend/storeClock'
import { pageParameters } from '@/core/shell/shell'
import type { BulkParameters } from './schedule'

/** Opened without parameters, the copy or cycle page has no employees and so nothing to apply. */
export const bulkParameters = (kind: 'copy' | 'cycle'): BulkParameters => ({
  StoreID: '',
  Month: storeNow().format('YYYY-MM'),
  employees: [],
  shifts: [],
  assignments: {},
  visibleDays: [],
  ...pageParameters(`data_setting_store_employee_schedule_${kind}_index`),
})
