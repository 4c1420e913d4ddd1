/*
 * Answers the staff requests about follow-ups, from what is due through completion to history and
 * reports. Each stored follow-up belongs to one order line, while the pages treat what an order
 * has due on one day as a single piece of work, with PaperNO and TrackDate as its key. Detail and
 * completion both get that group through findStages, which checks the caller's right to it first.
 * The due list and the two reports start from the groups of dueFollowUps, whereas the history and
 * PC_TrackLog give one row per follow-up through entryRows. Completion writes into the stored
 * objects themselves, so later requests see it.
 */
import { readPictures } from '@/core/values/percentEscape'
import type {
  Completion,
  DueFollowUp,
  FollowUpDetail,
  FollowUpEntry,
  FollowUpKey,
  MissingFollowUp,
} from '@/workspace/followUps/followUps'
import type { MissingCount } from '@/workspace/logs/logs'
import { isSame } from '../filters'
import { priceOf } from '../ledger/draft'
import { dueFollowUps } from '../ledger/duties'
import { mayModifyLog } from '../members/logEdits'
import type { FollowUp, MerchantData, Order, OrderLine } from '../model'
import { findOrder } from '../orders/counter'
import { customerOf, lineRow } from '../orders/rows'
import { answerObject, answerPost, answerQuery, Refusal, type Caller, type Parameters } from '../server'
import { settingOf } from '../settings/settings'
import { findStore } from '../settings/stores'
import { storeTime, today } from '../storeTime'
import { wordsOf } from '../words'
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

/**
 * Swapping a and b makes the order descending. On the same TrackDate the greater PaperNO goes
 * first, and stages of one order and day compare equal, so they keep their order.
 */
const latestFirst = (a: FollowUp, b: FollowUp) =>
  b.TrackDate.localeCompare(a.TrackDate) || b.PaperNO.localeCompare(a.PaperNO)

/**
 * A follow-up must point at an existing line of its own order. The assertion checks nothing at run
 * time, so a line that is gone fails where its name is read.
 */
const lineOf = ({ lines }: Order, { OrderIdx }: FollowUp) => lines.find(({ Idx }) => Idx === OrderIdx)!

/** Returns what one order has due on one day, if the caller may work on it. */
function findStages(data: MerchantData, caller: Caller, { PaperNO, TrackDate }: Partial<FollowUpKey>) {
  const stages = data.followUps.filter((stage) => isSame(stage.PaperNO, PaperNO) && stage.TrackDate === TrackDate)
  if (!stages[0]) throw new Refusal('This follow-up is not known.')
  // Owing one stage opens the whole group: if A and B each owe one, both may see and complete the
  // two together, and anybody else needs to be a manager of the store.
  if (
    !mayWrite(
      caller,
      stages[0].StoreID,
      stages.map(({ EmployeeID }) => EmployeeID),
    )
  ) {
    throw new Refusal('Another employee is in charge of this follow-up.')
  }
  return stages
}

/**
 * Reads just the key from the follow-up, so any stage of the group will do. Amount and number of
 * services describe the whole order, not merely the services that are due.
 */
function dueRow(data: MerchantData, caller: Caller, { PaperNO, TrackDate }: FollowUp) {
  const order = findOrder(data, PaperNO)
  const { NonMember, NonMemberUserName } = order
  return {
    ...customerOf(data, order, caller.employee),
    PaperNO,
    TrackDate,
    ChargeDay: order.ChargeDay,
    IsMember: NonMember ? 0 : 1,
    // The pages recognise a walk-in customer by this name.
    NonMemberUserName: NonMember ? NonMemberUserName || wordsOf(data)('顾客', 'Guest') : '',
    ConsumeAmount: priceOf(order),
    ConsumeNumber: servicesOf(order).length,
  }
}

