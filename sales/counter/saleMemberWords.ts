import type { MemberWords } from '@/controls/members/memberWords'
import { translate } from '@/core/language/language'
import type { SaleMember } from './memberSales'

export const saleMemberWords = (member: SaleMember): MemberWords => ({
  initial: member.Mobile2?.slice(-2) || translate('orderMemberSelect.member.defaultInitial'),
  unnamed: translate('orderMemberSelect.member.unnamed'),
  birthday: translate('orderMemberSelect.member.birthday', { date: member.Birth }),
  contact:
    [member.Mobile2, member.MemberNO].filter(Boolean).join(' | ') || translate('orderMemberSelect.member.noMobile'),
  totalSpend: translate('orderMemberSelect.stats.totalConsumption'),
  visitCount: translate('orderMemberSelect.stats.visitCount'),
  balance: translate('orderMemberSelect.stats.remainingBalance'),
  sinceLastVisit: translate('orderMemberSelect.stats.timeSinceLastVisit'),
  noVisit: translate('orderMemberSelect.common.none'),
  notes: [
    { label: translate('orderMemberSelect.info.memo'), text: member.Memo },
    { label: translate('orderMemberSelect.info.plateNumber'), text: member.PlateNum },
    { label: translate('orderMemberSelect.info.pet'), text: member.Pets },
  ],
})
