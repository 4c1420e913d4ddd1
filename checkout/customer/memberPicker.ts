import { translate } from '@/core/language/language'
import { openWin } from '@/core/ui/windows'

/** Opens the member picker. The result arrives as `select_member`, or as `addMemberAfter` for a new member. */
export const openMemberPicker = () =>
  openWin({
    name: 'cutsom_member_select_plus',
    title: translate('toolbar.selectMember'),
    pageParam: { MemberAddPageAddDebitCard: '0', MemberConsume: 0, addAfterCallback: 1 },
  })
