// What is still to be done, as lists and as the badges that count them.

import { hasRight } from '../access'
import { sum } from '../amounts'
import { isAll, passes } from '../filters'
import { visitsByMember } from '../members/figures'
import { usesLeft } from '../members/wallet'
import {
  LINE,
  OPPORTUNITY,
  ORDER,
  RESERVATION,
  type CommissionCheck,
  type Employee,
  type FollowUp,
  type MerchantData,
  type Order,
  type OrderLine,
  type Reminder,
} from '../model'
import { settingOf } from '../settings/settings'
import { isOnStaff } from '../staff/names'
import { addDays, daysBetween } from '../storeTime'
import { arrearsOf } from './arrears'
import { countedLines } from './figures'
import { SERVICE_LINES } from './sales'

/** Whose duties: an employee's own, a store's, or all. */
export interface Whose {
  StoreID?: string
  EmployeeID?: string
}

/** The appointments of some days, completed ones too. Without a last day, also all later ones. */
export const appointmentsFrom = (
  { reservations }: MerchantData,
  { StoreID, EmployeeID }: Whose,
  first: string,
  last = '9999',
) =>
  reservations
    .filter((item) => item.Tag !== RESERVATION.cancelled && item.EndDate >= first && item.BegDate.slice(0, 10) <= last)
    .filter((item) => passes(item.StoreID, StoreID) && passes(item.EmployeeID, EmployeeID))

const concerns = ({ EmployeeID, lines }: Order, wanted: string | undefined) =>
  isAll(wanted) ||
  EmployeeID === wanted ||
  lines.some(({ credits }) => credits.some((credit) => credit.EmployeeID === wanted))

/** Lines on which customers still owe money, the latest first. */
export function owedLines(data: MerchantData, { StoreID, EmployeeID }: Whose) {
  return data.orders
    .filter((order) => order.Tag === ORDER.paid && passes(order.StoreID, StoreID) && concerns(order, EmployeeID))
    .flatMap((order) =>
      order.lines
        .filter(({ Arrears }) => Arrears)
        .map((line) => ({ order, line, left: arrearsOf(data, order, line).left })),
    )
    .filter(({ left }) => left)
    .reverse()
}

/** The lines of an employee's arrears list: all of them with the right to see all, else those of their own orders. */
export const owedLinesFor = (data: MerchantData, employee: Employee) =>
  owedLines(data, hasRight(employee, 'ViewAllArrear') ? {} : { EmployeeID: employee.EmployeeID })

/** Whether an employee has still to say what they think of a change of credits. A void ends the question. */
export const awaitsAnswer = (data: MerchantData, { RelPaperNO, answers }: CommissionCheck, EmployeeID: string) =>
  answers.some((answer) => answer.EmployeeID === EmployeeID && answer.Tag === 0) &&
  data.orders.find(({ PaperNO }) => PaperNO === RelPaperNO)?.Tag !== ORDER.cancelled

/** Who has to write about a line: those credited with it, or else whoever took the order. */
export const servedBy = (order: Order, { credits }: OrderLine) =>
  credits.length ? [...new Set(credits.map(({ EmployeeID }) => EmployeeID))] : [order.EmployeeID]

/**
 * Visits with a service that have no log yet, the latest first. A visit comes once for each employee who served in it,
 * with that employee's lines, so a store's count is the sum of its employees' counts.
 */
export function visitsWithoutLog(data: MerchantData, whose: Whose, BegDate: string, EndDate: string) {
  const written = new Set(data.serviceLogs.map(({ MemberID, ChargeDay }) => `${MemberID} ${ChargeDay}`))
  const visits = new Map<string, { EmployeeID: string; order: Order; lines: { PaperNO: string; line: OrderLine }[] }>()
  for (const order of data.orders.toReversed()) {
    const { PaperNO, MemberID, ChargeDay, Tag } = order
    const visit = `${MemberID} ${ChargeDay}`
    if (Tag !== ORDER.paid || ChargeDay < BegDate || ChargeDay > EndDate || written.has(visit)) continue
    if (!passes(order.StoreID, whose.StoreID)) continue
    for (const line of order.lines.filter(({ Type }) => SERVICE_LINES.includes(Type))) {
      for (const EmployeeID of servedBy(order, line).filter((id) => passes(id, whose.EmployeeID))) {
        const key = `${visit} ${EmployeeID}`
        const lines = [...(visits.get(key)?.lines ?? []), { PaperNO, line }]
        visits.set(key, { EmployeeID, order, lines })
      }
    }
  }
  return [...visits.values()]
}

/**
 * Follow-ups that fell due in the range and were not done. The services of one order that fall due on the same day take
 * one message, so they form one group for each employee in charge.
 */
export function dueFollowUps({ followUps }: MerchantData, whose: Whose, BegDate: string, EndDate: string) {
  const groups = new Map<string, FollowUp[]>()
  for (const followUp of followUps) {
    const { PaperNO, TrackDate, FinishDate, StoreID, EmployeeID } = followUp
    if (FinishDate || TrackDate < BegDate || TrackDate > EndDate) continue
    if (!passes(StoreID, whose.StoreID) || !passes(EmployeeID, whose.EmployeeID)) continue
    const key = `${PaperNO} ${TrackDate} ${EmployeeID}`
    groups.set(key, [...(groups.get(key) ?? []), followUp])
  }
  return [...groups.values()]
}

