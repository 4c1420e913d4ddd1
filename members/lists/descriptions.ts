import type { MemberNote, MemberWords } from '@/controls/members/memberWords'
import type { MemberFilter, MemberQuery } from '@/controls/members/useMemberSearch'
import type { QueryResult } from '@/core/backend/frame'
import { textsOf } from '@/core/language/language'
import { spentBelowAverage } from './entryRules'
import * as backend from './listedMembers'
import type { ListedMember, Warning } from './listedMembers'

/** All that sets one member list apart from the others. */
export interface MemberList<Totals = unknown> {
  fetch: (query: MemberQuery) => Promise<ListedMember[] | QueryResult<ListedMember, Totals>>
  /** The filter at opening. */
  filter: Partial<MemberFilter>
  words: (member: ListedMember) => MemberWords
  /** The buttons of an entry: the sale shortcuts or the outcomes of a reminder. */
  actions: 'sales' | 'reminders'
  /** Turns off swiping back in the card and package pages that the shortcuts open. */
  noSwipeBack?: boolean
  /** Where the texts for loading, the end and the empty list come from. `member` by default. */
  texts?: 'member' | 'common'
}

const t = textsOf('member')
const target = textsOf('memberTarget')

const summaryWords = ({ Mobile2, MemberNO, Birth }: ListedMember): MemberWords => ({
  initial: Mobile2?.slice(-2) || t('memberInitial'),
  unnamed: t('unnamed'),
  birthday: t('birthday', { date: Birth }),
  contact: [Mobile2, MemberNO].filter(Boolean).join(' | ') || t('noMobile'),
  totalSpend: t('totalSpend'),
  visitCount: t('visitCount'),
  balance: t('balance'),
  sinceLastVisit: t('sinceLastVisit'),
  noVisit: t('none'),
})

const reminderWords = (member: ListedMember, notes: MemberNote[]): MemberWords => ({
  ...summaryWords(member),
  contact: member.Mobile2 || t('noMobile'),
  // Without this check, someone who has never come would read "0 days ago".
  lastVisit: member.Day_Number ? `${member.LastDay_NowDay ?? 0}${t('daysUnit')}` : undefined,
  notes,
})

/** The last visit with its amount, and the member's average if the visit fell short of it. */
function comparedVisit(member: ListedMember, label: string, belowAverage: string): MemberNote[] {
  const { LastDay_Consume_Text: text, LastDay_Consume_Amount: amount, ATV } = member
  const remark = spentBelowAverage(member) ? { text: belowAverage, amount: ATV } : undefined
  return text ? [{ label, text, amount: amount ?? 0, remark }] : []
}

export const ownMembers: MemberList = {
  fetch: backend.listOwnMembers,
  filter: { tonStoreType: 2 },
  words: summaryWords,
  actions: 'sales',
}

export const publicPool: MemberList = {
  fetch: backend.listPoolMembers,
  filter: { cardType: 1 },
  words: summaryWords,
  actions: 'sales',
  noSwipeBack: true,
}

const reminding = { filter: { tonStoreType: 1 }, actions: 'reminders' } as const

export const dueReminders: MemberList = {
  ...reminding,
  filter: {}, // staff have set these reminders, also for members who have long been away
  fetch: backend.listDueReminders,
  words: (member) =>
    reminderWords(member, [
      { label: t('lastConsume'), text: member.LastDay_Consume_Text || t('none') },
      { label: t('remindMemo'), text: [member.RemindDate, member.RemindMemo].filter(Boolean).join(' ') || t('none') },
    ]),
}

export const dueInvitations: MemberList = {
  ...reminding,
  fetch: backend.listDueInvitations,
  words: (member) =>
    reminderWords(member, [
      ...comparedVisit(member, t('lastConsume'), t('belowAvg')),
      { label: t('inviteRemind'), text: member.CateToDay },
    ]),
}

export const lapsedMembers: MemberList = {
  ...reminding,
  fetch: backend.listLapsedMembers,
  words: (member) =>
    reminderWords(member, [
      { label: t('lastConsume'), text: member.LastDay_Consume_Text, amount: member.LastDay_Consume_Amount ?? 0 },
      { label: t('avgDays'), text: t('avgDaysVisit', { n: member.Day_Number_Avg ?? 0 }) },
    ]),
}

export const topUpTargets: MemberList<Warning> = {
  ...reminding,
  fetch: backend.listTopUpTargets,
  texts: 'common',
  words: (member) => ({
    ...reminderWords(member, comparedVisit(member, target('lastConsume'), target('belowAtv'))),
    totalSpend: target('totalConsume'),
    visitCount: target('visitCount'),
    balance: target('balance'),
    sinceLastVisit: target('daysSinceLast'),
    lastVisit: target('days', { count: member.LastDay_NowDay ?? 0 }),
  }),
}
