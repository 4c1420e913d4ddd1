/*
 * Lists sample states of the schedule windows for the salon's owner. The windows for copying and
 * for cycles are opened with a whole month's data, which `bulk` reads from the backend and shapes
 * with the application's own schedule rules.
 */
import { accounts } from '@/demo-backend/accounts'
import { buildVisibleWeek, monthOf, normalizeMonthData } from '@/settings/schedule/employeeScheduleRules'
import { ask, askRecord, currentSession, today, type Examples, type Page } from '../support'

const account = accounts.salon.owner

/**
 * Month and visible week both derive from one `day`, so they match even around midnight.
 */
async function bulk(page: Page) {
  const { storeID: StoreID } = await currentSession(page)
  const day = await today(page)
  const Month = monthOf(day)
  const { $1: employees, $2: shifts, $3 } = await askRecord(page, 'APP_EmployeeSchedule', { StoreID, Month })
  return { StoreID, Month, employees, shifts, assignments: normalizeMonthData($3), visibleDays: buildVisibleWeek(day) }
}

/**
 * Takes the third stored shift by position, so the order in which the rules are returned matters.
 */
const splitShift = async (page: Page) => ({ ScheduleNO: (await ask(page, 'APP_EmpSchRuleStd'))[2].ScheduleNO })

export const scheduleExamples = {
  data_setting_store_employee_schedule_index: { account },
  data_setting_store_employee_schedule_shifts_index: { account },
  'data_setting_store_employee_schedule_shift-edit_index': [
    { name: 'new', account },
    { name: 'stored', account, params: splitShift },
  ],
  data_setting_store_employee_schedule_copy_index: { account, params: bulk },
  data_setting_store_employee_schedule_cycle_index: [
    { name: 'sequence', account, params: bulk },
    { name: 'weekday', account, params: bulk, act: (screen) => screen.getByRole('radio').last().click() },
  ],
} satisfies Examples
