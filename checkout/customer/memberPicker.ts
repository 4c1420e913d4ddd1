import { openWin } from '@/core/ui/windows'

/** Lets the user choose a member, or add one: `select_member` or `addMemberAfter` tells who it is. */
export const openMemberPicker = () =>
  openWin({
    name: 'cutsom_member_select_plus',
    pageParam: { MemberAddPageAddDebitCard: '0', MemberConsume: 0, addAfterCallback: 1 },
  })
