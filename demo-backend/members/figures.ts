import { sum } from '../amounts'
import { countedLines, type CountedLine } from '../ledger/figures'
import type { Member, MemberCard, MerchantData } from '../model'
import { addDays } from '../storeTime'
import { usesLeft } from './wallet'

/** What a member's visits add up to. */
export interface Visits {
  /** Business days, the latest last. */
  days: string[]
  /** Money paid, in all and in the last 365 days. */
  paid: number
  paidThisYear: number
  lastOrder: CountedLine['order']
}

/** Every member who has ever bought something. One pass over all orders, so ask once and not for each member. */
export function visitsByMember(data: MerchantData, today: string): Map<string, Visits> {
  const yearAgo = addDays(today, -365)
  const lines = new Map<string, CountedLine[]>()
  for (const line of countedLines(data, { BegDate: '', EndDate: '9999' })) {
    const { MemberID, NonMember } = line.order
    if (NonMember) continue
    const own = lines.get(MemberID)
    if (own) own.push(line)
    else lines.set(MemberID, [line])
  }
  const paid = (own: CountedLine[]) => sum(...own.map(({ CashAmount }) => CashAmount))
  return new Map(
    Array.from(lines, ([MemberID, own]) => [
      MemberID,
      {
        days: [...new Set(own.filter(({ isRepayment }) => !isRepayment).map(({ ChargeDay }) => ChargeDay))].sort(),
        paid: paid(own),
        paidThisYear: paid(own.filter(({ ChargeDay }) => ChargeDay > yearAgo)),
        lastOrder: own.map(({ order }) => order).reduce((a, b) => (b.CreateDate > a.CreateDate ? b : a)),
      },
    ]),
  )
}

/** The day of a member's last visit, or of the registration. */
export const lastSeen = (visits: Map<string, Visits>, { MemberID, ChargeDay }: Member) =>
  visits.get(MemberID)?.days.at(-1) ?? ChargeDay

/** A member's cards and packages, and which of them can still be used. An emptied card may still have gifts. */
export function walletOf(data: MerchantData, member: string, day: string) {
  const { memberCards, cardGifts, memberPackages, packageContents } = data
  const cards = memberCards.filter(({ MemberID }) => MemberID === member)
  const packages = memberPackages.filter(({ MemberID }) => MemberID === member)
  const hasGifts = ({ CardID, CardIdx }: MemberCard) =>
    cardGifts.some(
      (gift) => gift.MemberID === member && gift.CardID === CardID && gift.CardIdx === CardIdx && usesLeft(gift, day),
    )
  const usableCards = cards.filter((card) => card.Amount > 0 || hasGifts(card))
  const usablePackages = packages.filter(({ PaperNO }) =>
    packageContents.some((content) => content.PaperNO === PaperNO && usesLeft(content, day)),
  )
  return { cards, packages, usableCards, usablePackages }
}

/** A member's class by how recently, how often and for how much; each against what is usual for the merchant. */
export function rfmClass(visits: Visits | undefined, all: Visits[], today: string) {
  if (!visits) return 'H'
  const yearAgo = addDays(today, -365)
  const often = ({ days }: Visits) => days.filter((day) => day > yearAgo).length
  const mean = (of: (visits: Visits) => number) => sum(...all.map(of)) / all.length
  const isRecent = visits.days.at(-1)! > addDays(today, -60)
  const isFrequent = often(visits) >= mean(often)
  const isBig = visits.paidThisYear >= mean(({ paidThisYear }) => paidThisYear)
  return 'ABCDEFGH'[(isRecent ? 0 : 4) + (isFrequent ? 0 : 2) + (isBig ? 0 : 1)]!
}
