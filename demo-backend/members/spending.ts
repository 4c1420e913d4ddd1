// What one member's orders add up to, for the hub's profile and insights.

import { groupsOf } from '@/core/values/records'
import type { MemberFigures, MemberInsights } from '@/members/hub/memberDetail'
import { sum } from '../amounts'
import { countedLines, netPriceOf, type CountedLine } from '../ledger/figures'
import { SERVICE_LINES } from '../ledger/sales'
import { LINE, type LineType, type MerchantData } from '../model'
import { employeeName } from '../staff/names'
import { addDays, daysBetween } from '../storeTime'

/**
 * Changing these groups moves amounts between figures: PREPAID lines never count as consumption,
 * and USES lines count at OrigPrice instead of by what was paid.
 */
const PACKAGES: LineType[] = [LINE.package, LINE.cardPackage]
const PREPAID: LineType[] = [LINE.topUp, ...PACKAGES]
const USES: LineType[] = [LINE.giftService, LINE.giftGoods, LINE.packageService, LINE.packageGoods]

const ofType = (lines: CountedLine[], types: number[]) => lines.filter(({ line }) => types.includes(line.Type))
/**
 * Without a day nothing matches, so a member without orders gets an empty list and needs no check
 * by the callers.
 */
const onDay = (lines: CountedLine[], day?: string) => lines.filter(({ ChargeDay }) => ChargeDay === day)
/**
 * The set names an item once, however many lines sold it, in the order of its first line.
 */
const namesOf = (lines: CountedLine[]) => [...new Set(lines.map(({ line }) => line.RelContentName))].join(', ')
const piecesOf = (lines: CountedLine[]) => sum(...lines.map(({ line }) => line.Number))
const priceOf = (lines: CountedLine[]) => sum(...lines.map(({ line }) => line.SalePrice))
const paidOf = (lines: CountedLine[]) => sum(...lines.map(({ CashAmount }) => CashAmount))

/** What was taken from cards and packages. A gift or session is paid for already, so it counts at its list price. */
const redeemedOf = (lines: CountedLine[]) =>
  sum(...lines.map(({ line, CardAmount }) => (USES.includes(line.Type) ? line.OrigPrice : CardAmount)))

/** What a member's latest visit was for and came to, whatever paid for it. Top-ups and packages are for later visits. */
export function lastVisitOf(lines: CountedLine[]) {
  // A repayment settles an earlier sale, so its day must not pass for a visit.
  const sold = lines.filter(({ isRepayment }) => !isRepayment)
  const days = sold.map(({ ChargeDay }) => ChargeDay).sort()
  // The latest day is chosen before prepaid lines are dropped. If a member had a haircut on the
  // 3rd and only topped up on the 8th, the visit is that of the 8th: no names and no worth.
  const visit = onDay(sold, days.at(-1)).filter(({ line }) => !PREPAID.includes(line.Type))
  // A gift service listed at 80 and goods with a net price of 30 make a visit worth 110.
  const worth = visit.map((item) => (USES.includes(item.line.Type) ? item.line.OrigPrice : netPriceOf(item)))
  return { LastDay_Consume_Text: namesOf(visit), LastDay_Consume_Amount: sum(...worth) }
}

/** The group that is worth the most. */
function largest(groups: CountedLine[][], worth: (lines: CountedLine[]) => number) {
  // The sort is stable, so the first of equal groups wins. No groups give undefined, which the
  // callers meet with `?.`. Sorting the mapped copy leaves the given array as it was.
  return groups.map((lines) => ({ lines, amount: worth(lines) })).sort((a, b) => b.amount - a.amount)[0]
}

