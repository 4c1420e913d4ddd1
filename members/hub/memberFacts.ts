// What the hub's profile and insights tabs list, as data.

import type { Dayjs } from 'dayjs'
import { textsOf } from '@/core/language/language'
import { isCode } from '@/core/values/codes'
import { dayjs } from '@/core/values/dates'
import { readAmount, type Amount } from '@/core/values/money'
import { countUsablePackages, type MemberDetail, type MemberInsights } from './memberDetail'

/** A piece of a line: words, money, or a number or date that is read from left to right in every language. */
export type Entry =
  string | { label?: string; amount: Amount; needSymbol?: boolean } | { digits: string; accent?: string }

export type ProfileAction =
  'profile' | 'vehicles' | 'pets' | 'tags' | 'body' | 'points' | 'opportunities' | 'grade' | 'birthday'

/**
 * Each inner array of `lines` is one line, made of entries that stand side by side. `action` is
 * undefined when the fact offers nothing to do.
 */
export interface Fact {
  label: string
  lines: Entry[][]
  action?: ProfileAction
}

/**
 * The falsy values that `condition && entry` can leave behind, so that lists can be written with
 * their conditions in place.
 */
type Maybe<Value> = Value | false | '' | 0 | null | undefined
/**
 * Drops a bare 0 or an empty text, but keeps `{ amount: 0 }`, because an object is truthy. That is
 * why a balance of 0 still shows.
 */
const present = <Value>(values: Array<Maybe<Value>>) => values.filter((value): value is Value => !!value)

/** Empty entries and lines are left out. */
const fact = (label: string, lines: Array<Array<Maybe<Entry>>>, action?: Maybe<ProfileAction>): Fact => ({
  label,
  lines: lines.map((line) => present(line)).filter((line) => line.length),
  action: action || undefined,
})

/**
 * Reads the amount first, because a text such as "0.00" is truthy and would pass a plain check. A
 * missing amount counts as zero.
 */
const isSet = (amount: Amount) => !readAmount(amount).isZero()
/**
 * An empty text stays falsy instead of becoming an object, so that `present` can still drop it.
 */
const digits = (text: Maybe<string>) => text && { digits: text }
/** Keeps a date on one line inside a text. */
const unbroken = (date: Maybe<string>) => date && date.replaceAll('-', '-\u2060')
/**
 * The caller passes `now`, so all times in a list are measured from the same moment.
 */
const ago = (time: string | undefined, now: Dayjs) => time && dayjs(time).from(now)

const field = textsOf('memberCore001.field')
const display = textsOf('memberCore001.display')
const insight = textsOf('memberCore006.data')

/** The number as the signed-in employee may see it: in full, masked, or not at all. */
export function visibleMobile({
  Mobile,
  Mobile2,
  ViewMobile,
}: Pick<MemberDetail, 'Mobile' | 'Mobile2' | 'ViewMobile'>) {
  // Without a full number nothing is shown, even if a masked one was sent.
  if (!Mobile) return ''
  if (isCode(ViewMobile, 2)) return Mobile
  // Any code other than 2 or 0 hides the number.
  return isCode(ViewMobile, 0) ? Mobile2 : ''
}

/** The measurements that the merchant has named, with the member's latest values. */
export function memberBody({ BodyDescEnabled, $8 }: Pick<MemberDetail, 'BodyDescEnabled' | '$8'>) {
  // Measurements count only if exactly one record came; with none or several the list is empty.
  const record = isCode(BodyDescEnabled, 1) && $8?.length === 1 ? $8[0] : undefined
  // Walks the numbers 1 to 10, so the order is fixed. For `BodyDesc5` the name is read from
  // `_BodyDesc5`; without a name the field is skipped, even if it has a value.
  return Array.from({ length: 10 }, (_, index) => `BodyDesc${index + 1}`).flatMap((field) => {
    const desc = record?.[`_${field}`]
    return desc ? [{ field, desc, value: record[field] }] : []
  })
}

/** The member's tags. Without any, how many there are to choose from. */
function tagEntries({ $9, TagDesc, MemberTagCount, AllTagCount }: MemberDetail): Entry[] {
  // Tags from the list win over the single TagDesc. With neither, 0 chosen of 12 becomes the
  // accent "0" followed by "/12".
  if ($9?.length) return $9.map((tag) => tag.TagDesc)
  return [TagDesc || { accent: String(MemberTagCount ?? 0), digits: `/${AllTagCount ?? 0}` }]
}

function nextBirthday({ NextBirthDay }: MemberDetail) {
  // Zero has to be handled first: it means today, but it is falsy and would be dropped below like
  // a missing value.
  if (isCode(NextBirthDay, 0)) return display('today')
  return NextBirthDay && display('daysFromNow', { days: NextBirthDay })
}

