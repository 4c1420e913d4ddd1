/*
 * Handles the logs that staff write about service visits: it lists visits that still lack one,
 * takes new or improved logs, counts and details the missing ones, and lists those written. A
 * visit is one customer on one day and may span several orders. Lists of missing logs start from
 * `visitsWithoutLog`; a posted log goes into `data.serviceLogs`, from which the list of written
 * logs is read. Each handler is registered under its name when the module loads.
 */
import { findLogFault } from '@/controls/logs/logRules'
import { readPictures } from '@/core/values/percentEscape'
import type { CareLog, MissingCount } from '@/workspace/logs/logs'
import type { MissingLine, NewServiceLog, VisitKey, VisitsToLog } from '@/workspace/serviceLogs/serviceLogs'
import { sum } from '../amounts'
import { isSame } from '../filters'
import { servedBy, visitsWithoutLog } from '../ledger/duties'
import { mayModifyLog } from '../members/logEdits'
import { ORDER, type MerchantData } from '../model'
import { takePage } from '../orders/paging'
import { amountsOf, customerOf } from '../orders/rows'
import { answerObject, answerPost, answerQuery, Refusal, type Caller, type Parameters } from '../server'
import { settingOf } from '../settings/settings'
import { findStore } from '../settings/stores'
import { storeTime } from '../storeTime'
import {
  countByEmployee,
  creditedNames,
  isCustomerFound,
  mayWrite,
  nameOfEmployee,
  periodOf,
  scopeOf,
  serviceNames,
  servicesOf,
} from './logRows'

type OwedVisit = ReturnType<typeof visitsWithoutLog>[number]

/**
 * Orders and logs with the same customer and day get the same key, which is how a log finds its
 * visit. Both fields must be present: a missing one would go into the key as the word "undefined".
 */
const visitID = ({ MemberID, ChargeDay }: Partial<VisitKey>) => `${MemberID}_${ChargeDay}`

/**
 * Gives all paid orders of a visit, which may be several or none. The day must match exactly,
 * while member IDs are compared by `isSame`.
 */
const paidOrders = ({ orders }: MerchantData, { MemberID, ChargeDay }: Partial<VisitKey>) =>
  orders.filter(
    (order) => order.ChargeDay === ChargeDay && isSame(order.MemberID, MemberID) && order.Tag === ORDER.paid,
  )

/**
 * Makes one row for each line of a visit. `Idx` is joined to the order's number because lines of
 * two orders may share an index, and the customer and day are repeated to tie each row to its
 * visit.
 */
const lineRows = (data: MerchantData, { order: { MemberID, ChargeDay }, lines }: OwedVisit) =>
  lines.map(({ PaperNO, line }) => ({
    RowID: `${PaperNO}-${line.Idx}`,
    PaperNO,
    MemberID,
    ChargeDay,
    RelContentName: line.RelContentName,
    SalePrice: line.SalePrice,
    Employees: creditedNames(data, line),
  }))

// The page is cut from the visits before their lines are unfolded. So the page length counts
// visits, and `$2` holds the lines of just those visits that `$1` shows.
answerObject<VisitsToLog>('App_V2ServiceLogOrder', 'staff', (parameters, data, caller) => {
  const { EmployeeID } = caller.employee
  const visits = takePage(parameters, visitsWithoutLog(data, { EmployeeID }, ...periodOf(parameters, caller)))
  return {
    $1: visits.map(({ order }) => ({
      ...customerOf(data, order, caller.employee),
      RowID: visitID(order),
      ChargeDay: order.ChargeDay,
      CreateDate: order.CreateDate,
    })),
    $2: visits.flatMap((visit) => lineRows(data, visit)),
  }
})

const FAULTS = {
  minLength: 'The note is too short.',
  beforeRequired: 'A picture from before the service is required.',
  afterRequired: 'A picture from after the service is required.',
} as const

/**
 * A minimum length that is no number gives NaN and so becomes 0, which demands nothing; "12"
 * becomes 12. A picture is demanded only if its setting is exactly "1".
 */
const demandsOf = (data: MerchantData) => ({
  serviceLogMinLen: Number.parseInt(settingOf(data, 'ServiceLogMinLen')) || 0,
  serviceLogImgBefore: settingOf(data, 'ServiceLogImgBefore') === '1',
  serviceLogImgAfter: settingOf(data, 'ServiceLogImgAfter') === '1',
})

