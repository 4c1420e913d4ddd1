/*
 * Answers the list and report requests on opportunities, without changing any. The lists and the
 * counts by type start from own or managed, which choose between the caller's opportunities and
 * those of the stores they work in. onTab then narrows the lists by stage and type. The overdue
 * reports both go through overdueFor, so a count and the rows behind it follow the same rule on
 * who sees what.
 */
import type { OpportunityEntry } from '@/controls/opportunities/opportunities'
import type { OverdueCount, StaffOpportunity, TypeCount } from '@/workspace/opportunities/opportunities'
import { isManager, worksIn } from '../access'
import { passes } from '../filters'
import { overdueOpportunities, type Whose } from '../ledger/duties'
import { ofTypes, opportunityRow, stageName } from '../members/opportunities'
import { OPPORTUNITY, type MerchantData, type Opportunity } from '../model'
import { answerQuery, type Caller, type Parameters } from '../server'
import { employeeName } from '../staff/names'
import { daysBetween, today } from '../storeTime'

/**
 * Goes by employee and not by store, so an opportunity made in another store still belongs here.
 */
const own = ({ opportunities }: MerchantData, { employee }: Caller) =>
  opportunities.filter(({ EmployeeID }) => EmployeeID === employee.EmployeeID)

const managed = ({ opportunities }: MerchantData, { employee }: Caller) =>
  opportunities.filter(({ StoreID }) => worksIn(employee, StoreID))

/**
 * Tab x holds the open stages up to mature and a holds each stage. Other values are left to
 * passes, which compares them with the stage itself.
 */
const onTab = (opportunities: Opportunity[], { StatusType: tab, OPPType }: Parameters) =>
  ofTypes(opportunities, OPPType).filter(({ StatusType }) =>
    tab === 'x' ? StatusType <= OPPORTUNITY.mature : tab === 'a' || passes(StatusType, tab),
  )

/** An opportunity with several types counts for each of them. */
const countByType = (data: MerchantData, opportunities: Opportunity[]) =>
  data.opportunityTypes
    .flatMap(({ RowID, TypeDesc }) =>
      Object.values(OPPORTUNITY).map((stage) => ({
        OPPTypeDesc: TypeDesc,
        StatusTypeDesc: stageName(data, stage),
        RowsCount: opportunities.filter(({ types, StatusType }) => StatusType === stage && types.includes(RowID))
          .length,
      })),
    )
    .filter(({ RowsCount }) => RowsCount)

answerQuery<OpportunityEntry>('App_V2EmpOpp', 'staff', (parameters, data, caller) =>
  onTab(own(data, caller), parameters).map((item) => opportunityRow(data, caller, item)),
)

// DayToNow counts from the day of creation. The lower limit of 0 covers a creation day that is
// later than today in the caller's store.
answerQuery<StaffOpportunity>('App_V2Role1AllOpp', 'manager', (parameters, data, caller) =>
  onTab(managed(data, caller), parameters).map((item) => ({
    ...opportunityRow(data, caller, item),
    EmpUserName: employeeName(data, item.EmployeeID),
    DayToNow: Math.max(0, daysBetween(item.CreateDate.slice(0, 10), today(caller.store))),
  })),
)

answerQuery<TypeCount>('App_V2EmpOppReport', 'staff', (_parameters, data, caller) =>
  countByType(data, own(data, caller)),
)

answerQuery<TypeCount>('App_V2Role1OppReport', 'manager', (_parameters, data, caller) =>
  countByType(data, managed(data, caller)),
)

/** Every workbench offers this report, so an employee who is no manager gets their own part of it. */
const overdueFor = (data: MerchantData, { employee, store }: Caller, { StoreID, EmployeeID }: Whose) =>
  overdueOpportunities(data, { StoreID: StoreID || store.StoreID, EmployeeID }, today(store)).filter(
    (item) => isManager(employee) || item.EmployeeID === employee.EmployeeID,
  )

// Starts from the employees, so a name is at hand for each row. Those with nothing overdue drop
// out, and equal counts keep the order of the employees. An employee who is no manager gets at
// most their own row.
answerQuery<OverdueCount>('App_V2OppLogReport', 'staff', ({ StoreID }, data, caller) => {
  const overdue = overdueFor(data, caller, { StoreID })
  return data.employees
    .map(({ EmployeeID, UserName }) => ({
      EmployeeID,
      EmpUserName: UserName,
      Qtys: overdue.filter((item) => item.EmployeeID === EmployeeID).length,
    }))
    .filter(({ Qtys }) => Qtys)
    .sort((a, b) => b.Qtys - a.Qtys)
})

// What has been left alone for longest comes first.
answerQuery<OpportunityEntry>('App_V2OppLogReportDtl', 'staff', ({ StoreID, EmployeeID }, data, caller) =>
  overdueFor(data, caller, { StoreID, EmployeeID })
    .sort((a, b) => a.LastUpdateDate.localeCompare(b.LastUpdateDate))
    .map((item) => opportunityRow(data, caller, item)),
)