/** Who the member is. Most of it can be changed, given the right. */
export function personalFacts(member: MemberDetail) {
  // Guards the `profile` and `birthday` actions only. The grade has a right of its own, and the
  // other actions are offered without a check here.
  const mayEdit = isCode(member.ModifyMemberInfo, 1)
  const edit = mayEdit && 'profile'
  const [start, end] = [member.GradeBegDate, member.GradeEndDate].map(unbroken)
  // A measurement of 0 is a real value and is shown as such; null, undefined or an empty text
  // becomes a dash.
  const body = memberBody(member).map(({ desc, value }) => `${desc}: ${value || (value === 0 ? 0 : '–')}`)
  const opportunities = member.$5?.map((item) => [item.OPPTypeDesc, item.EmpUserName, { amount: item.EstimatedAmount }])
  // The facts appear in this order. Those without a condition stay even when they have no lines,
  // so their label and any action remain available. The mobile fact depends on the number
  // existing, not on the employee being allowed to see it.
  return present<Fact>([
    member.MemberNO && fact(field('cardNo'), [[digits(member.MemberNO)]], edit),
    member.SysVersion === 'qmei' && fact(field('plateNo'), [[member.PlateNum]], 'vehicles'),
    member.SysVersion === 'pet' && fact(field('petInfo'), [[member.Pets]], 'pets'),
    member.Mobile && fact(field('mobile'), [[digits(visibleMobile(member))]], edit),
    fact(field('memo'), [[member.Memo]], edit),
    fact(field('portrait'), [tagEntries(member)], 'tags'),
    isCode(member.BodyDescEnabled, 1) && fact(field('body'), [body], 'body'),
    fact(field('points'), [[{ amount: member.Points, needSymbol: false }]], 'points'),
    opportunities?.length && fact(field('followUp'), opportunities, 'opportunities'),
    member.RFM_ConsumeDesc && fact(field('consumeRfm'), [[member.RFM_ConsumeDesc]]),
    fact(field('owner'), [[member.EmpUserName]], edit),
    fact(
      field('benefits'),
      [[member.GradeDesc], [start && (end ? display('validity', { start, end }) : display('validFrom', { start }))]],
      isCode(member.ModifyMemberGrade, 1) && 'grade',
    ),
    fact(field('birthday'), [[digits(member.BirthDay), nextBirthday(member)]], mayEdit && 'birthday'),
  ])
}

/** What the member has bought and used so far. */
export function businessFacts(member: MemberDetail, now: Dayjs) {
  const redeemed = (amount: Amount) => isSet(amount) && { label: display('consume'), amount }
  // Counts may arrive as texts like "2.00"; Number() turns that into 2 for the wording.
  const items = (count: Amount) => display('items', { count: Number(count) })
  const { LastDay_Card_Amount: lastPaid, LastDay_Consume_Amount: lastRedeemed } = member
  // Balance and remaining packages are always listed, and the rest only when their amount or count
  // isn't zero. For the last visit, 20 paid and 0 redeemed gives a single line with the 20: the
  // text and day of the redemption are left out with its amount.
  return present<Fact>([
    isSet(member.Day_Number) &&
      fact(field('visitCount'), [
        [display('times', { count: member.Day_Number }), display('averageDays', { days: member.Day_Number_Avg ?? 0 })],
      ]),
    fact(field('balance'), [[{ amount: member.DebitCard_Balance }]]),
    fact(field('remainingTimes'), [[display('cards', { count: countUsablePackages(member) })]]),
    isSet(member.First_DebitCard_Amount) &&
      fact(field('firstDeposit'), [
        [{ amount: member.First_DebitCard_Amount }, digits(member.First_DebitCard_ChargeDay)],
      ]),
    isSet(member.First_Card_Amount) &&
      fact(field('firstTimesCard'), [
        [{ amount: member.First_Card_Amount }, member.First_Cards_Text, digits(member.First_Card_ChargeDay)],
      ]),
    (isSet(lastPaid) || isSet(lastRedeemed)) &&
      fact(field('lastVisit'), [
        [isSet(lastPaid) && { label: display('pay'), amount: lastPaid }, redeemed(lastRedeemed)],
        isSet(lastRedeemed) ? [member.LastDay_Consume_Text, digits(member.LastDay_Consume_ChargeDay)] : [],
      ]),
    isSet(member.my_last_Consume_Number) &&
      fact(field('myLast'), [
        [redeemed(member.my_last_Consume_Amount), items(member.my_last_Consume_Number)],
        [ago(member.my_last_CreateDay, now)],
      ]),
    isSet(member.my_all_Consume_Number) &&
      fact(field('myConsume'), [[redeemed(member.my_all_Consume_Amount), items(member.my_all_Consume_Number)]]),
    isSet(member.my_all_Card_Number) &&
      fact(field('myCards'), [
        [isSet(member.my_all_Card_Amount) && { amount: member.my_all_Card_Amount }, items(member.my_all_Card_Number)],
      ]),
  ])
}

export function insightFacts(member: MemberInsights, now: Dayjs) {
  // Builds the field names from `kind`, so "Card" reads Card_Max_Amount, Card_Max_Operator and
  // Card_Max_CreateDate. The first line has the amount and what it was for, the second who and how
  // long ago.
  const largest = (label: string, kind: 'Card' | 'Project' | 'Goods' | 'Day', what?: string) =>
    fact(label, [
      [{ amount: member[`${kind}_Max_Amount`] }, what],
      [member[`${kind}_Max_Operator`], ago(member[`${kind}_Max_CreateDate`], now)],
    ])
  // The yearly totals are listed even at 0. A package, service or product needs only a date, so
  // one that was free still counts, whereas the largest top-up and visit need an amount other than
  // zero.
  return present<Fact>([
    fact(insight('yearCash'), [[{ amount: member.LastYear_CashAmount }]]),
    fact(insight('yearConsume'), [[{ amount: member.LastYear_ConsumeAmount }]]),
    isSet(member.DebitCard_Max_Amount) && fact(insight('maxDebit'), [[{ amount: member.DebitCard_Max_Amount }]]),
    member.Card_Max_CreateDate && largest(insight('maxTimes'), 'Card', member.Card_Max_CardDesc),
    member.Project_Max_CreateDate && largest(insight('maxService'), 'Project', member.Project_Max_Desc),
    member.Goods_Max_CreateDate && largest(insight('maxGoods'), 'Goods', member.Goods_Max_Desc),
    isSet(member.Day_Max_Amount) &&
      largest(insight('maxSingle'), 'Day', insight('items', { count: member.Day_Max_Number ?? 0 })),
  ])
}
