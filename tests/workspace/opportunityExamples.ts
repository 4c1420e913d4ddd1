import { accounts } from '@/demo-backend/accounts'
import { ask, type Example, type Examples, type Page } from '../support'

const account = accounts.salon.owner
const employee = { account: accounts.salon.employee }

const atStage = (StatusType: number) => async (page: Page) => {
  const [first] = await ask(page, 'App_V2Role1AllOpp', { StatusType })
  return { PaperNO: first?.PaperNO }
}

const panel = (name: string, field: number): Example => ({
  account,
  name,
  act: (screen) => screen.getByRole('textbox').nth(field).click(),
})

/** Opportunities and work summaries. */
export const opportunityExamples = {
  worker_opportunity_index: employee,
  worker_opportunity_detail: [
    { account, params: atStage(1) },
    { account, name: 'lost', params: atStage(4) },
    { account, name: 'cancelled', params: atStage(10) },
  ],
  worker_opportunity_add: [{ account }, panel('member', 0), panel('types', 1), panel('amount', 3)],
  worker_opportunity_memo: { account, params: { type: 'Memo0', Content: 'Asked for more' } },
  worker_opportunity_filter: { account },
  worker_opportunity_opportunityTypeModify: { account },
  worker_opportunity_oppTypeReport: employee,
  worker_role1_opportunity_report_all_list: { account, params: { StatusType: 1 } },
  worker_role1_opportunity_report_oppTypeReport: { account },
  worker_role1_opportunity_report_index: { account },
  worker_role1_opportunity_report_detail: {
    account,
    params: async (page) => ({ EmployeeID: (await ask(page, 'App_V2OppLogReport'))[0]?.EmployeeID }),
  },
  worker_summary_log_index: employee,
  worker_summary_log_memo: employee,
  mine_summary_index: { account },
} satisfies Examples
