import { translate } from '@/core/language/language'
import type { Amount } from '@/core/values/money'
import type { MemberRecord } from './members'

/** The texts of a `MemberRow`. The pickers, the member sale and the member lists each have their own. */
export interface MemberWords {
  /** In the avatar of a member without a name. */
  initial: string
  unnamed: string
  birthday: string
  /** The line below the name. */
  contact: string
  totalSpend: string
  visitCount: string
  balance: string
  sinceLastVisit: string
  /** In place of the time since the last visit, if there was none. */
  noVisit: string
  /** In place of the time since the last visit, for a list that counts it in days. */
  lastVisit?: string
  /** Labelled lines below the figures. Those with neither a text nor an amount are left out. */
  notes?: MemberNote[]
}

export interface MemberNote {
  label: string
  text: string | null | undefined
  /** Shown below the text. */
  amount?: Amount
  /** A highlighted line below the text. */
  remark?: { text: string; amount: Amount }
}

/** What titles and messages call a member. */
export const memberName = (UserName: string | null | undefined) => UserName || translate('cutsom.member.unnamed')

export const pickerWords = (member: MemberRecord, separator = ' / '): MemberWords => ({
  initial: translate('cutsom.member.initial'),
  unnamed: translate('cutsom.member.unnamed'),
  birthday: translate('cutsom.member.birthdayTag', { date: member.Birth }),
  contact: [member.Mobile2, member.MemberNO].filter(Boolean).join(separator),
  totalSpend: translate('cutsom.member.totalSpend'),
  visitCount: translate('cutsom.member.visitCount'),
  balance: translate('cutsom.member.balance'),
  sinceLastVisit: translate('cutsom.member.sinceLastVisit'),
  noVisit: '-',
  notes: [
    { label: translate('cutsom.member.plateNum'), text: member.PlateNum },
    { label: translate('cutsom.member.petsInfo'), text: member.Pets },
  ],
})
