import type { MemberRecord } from '@/controls/members/members'
import type { MemberQuery } from '@/controls/members/useMemberSearch'
import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/backend/session'

/** A member as a cashier finds one. */
export interface SaleMember extends MemberRecord {
  Memo: string
  /** 1: this user may sell to members. */
  MemberConsume: Code
  CardsUsableTotal: Code
  /** The latest package, as its order and its card joined by "_", and the latest stored-value card, as card and tier. */
  LastTimesID: string
  LastDebitCardID: string
}

export const listSaleMembers = (query: MemberQuery) => $frame.getStdQueryData<SaleMember>('App_V2AllMember', query)

/** A page that sells to a member, with the keys of its button and its title. */
interface SaleAction {
  text: string
  page: string
  title: string
  card?: Record<string, string | undefined>
}

/** With one usable card it is known which one is taken from, else the user chooses. */
function cardUseOf({
  CardsUsableTotal,
  LastTimesID,
  LastDebitCardID,
}: SaleMember): Omit<SaleAction, 'text'> | undefined {
  if (String(CardsUsableTotal) !== '1') {
    return { page: 'order_card_consume_select_index', title: 'orderMemberSelect.page.selectCard' }
  }
  if (LastTimesID) {
    const [PaperNO, CardID] = LastTimesID.split('_')
    const title = 'orderMemberSelect.page.timesCardConsumption'
    return { page: 'order_times_consume_index', title, card: { PaperNO, CardID } }
  }
  if (LastDebitCardID) {
    const [CardID, CardIdx] = LastDebitCardID.split('_')
    const title = 'orderMemberSelect.page.debitCardConsumption'
    return { page: 'order_debitcard_consume_index', title, card: { CardID, CardIdx } }
  }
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
    ...(cardUse ? [{ text: 'orderMemberSelect.actions.consumeCard', ...cardUse }] : []),
  ]
}
