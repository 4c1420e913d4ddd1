import { expect, it } from 'vitest'
import { saleActionsFor, type SaleMember } from './memberSales'

const use = 'orderMemberSelect.actions.consumeCard'

it.each([
  {
    member: { CardsUsableTotal: 1, LastTimesID: '5001_88', LastDebitCardID: '4_2' },
    opens: { page: 'order_times_consume_index', card: { PaperNO: '5001', CardID: '88' } },
  },
  {
    member: { CardsUsableTotal: '1', LastTimesID: '', LastDebitCardID: '4_2' },
    opens: { page: 'order_debitcard_consume_index', card: { CardID: '4', CardIdx: '2' } },
  },
  {
    member: { CardsUsableTotal: 2, LastTimesID: '5001_88', LastDebitCardID: '' },
    opens: { page: 'order_card_consume_select_index' },
  },
])('takes from the card of $member', ({ member, opens }) => {
  expect(saleActionsFor(member as SaleMember).find(({ text }) => text === use)).toMatchObject(opens)
})