export function spendingOf(
  data: MerchantData,
  MemberID: string,
  EmployeeID: string,
  today: string,
): MemberFigures & MemberInsights {
  const counted = countedLines(data, { BegDate: '', EndDate: '9999' }).filter(
    ({ order }) => order.MemberID === MemberID && !order.NonMember,
  )
  // Oldest first by creation. The filters below keep this order, and `[0]`, `at(-1)`, `days` and
  // `served` all rely on it to mean first and latest.
  const sold = counted
    .filter(({ isRepayment }) => !isRepayment)
    .sort((a, b) => a.order.CreateDate.localeCompare(b.order.CreateDate))
  const days = [...new Set(sold.map(({ ChargeDay }) => ChargeDay))]
  // The bound itself is excluded: with today 2025-06-30 the year starts on 2024-07-01, which makes
  // 365 days including today.
  const isThisYear = ({ ChargeDay }: CountedLine) => ChargeDay > addDays(today, -365)
  // One credit among several is enough, and the line then counts for this employee in full, not by
  // share.
  const isMine = ({ credits }: CountedLine) => credits.some((credit) => credit.EmployeeID === EmployeeID)

  /** Who served the latest of the lines, and when. */
  function served(lines: CountedLine[] = []) {
    // Expects lines in time order. The first credited employee counts as the server, and the
    // order's own employee stands in if nobody was credited. An empty list gives an empty time.
    const last = lines.at(-1)
    const server = last?.credits[0]?.EmployeeID ?? last?.order.EmployeeID
    return { by: employeeName(data, server), at: last?.order.CreateDate ?? '' }
  }

  const topUps = ofType(sold, [LINE.topUp])
  const packages = ofType(sold, PACKAGES)
  // Every package bought on the day of the first one, so two bought together are named and summed
  // together.
  const firstPackages = onDay(packages, packages[0]?.ChargeDay)
  // Goods paid wholly in cash are left out: a line needs a card amount or must be a gift or
  // package use.
  const redeemed = sold.filter(
    (item) => !PREPAID.includes(item.line.Type) && (item.CardAmount || USES.includes(item.line.Type)),
  )
  // Looks at the member's latest day of all, so it is empty if nothing was redeemed then. `myLast`
  // instead goes back to the last day on which this employee was credited for a redemption.
  const lastRedeemed = onDay(redeemed, days.at(-1))
  const mine = redeemed.filter(isMine)
  const myLast = onDay(mine, mine.at(-1)?.ChargeDay)
  const myCards = ofType(sold, PREPAID).filter(isMine)

  const byItem = ({ line }: CountedLine) => line.RelContentID
  // Each line is a group of its own, so this finds the dearest single purchase, not the package
  // that sold most in total.
  const card = largest(
    packages.map((line) => [line]),
    priceOf,
  )
  // Services compete by what was redeemed for them over all visits, goods by their sale prices,
  // cash sales included.
  const service = largest(groupsOf(ofType(redeemed, SERVICE_LINES), byItem), redeemedOf)
  const goods = largest(groupsOf(ofType(sold, [LINE.goods, LINE.cardGoods]), byItem), priceOf)
  const visit = largest(
    groupsOf(redeemed, ({ ChargeDay }) => ChargeDay),
    redeemedOf,
  )

  // The average divides by the gaps between visit days: visits on 1, 11 and 26 March span 25 days
  // over 2 gaps, 12.5, rounded to 13. A single day has no gap and gives 0. LastYear_CashAmount
  // starts from `counted`, so it is the one figure here that includes repayments. The amounts of
  // the largest groups stay undefined if there is no such group.
  return {
    Day_Number_Avg: days.length > 1 ? Math.round(daysBetween(days[0]!, days.at(-1)!) / (days.length - 1)) : 0,
    LastDay_Operator: served(sold).by,
    First_DebitCard_Amount: topUps[0]?.line.SalePrice ?? 0,
    First_DebitCard_ChargeDay: topUps[0]?.ChargeDay ?? '',
    First_Card_Amount: priceOf(firstPackages),
    First_Cards_Text: namesOf(firstPackages),
    First_Card_ChargeDay: packages[0]?.ChargeDay ?? '',
    LastDay_Card_Amount: paidOf(onDay(sold, days.at(-1))),
    LastDay_Consume_Amount: redeemedOf(lastRedeemed),
    LastDay_Consume_Text: namesOf(lastRedeemed),
    LastDay_Consume_ChargeDay: lastRedeemed[0]?.ChargeDay ?? '',
    my_last_Consume_Amount: redeemedOf(myLast),
    my_last_Consume_Number: piecesOf(myLast),
    my_last_CreateDay: served(myLast).at,
    my_all_Consume_Amount: redeemedOf(mine),
    my_all_Consume_Number: piecesOf(mine),
    my_all_Card_Amount: priceOf(myCards),
    my_all_Card_Number: piecesOf(myCards),

    LastYear_CashAmount: paidOf(counted.filter(isThisYear)),
    LastYear_ConsumeAmount: redeemedOf(redeemed.filter(isThisYear)),
    DebitCard_Max_Amount: Math.max(0, ...topUps.map(({ line }) => line.SalePrice)),
    Card_Max_Amount: card?.amount,
    Card_Max_CardDesc: namesOf(card?.lines ?? []),
    Card_Max_Operator: served(card?.lines).by,
    Card_Max_CreateDate: served(card?.lines).at,
    Project_Max_Amount: service?.amount,
    Project_Max_Desc: namesOf(service?.lines ?? []),
    Project_Max_Operator: served(service?.lines).by,
    Project_Max_CreateDate: served(service?.lines).at,
    Goods_Max_Amount: goods?.amount,
    Goods_Max_Desc: namesOf(goods?.lines ?? []),
    Goods_Max_Operator: served(goods?.lines).by,
    Goods_Max_CreateDate: served(goods?.lines).at,
    Day_Max_Amount: visit?.amount,
    Day_Max_Number: piecesOf(visit?.lines ?? []),
    Day_Max_Operator: served(visit?.lines).by,
    Day_Max_CreateDate: served(visit?.lines).at,
  }
}
