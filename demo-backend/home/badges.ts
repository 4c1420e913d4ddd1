import { worksIn } from '../access'
import { sum } from '../amounts'
import { passes } from '../filters'
import {
  appointmentsFrom,
  awaitsAnswer,
  dueFollowUps,
  dueReminders,
  invitableWork,
  lapsedMembers,
  lowBalances,
  openOpportunities,
  overdueOpportunities,
  owedLinesFor,
  visitsWithoutLog,
  type Whose,
} from '../ledger/duties'
import { lastSeen, visitsByMember } from '../members/figures'
import { OPPORTUNITY, ORDER, type Member, type MerchantData, type Opportunity, type Store } from '../model'
import { answerObject } from '../server'
import { addMonths, storeTime, today } from '../storeTime'

/** Open opportunities by stage. */
function funnel(open: Opportunity[]) {
  return [OPPORTUNITY.discovery, OPPORTUNITY.paving, OPPORTUNITY.mature].map((StatusType) => {
    const stage = open.filter((item) => item.StatusType === StatusType)
    return { StatusType, Orders: stage.length, Amount: sum(...stage.map(({ EstimatedAmount }) => EstimatedAmount)) }
  })
}

/** The counts that the employee's and the manager's pages share; logs count from the first of the month. */
function duties(data: MerchantData, whose: Whose, store: Store) {
  const day = today(store)
  const calendarDay = storeTime(store).slice(0, 10) // the appointment book turns its page at midnight
  const monthBegins = `${day.slice(0, 7)}-01`
  return {
    ServiceLogCount: visitsWithoutLog(data, whose, monthBegins, day).length,
    TrackLogCount: dueFollowUps(data, whose, monthBegins, day).length,
    ReserveToDay: appointmentsFrom(data, whose, calendarDay, calendarDay).length,
    ReserveAllDay: appointmentsFrom(data, whose, calendarDay).length,
  }
}

/** Counts the members whom a list shows at first: it opens without those who have stayed away for over a year. */
function counterOf(data: MerchantData, day: string) {
  const visits = visitsByMember(data, day)
  return (members: Member[]) => members.filter((member) => lastSeen(visits, member) >= addMonths(day, -12)).length
}

answerObject('App_V2Bagde', 'staff', (_parameters, data, { employee, store }) => {
  const { EmployeeID } = employee
  const day = today(store)
  const own = { EmployeeID }
  const countOpened = counterOf(data, day)
  return {
    ...duties(data, own, store),
    ArrearCount: owedLinesFor(data, employee).length,
    CommissionModifyCount: data.commissionChecks.filter((check) => awaitsAnswer(data, check, EmployeeID)).length,
    OpportunityOrderCount: openOpportunities(data, own).length,
    ATVMultipleCount: countOpened(lowBalances(data, own, day)),
    RemindDayCount: countOpened(lapsedMembers(data, own, day)),
    Remind1: new Set(dueReminders(data, EmployeeID, day).map(({ MemberID }) => MemberID)).size,
    WorkCommission: invitableWork(data, own, day),
    $1: funnel(openOpportunities(data, own)),
  }
})

answerObject('App_V2WorkRole1', 'staff', ({ StoreID }, data, { employee, store }) => ({
  ...duties(data, { StoreID }, store),
  ArrearCount: owedLinesFor(data, employee).length,
  PayOrderCount: data.orders.filter((order) => order.Tag === ORDER.unpaid && passes(order.StoreID, StoreID)).length,
  OpportunityCount: overdueOpportunities(data, { StoreID }, today(store)).length,
  // The list that a stage opens names no store, so the funnel also counts all stores of the manager.
  $1: funnel(openOpportunities(data, {}).filter((item) => worksIn(employee, item.StoreID))),
}))