export const openOpportunities = ({ opportunities }: MerchantData, { StoreID, EmployeeID }: Whose) =>
  opportunities.filter(
    (item) =>
      item.StatusType <= OPPORTUNITY.mature && passes(item.StoreID, StoreID) && passes(item.EmployeeID, EmployeeID),
  )

const DAYS_UNTIL_OVERDUE = 7

/** Open opportunities that nobody has worked on for more than a week. */
export const overdueOpportunities = (data: MerchantData, whose: Whose, today: string) =>
  openOpportunities(data, whose).filter(
    ({ LastUpdateDate }) => daysBetween(LastUpdateDate.slice(0, 10), today) > DAYS_UNTIL_OVERDUE,
  )

const FOR_LATER: number[] = [LINE.topUp, LINE.package, LINE.cardPackage]

/** What a member's visits cost on average, top-ups and packages aside. */
export function usualSpending(data: MerchantData, today: string) {
  const since = addDays(today, -Number(settingOf(data, 'ATVMultipleDay')))
  const members = new Map<string, { days: Set<string>; spent: number[] }>()
  for (const item of countedLines(data, { BegDate: since, EndDate: '9999' })) {
    const { MemberID, NonMember } = item.order
    if (NonMember || FOR_LATER.includes(item.line.Type)) continue
    const own = members.get(MemberID) ?? { days: new Set(), spent: [] }
    members.set(MemberID, own)
    own.days.add(item.ChargeDay)
    own.spent.push(item.CashAmount, item.CardAmount)
  }
  return new Map(Array.from(members, ([MemberID, { days, spent }]) => [MemberID, sum(...spent) / days.size]))
}

/** An employee's own reminder, or one of somebody who has left: whoever remains looks after those. */
export const isRemindedBy = (data: MerchantData, EmployeeID: string, reminder: Reminder) =>
  reminder.EmployeeID === EmployeeID || !isOnStaff(data, reminder.EmployeeID)

export const dueReminders = (data: MerchantData, EmployeeID: string, today: string) =>
  data.reminders.filter((reminder) => reminder.RemindDate <= today && isRemindedBy(data, EmployeeID, reminder))

/** Nobody has to invite a member who is to be reminded later, or who is booked. */
const isPaused = ({ reminders, reservations }: MerchantData, MemberID: string, today: string) =>
  reminders.some((reminder) => reminder.pauses && reminder.MemberID === MemberID && reminder.RemindDate > today) ||
  reservations.some(
    ({ Tag, BegDate, ...booked }) => booked.MemberID === MemberID && Tag === RESERVATION.awaiting && BegDate >= today,
  )

/** Members whose cards hold less than a few usual visits cost; who has not come for years is not asked any more. */
export function lowBalances(data: MerchantData, { EmployeeID }: Whose, today: string) {
  const multiple = Number(settingOf(data, 'ATVMultiple'))
  const spending = usualSpending(data, today)
  return data.members.filter((member) => {
    const cards = data.memberCards.filter(({ MemberID }) => MemberID === member.MemberID)
    const usual = spending.get(member.MemberID)
    const isAsked = usual !== undefined && cards.length > 0 && passes(member.EmployeeID, EmployeeID)
    return (
      isAsked && !isPaused(data, member.MemberID, today) && sum(...cards.map(({ Amount }) => Amount)) < usual * multiple
    )
  })
}

/** Members who have stayed away longer than they usually do between two visits. */
export function lapsedMembers(data: MerchantData, { EmployeeID }: Whose, today: string) {
  const visits = visitsByMember(data, today)
  return data.members.filter((member) => {
    const days = visits.get(member.MemberID)?.days ?? []
    if (days.length < 2 || !passes(member.EmployeeID, EmployeeID)) return false
    if (isPaused(data, member.MemberID, today)) return false
    return daysBetween(days.at(-1)!, today) > Math.round(daysBetween(days[0]!, days.at(-1)!) / (days.length - 1))
  })
}

/** By member: the categories of the services used, where the member has stayed away as long as the category allows. */
export function dueCategories(data: MerchantData, today: string) {
  const categoryOf = new Map(
    data.services.map(({ ProjectID, CateNO }) => [ProjectID, data.categories.find((item) => item.CateNO === CateNO)]),
  )
  const paid = data.orders.filter(({ Tag, NonMember }) => Tag === ORDER.paid && !NonMember)
  const lastDays = new Map<string, string>()
  for (const { MemberID, ChargeDay } of paid) {
    if (ChargeDay > (lastDays.get(MemberID) ?? '')) lastDays.set(MemberID, ChargeDay)
  }
  const due = new Map<string, Set<string>>()
  for (const { MemberID, lines } of paid) {
    const absence = daysBetween(lastDays.get(MemberID)!, today)
    for (const category of lines.map(({ RelContentID }) => categoryOf.get(RelContentID))) {
      if (!category?.RemindDay || absence < category.RemindDay || isPaused(data, MemberID, today)) continue
      due.set(MemberID, (due.get(MemberID) ?? new Set<string>()).add(category.CateDesc))
    }
  }
  return due
}

/** What an employee would earn if all who still hold a package used it once. */
export function invitableWork(data: MerchantData, { EmployeeID }: Whose, today: string) {
  const own = new Set(
    data.members.filter((member) => passes(member.EmployeeID, EmployeeID)).map(({ MemberID }) => MemberID),
  )
  const usable = data.packageContents.filter((content) => own.has(content.MemberID) && usesLeft(content, today))
  return sum(...usable.map(({ LEWorkCommission }) => LEWorkCommission))
}
