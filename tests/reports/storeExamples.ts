import { accounts } from '@/demo-backend/accounts'
import type { Example, Examples } from '../support'

const account = accounts.salon.owner

/** The one period that has sales on whatever day the tests run. */
export const lastMonth: Example = {
  account,
  act: (screen) => screen.getByRole('button', { name: 'Last month' }).click(),
}

/** The menus, and the reports on the store, its employees, its profit and its members' balances. */
export const storeExamples = {
  report_store_index: { account },
  report_sales_rank_index: { account },
  report_gross_profit_index: { account },
  report_member_index: { account },
  report_employee_index: { account },
  report_employee_performance_index: lastMonth,
  report_employee_summary_index: lastMonth,
  report_employee_tip_index: lastMonth,
  report_employee_bonus_index: { account },
  report_employee_top_index: { account },
  report_gross_profit_summary_index: lastMonth,
  report_gross_profit_store_index: lastMonth,
  report_gross_profit_goods_index: lastMonth,
  report_gross_profit_detail_index: lastMonth,
  report_store_receive_index: lastMonth,
  report_store_goods_index: lastMonth,
  report_store_service_index: lastMonth,
  report_store_tip_index: lastMonth,
  report_member_debitcard_balance_index: { account },
  report_member_times_balance_index: { account },
} satisfies Examples
