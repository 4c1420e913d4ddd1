import { translate } from '@/core/language/language'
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
  /** Labelled lines below the figures. Those without a text are left out. */
  notes?: Array<{ label: string; text: string | null | undefined }>
}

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
