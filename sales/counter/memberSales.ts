import type { MemberRecord } from '@/controls/members/members'
import type { MemberQuery } from '@/controls/members/useMemberSearch'
import { $frame } from '@/core/backend/frame'
import { cardUseOf, type CardUsePage, type UsableCardKeys } from '@/core/navigation/cardUse'
import type { Code } from '@/core/values/codes'
import type { TextKey } from '@/core/language/textKeys'
import type { PageWith } from '@/core/shell/pages'

/** A member as a cashier finds one. */
export interface SaleMember extends MemberRecord, UsableCardKeys {
  Memo: string
  /** 1: this user may sell to members. */
  MemberConsume: Code
}

export const listSaleMembers = (query: MemberQuery) => $frame.getStdQueryData<SaleMember>('App_V2AllMember', query)

/** A page that sells to a member, with the keys of its button and its title. */
interface SaleAction {
  text: TextKey
  page: PageWith<'MemberID'>
  title: TextKey
  card?: Record<string, string | undefined>
}

const CARD_USE_TITLES: Record<CardUsePage, TextKey> = {
  order_card_consume_select_index: 'orderMemberSelect.page.selectCard',
  order_times_consume_index: 'orderMemberSelect.page.timesCardConsumption',
  order_debitcard_consume_index: 'orderMemberSelect.page.debitCardConsumption',
}

export function saleActionsFor(member: SaleMember): SaleAction[] {
  const cardUse = cardUseOf(member)
  return [
    {
      text: 'orderMemberSelect.actions.rechargeDebitCard',
      page: 'order_debitcard_add_index',
      title: 'orderMemberSelect.page.openDebitCard',
    },
    {
      text: 'orderMemberSelect.actions.openTimesCard',
      page: 'order_times_add_index',
      title: 'orderMemberSelect.page.openTimesCard',
    },
    {
      text: 'orderMemberSelect.actions.singleConsumption',
      page: 'order_outsider_add_index',
      title: 'orderMemberSelect.actions.singleConsumption',
    },
    ...(cardUse
      ? [{ text: 'orderMemberSelect.actions.consumeCard' as const, title: CARD_USE_TITLES[cardUse.page], ...cardUse }]
      : []),
  ]
}