// The checks run in order: a paid service, the right to write, a repeated post, another writer,
// and the content last. Nothing is stored until all have passed, and fields left out count as
// empty text.
answerPost<NewServiceLog>('App_V2ServiceLogOrderModify', 'staff', (form, data, caller) => {
  const { Memo = '', BeforePic = '', AfterPic = '' } = form
  const { EmployeeID } = caller.employee
  const orders = paidOrders(data, form).filter((order) => servicesOf(order).length)
  if (!orders.length) throw new Refusal('This visit has no paid service.')
  // Takes the first order of the visit that the caller may write for. Its store is the one that a
  // new log is filed under.
  const order = orders.find((order) =>
    mayWrite(
      caller,
      order.StoreID,
      servicesOf(order).flatMap((line) => servedBy(order, line)),
    ),
  )
  if (!order) throw new Refusal('Only those who served this customer and their managers may write the log.')

  // Logs are matched by visit, not by order, so a customer with two orders on a day has one log.
  const written = data.serviceLogs.find((log) => visitID(log) === visitID(order))
  // The same log comes again when the first answer was lost, or its writer has improved it since.
  if (written?.Memo === Memo && written.BeforePic === BeforePic && written.AfterPic === AfterPic) return
  // Without a log this is false, and the refusal below is skipped because `written` is missing
  // too. A log by somebody else, or one that `mayModifyLog` no longer opens, leads to the refusal.
  const isOwn = written?.EmployeeID === EmployeeID && mayModifyLog(data, caller, written, written.CreateDate)
  if (written && !isOwn) {
    throw new Refusal(`${nameOfEmployee(data, written.EmployeeID)} has already written the log of this visit.`)
  }
  const fault = findLogFault({ Memo, before: readPictures(BeforePic), after: readPictures(AfterPic) }, demandsOf(data))
  if (fault) throw new Refusal(FAULTS[fault])
  // Changes the stored log in place, so its writer, store and `CreateDate` stay as they were.
  if (written) return void Object.assign(written, { Memo, BeforePic, AfterPic })

  const { MemberID, ChargeDay, StoreID } = order
  // The time is that of the order's store, which need not be the one where the caller signed in.
  const CreateDate = storeTime(findStore(data, StoreID))
  data.serviceLogs.push({ MemberID, ChargeDay, StoreID, EmployeeID, Memo, BeforePic, AfterPic, CreateDate })
})

/**
 * Both reports below start from this, so the counts and the details cover the same visits.
 */
function missingLogs(parameters: Parameters, data: MerchantData, caller: Caller) {
  const { StoreID, isShown } = scopeOf(parameters, caller)
  return visitsWithoutLog(data, { StoreID }, ...periodOf(parameters, caller)).filter(isShown)
}

answerQuery<MissingCount>('App_V2ServiceLogReport', 'staff', (parameters, data, caller) =>
  countByEmployee(data, missingLogs(parameters, data, caller)),
)

answerQuery<MissingLine>('App_V2ServiceLogReportDtl', 'staff', (parameters, data, caller) =>
  missingLogs(parameters, data, caller).flatMap((visit) => {
    // Lines of one visit share a `GroupRowID`: a visit with three lines gives three rows with the
    // same one. The line is spread last, so its own `RowID` is the one that remains.
    const customer = { ...customerOf(data, visit.order, caller.employee), GroupRowID: visitID(visit.order) }
    return lineRows(data, visit).map((line) => ({ ...customer, ...line }))
  }),
)

answerQuery<CareLog>('PC_NurseLog', 'staff', (parameters, data, caller) => {
  const [BegDate, EndDate] = periodOf(parameters, caller)
  const { StoreID, isShown } = scopeOf(parameters, caller)
  // Both ends of the period are included. Filtering makes a new array, so the sort leaves the
  // stored logs in their order.
  return data.serviceLogs
    .filter(({ ChargeDay }) => ChargeDay >= BegDate && ChargeDay <= EndDate)
    .filter((log) => log.StoreID === StoreID && isShown(log))
    .sort((a, b) => b.CreateDate.localeCompare(a.CreateDate))
    .flatMap((log) => {
      // A log is left out if its visit has no paid order any more, or if the customer doesn't
      // match the name searched for.
      const orders = paidOrders(data, log)
      if (!orders[0] || !isCustomerFound(data, caller, orders[0], parameters.UserName)) return []
      // The amounts cover all paid orders of the visit, also those without a service, whereas
      // `ProjectDesc` names services only.
      const amounts = orders.map((order) => amountsOf(data, order))
      // The order of the fields matters: `CreateDate` comes after the spreads, so that its first
      // 16 characters replace the full time.
      return {
        ...log,
        ...customerOf(data, orders[0], caller.employee),
        CreateDate: log.CreateDate.slice(0, 16),
        EmpUserName: nameOfEmployee(data, log.EmployeeID),
        ProjectDesc: serviceNames(orders.flatMap(servicesOf)),
        CardAmount: sum(...amounts.map(({ CardAmount }) => CardAmount)),
        CashAmount: sum(...amounts.map(({ CashAmount }) => CashAmount)),
      }
    })
})
