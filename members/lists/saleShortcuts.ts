/*
 * Builds the entries that open the sale pages for one member, each with a translated text and a
 * `run` that passes the member's id and name on.
 */
import { textsOf } from '@/core/language/language'
import { openTabLayout } from '@/core/ui/windows'
import type { ListedMember } from './listedMembers'

const SHORTCUTS = [
  { name: 'order_debitcard_add_index', text: 'recharge', title: 'openDebitCardTitle' },
  { name: 'order_times_add_index', text: 'openTimesCard', title: 'openTimesCardTitle' },
  { name: 'order_outsider_add_index', text: 'singlePurchase', title: 'singlePurchaseTitle' },
  { name: 'order_card_consume_select_index', text: 'consumeCard', title: 'selectCardTitle' },
] as const

const t = textsOf('member')

/**
 * With `noSwipeBack`, only `order_outsider_add_index` still opens with `slidBackEnabled` true;
 * without it, all four pages do.
 */
export const saleShortcuts = ({ MemberID, UserName }: ListedMember, noSwipeBack = false) =>
  SHORTCUTS.map(({ name, text, title }) => ({
    text: t(text),
    run: () =>
      openTabLayout({
        name,
        title: t(title, { name: UserName || t('unnamed') }),
        pageParam: { MemberID, UserName },
        slidBackEnabled: !noSwipeBack || name === 'order_outsider_add_index',
      }),
  }))