// An order with two services due on one day is one row here, because the first stage stands for
// its group.
answerQuery<DueFollowUp>('App_V2TrackLogOrder', 'staff', (parameters, data, caller) =>
  dueFollowUps(data, { EmployeeID: caller.employee.EmployeeID }, ...periodOf(parameters, caller))
    .map(([first]) => first)
    .sort(latestFirst)
    .map((followUp) => dueRow(data, caller, followUp)),
)

/** The texts are the template's current ones. A stage that was deleted since the sale has none. */
function stageFields({ trackTemplates }: MerchantData, { TrackTemplateID, Day }: FollowUp) {
  // The stage is found again by its Day. Moving a template stage from day 3 to day 5 therefore
  // leaves earlier follow-ups of day 3 without texts, unless another stage has that day.
  const template = trackTemplates.find((item) => item.TrackTemplateID === TrackTemplateID)
  const stage = template?.stages.find((item) => item.Day === Day)
  return { Day, TrackTemplateContent: stage?.Content, NonMemberTrackTemplateContent: stage?.NonMemberContent }
}

answerObject<FollowUpDetail>('App_V2TrackLogOrderDtl', 'staff', (key, data, caller) => {
  const stages = findStages(data, caller, key)
  const order = findOrder(data, key.PaperNO)
  const { StoreDesc, Tel } = findStore(data, order.StoreID)
  function serviceRow(line: OrderLine) {
    const { RelContentName, SalePrice, CardDesc } = lineRow(data, order, line)
    // A service with nothing due on this day is still listed, without the template fields.
    const stage = stages.find(({ OrderIdx }) => OrderIdx === line.Idx)
    return {
      RelContentName,
      SalePrice,
      CardDesc,
      Employees: creditedNames(data, line),
      ...(stage && stageFields(data, stage)),
    }
  }
  return {
    ...dueRow(data, caller, stages[0]),
    ServiceTrackLogImg: settingOf(data, 'ServiceTrackLogImg'),
    EmployeeNickName: caller.employee.NickName,
    MerchantDesc: data.merchant.MerchantDesc,
    StoreDesc,
    StoreTel: Tel,
    $1: servicesOf(order).map(serviceRow),
  }
})

answerPost<Completion>('App_V2TrackFinish', 'staff', (form, data, caller) => {
  const { TrackMemo = '', Pic = '' } = form
  const stages = findStages(data, caller, form)
  // An empty FinishDate marks a stage as open. While one is open, this counts as a first
  // completion, and stages finished earlier keep their memo and picture.
  const open = stages.filter(({ FinishDate }) => !FinishDate)
  if (!open.length) {
    // The same completion comes again when the first answer was lost, or its writer has improved it since.
    if (stages.some((stage) => stage.TrackMemo === TrackMemo && stage.Pic === Pic)) return
    // Stricter than findStages: a manager may complete an employee's open stages but not rewrite
    // finished ones, and a single stage of a colleague blocks the rewrite of the group.
    const isOwn = (stage: FollowUp) =>
      stage.EmployeeID === caller.employee.EmployeeID && mayModifyLog(data, caller, stage, stage.FinishDate)
    if (!stages.every(isOwn)) throw new Refusal('This follow-up has already been completed.')
  }
  // Comes after the return for a repeat, so a lost answer can be fetched again whatever the
  // setting says by now, and before the write, so a refusal changes nothing.
  if (settingOf(data, 'ServiceTrackLogImg') === '1' && !readPictures(Pic).length) {
    throw new Refusal('A picture is required as evidence.')
  }
  const FinishDate = storeTime(findStore(data, stages[0].StoreID))
  for (const stage of open.length ? open : stages) Object.assign(stage, { FinishDate, TrackMemo, Pic })
})

