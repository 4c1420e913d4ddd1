/*
 * Lists the log and follow-up pages with the account that opens each and, where a page needs them,
 * its parameters. Parameters that depend on demo data are functions, which query the backend
 * through the page they are given. A page with several examples has a list, in which the further
 * ones carry a name.
 */
import { accounts } from '@/demo-backend/accounts'
import { ask, currentSession, type Examples, type Page } from '../support'

const { employee, manager } = accounts.beauty
/**
 * Wide enough that the period leaves out no row of the demo data.
 */
const always = { BegDate: '2000-01-01', EndDate: '2999-12-31' }

/** The employee with the most missing logs of a report. */
const mostMissing = (report: string) => async (page: Page) => {
  // Relies on the report's order, since it takes the first row. An empty report makes the
  // destructuring throw.
  const [{ EmployeeID }] = await ask(page, report, { StoreID: (await currentSession(page)).storeID, ...always })
  return { EmployeeID, ...always }
}

/** A member's follow-up from the past, so that there is a history too. */
async function oldFollowUp(page: Page) {
  const rows = await ask(page, 'App_V2TrackLogOrder', always)
  // Searches from the end for a row about a member, and throws if there is none.
  const { PaperNO, TrackDate, MemberID, IsMember } = rows.findLast((row) => row.IsMember)
  return { PaperNO, TrackDate, MemberID, IsMember }
}

export const logExamples = {
  worker_service_log_index: { account: employee },
  worker_opportunity_keep: { account: employee },
  worker_opportunity_remind: { account: accounts.salon.employee },
  worker_service_log_detail: { account: employee },
  worker_role1_service_log_report_index: { account: manager },
  worker_role1_service_log_report_detail: [
    { account: manager, params: mostMissing('App_V2ServiceLogReport') },
    { name: 'without an employee', account: manager },
  ],
  worker_track_log_index: { account: employee },
  worker_track_log_detail: { account: employee, params: oldFollowUp },
  worker_track_log_history: { account: employee, params: oldFollowUp },
  worker_track_log_uploadImg: { account: employee, params: oldFollowUp },
  worker_role1_track_log_report_index: { account: manager },
  worker_role1_track_log_report_detail: { account: manager, params: mostMissing('App_V2TrackLogReport') },
  worker_role1_track_log_list_index: [
    { account: manager },
    { name: 'choosing an employee', account: manager, act: (screen) => screen.locator('[readonly]').click() },
  ],
  worker_role1_nurse_log_index: { account: manager },
} satisfies Examples
