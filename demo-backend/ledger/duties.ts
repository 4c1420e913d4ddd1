// What is still to be done, as lists and as the badges that count them.

import { sum } from '../amounts'
import { isAll, passes } from '../filters'
import { visitsByMember } from '../members/figures'
import { usesLeft } from '../members/wallet'
import { LINE, OPPORTUNITY, ORDER, type MerchantData, type Order, type OrderLine } from '../model'
import { settingOf } from '../settings/settings'
import { addDays, daysBetween } from '../storeTime'
import { arrearsOf } from './arrears'
import { countedLines } from './figures'
import { SERVICE_LINES } from './sales'

/** Whose duties: an employee's own, a store's, or all. */
export interface Whose {
  StoreID?: string
  EmployeeID?: string
}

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

/** Visits with a service about which nobody has written, each with its service lines; the latest first. */
export function visitsWithoutLog(data: MerchantData, { StoreID, EmployeeID }: Whose, BegDate: string, EndDate: string) {
  const written = new Set(data.serviceLogs.map(({ MemberID, ChargeDay }) => `${MemberID} ${ChargeDay}`))
  const visits = new Map<string, { order: Order; lines: OrderLine[] }>()
  for (const order of data.orders.toReversed()) {
    const { MemberID, ChargeDay, Tag } = order
    const visit = `${MemberID} ${ChargeDay}`
    if (Tag !== ORDER.paid || ChargeDay < BegDate || ChargeDay > EndDate || written.has(visit)) continue
    if (!passes(order.StoreID, StoreID)) continue
    const lines = order.lines.filter(
      ({ Type, credits }) =>
        SERVICE_LINES.includes(Type) &&
        (isAll(EmployeeID) || credits.some((credit) => credit.EmployeeID === EmployeeID)),
    )
    if (!lines.length) continue
    const known = visits.get(visit)
    if (known) known.lines.push(...lines)
    else visits.set(visit, { order, lines })
  }
  return [...visits.values()]
}

/** Follow-ups that fell due in the range and were not done. */
export const dueFollowUps = (
  { followUps }: MerchantData,
  { StoreID, EmployeeID }: Whose,
  BegDate: string,
  EndDate: string,
) =>
  followUps.filter(
    ({ TrackDate, FinishDate, ...followUp }) =>
      !FinishDate &&
      TrackDate >= BegDate &&
      TrackDate <= EndDate &&
      passes(followUp.StoreID, StoreID) &&
      passes(followUp.EmployeeID, EmployeeID),
  )

export const openOpportunities = ({ opportunities }: MerchantData, { StoreID, EmployeeID }: Whose) =>
  opportunities.filter(
    (item) =>
      item.StatusType <= OPPORTUNITY.mature && passes(item.StoreID, StoreID) && passes(item.EmployeeID, EmployeeID),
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

/** Members whose cards hold less than a few usual visits cost; who has not come for years is not asked any more. */
export function lowBalances(data: MerchantData, { EmployeeID }: Whose, today: string) {
  const multiple = Number(settingOf(data, 'ATVMultiple'))
  const spending = usualSpending(data, today)
  return data.members.filter((member) => {
    const cards = data.memberCards.filter(({ MemberID }) => MemberID === member.MemberID)
    const usual = spending.get(member.MemberID)
    const isAsked = usual !== undefined && cards.length > 0 && passes(member.EmployeeID, EmployeeID)
    return isAsked && sum(...cards.map(({ Amount }) => Amount)) < usual * multiple
  })
}

/** Members who have stayed away longer than they usually do between two visits. */
export function lapsedMembers(data: MerchantData, { EmployeeID }: Whose, today: string) {
  const visits = visitsByMember(data, today)
  return data.members.filter((member) => {
    const days = visits.get(member.MemberID)?.days ?? []
    if (days.length < 2 || !passes(member.EmployeeID, EmployeeID)) return false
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
      if (!category?.RemindDay || absence < category.RemindDay) continue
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