/** Returns the follow-ups of the wanted orders as rows, the latest first. */
function entryRows(data: MerchantData, caller: Caller, followUps: FollowUp[], isWanted: (order: Order) => boolean) {
  const orders = new Map(data.orders.map((order) => [order.PaperNO, order]))
  return followUps.toSorted(latestFirst).flatMap((followUp): FollowUpEntry[] => {
    const { PaperNO, OrderIdx, Day, TrackDate, FinishDate, EmployeeID, Pic } = followUp
    const order = orders.get(PaperNO)!
    if (!isWanted(order)) return []
    // The line index keeps two services of one order and day apart, as in P7-1-2024-05-17 and
    // P7-2-2024-05-17. An open follow-up has an empty FinishDate, which slice leaves empty.
    return [
      {
        ...customerOf(data, order, caller.employee),
        RowID: [PaperNO, OrderIdx, TrackDate].join('-'),
        ConsumeAmount: priceOf(order),
        RelContentDesc: lineOf(order, followUp).RelContentName,
        Day,
        TrackDate,
        FinishDate: FinishDate.slice(0, 16),
        EmpUserName: nameOfEmployee(data, EmployeeID),
        Pic,
      },
    ]
  })
}

answerQuery<FollowUpEntry>('App_V2TrackLogHistory', 'staff', ({ MemberID }, data, caller) => {
  // A walk-in customer has a new id at each visit. The number that the page sends may be masked, so look it up.
  const mobile = data.orders.find((order) => order.NonMember && isSame(order.MemberID, MemberID))?.NonMemberMobile
  // Without the test of mobile, a search that found no number could match other orders that have
  // none either.
  const isOwn = (order: Order) => isSame(order.MemberID, MemberID) || (!!mobile && order.NonMemberMobile === mobile)
  const day = today(caller.store)
  // On 2024-05-17 an open follow-up for 2024-05-20 is left out, while a finished one stays
  // whatever its day. Comparing as text works because the year comes first.
  const soFar = data.followUps.filter(({ FinishDate, TrackDate }) => FinishDate || TrackDate <= day)
  return entryRows(data, caller, soFar, isOwn)
})

answerQuery<FollowUpEntry>('PC_TrackLog', 'staff', (parameters, data, caller) => {
  const [BegDate, EndDate] = periodOf(parameters, caller)
  const { StoreID, isShown } = scopeOf(parameters, caller)
  const followUps = data.followUps
    .filter(({ TrackDate }) => TrackDate >= BegDate && TrackDate <= EndDate)
    .filter((item) => item.StoreID === StoreID && isShown(item))
  return entryRows(data, caller, followUps, (order) => isCustomerFound(data, caller, order, parameters.UserName))
})

function missingFollowUps(parameters: Parameters, data: MerchantData, caller: Caller) {
  // The employee may come under either name. It goes back in as EmployeeID, the one name that
  // scopeOf reads.
  const EmployeeID = parameters.TrackEmployeeID || parameters.EmployeeID
  const { StoreID, isShown } = scopeOf({ ...parameters, EmployeeID }, caller)
  return dueFollowUps(data, { StoreID }, ...periodOf(parameters, caller)).filter(([first]) => isShown(first))
}

answerQuery<MissingCount>('App_V2TrackLogReport', 'staff', (parameters, data, caller) => {
  const missing = missingFollowUps(parameters, data, caller).map(([first]) => first)
  // Sends the id under both names that missingFollowUps accepts, so either can be used to ask for
  // the rows behind a count.
  return countByEmployee(data, missing).map((count) => ({ ...count, TrackEmployeeID: count.EmployeeID }))
})

answerQuery<MissingFollowUp>('App_V2TrackLogReportDtl', 'staff', (parameters, data, caller) =>
  missingFollowUps(parameters, data, caller)
    .sort(([a], [b]) => latestFirst(a, b))
    .map((stages) => {
      // Names the services due that day, each once, while ConsumeNumber from dueRow counts all
      // services of the order.
      const order = findOrder(data, stages[0].PaperNO)
      return {
        ...dueRow(data, caller, stages[0]),
        RelContentDesc: serviceNames(stages.map((stage) => lineOf(order, stage))),
      }
    }),
)
