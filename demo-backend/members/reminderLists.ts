// The members whom an employee should contact. The badges on the home count the same ones.

import type { ListedMember, Targets } from '@/members/lists/listedMembers'
import type { Access } from '../access'
import { cents } from '../amounts'
import { dueCategories, dueReminders, lapsedMembers, lowBalances, usualSpending } from '../ledger/duties'
import { countedLines } from '../ledger/figures'
import type { Member, MerchantData } from '../model'
import { takePage } from '../orders/paging'
import { answerObject, answerQuery, type Caller, type Parameters } from '../server'
import { settingOf } from '../settings/settings'
import { today } from '../storeTime'
import { listMembers } from './members'
import { lastVisitOf, spendingOf } from './spending'

/**
 * One access shared by the four lists below, so a change here changes who may read each of them.
 */
const STAFF: Access = { needs: 'staff', anyStore: true }

/** The page of the due members that pass the search bar, with their last visit and their habits. */
function listDue(parameters: Parameters, data: MerchantData, caller: Caller, due: Pick<Member, 'MemberID'>[]) {
  const day = today(caller.store)
  // A member with several due entries collapses to one number here and so gets a single row.
  const ids = new Set(due.map(({ MemberID }) => MemberID))
  const found = listMembers(data, caller, parameters, ({ MemberID }) => ids.has(MemberID))
  const usual = usualSpending(data, day)
  // As text, an empty string sorts before any date and '9999' after any date of an earlier year,
  // so the bounds leave the whole history open. Read once here instead of for each row.
  const lines = countedLines(data, { BegDate: '', EndDate: '9999' })
  // Paging comes first because spendingOf reads the ledger again for each member it is given.
  const rows = takePage(parameters, found).map((member): ListedMember => {
    const { Day_Number_Avg } = spendingOf(data, member.MemberID, caller.employee.EmployeeID, day)
    const lastVisit = lastVisitOf(lines.filter(({ order }) => order.MemberID === member.MemberID))
    return { ...member, Day_Number_Avg, ...lastVisit, ATV: cents(usual.get(member.MemberID)) }
  })
  // Counts the matches before paging: with 45 matches and a page of 20, the total stays 45.
  return { rows, totals: { RowsCount: found.length } }
}

const ownOf = ({ employee: { EmployeeID } }: Caller) => ({ EmployeeID })

answerQuery<ListedMember>('App_V2RemindMember', STAFF, (parameters, data, caller) => {
  const due = dueReminders(data, caller.employee.EmployeeID, today(caller.store))
  const { rows, totals } = listDue(parameters, data, caller, due)
  const withReminder = (member: ListedMember) => {
    // The last entry wins if a member has several reminders due. The `!` holds because listDue
    // returns only members whose numbers are in `due`.
    const { RemindDate, RemindMemo } = due.findLast(({ MemberID }) => MemberID === member.MemberID)!
    return { ...member, RemindDate, RemindMemo }
  }
  return { rows: rows.map(withReminder), totals }
})

answerQuery<ListedMember>('App_V2RemindWorkMember', STAFF, (parameters, data, caller) => {
  const categories = dueCategories(data, today(caller.store))
  const due = data.members.filter(
    ({ MemberID, EmployeeID }) => EmployeeID === caller.employee.EmployeeID && categories.has(MemberID),
  )
  const { rows, totals } = listDue(parameters, data, caller, due)
  // The filter above kept only members that `categories` has, so the lookup finds a set for each
  // row.
  return { rows: rows.map((row) => ({ ...row, CateToDay: [...categories.get(row.MemberID)!].join(', ') })), totals }
})

answerQuery<ListedMember>('App_V2RemindDayMember', STAFF, (parameters, data, caller) =>
  listDue(parameters, data, caller, lapsedMembers(data, ownOf(caller), today(caller.store))),
)

// Sends the rows without a total, though listDue still cuts them to the requested page.
answerObject<Targets>('App_V2TargetMember', STAFF, (parameters, data, caller) => ({
  ATVMultiple: Number(settingOf(data, 'ATVMultiple')),
  $1: listDue(parameters, data, caller, lowBalances(data, ownOf(caller), today(caller.store))).rows,
}))
