/*
 * Chooses and runs the step that follows once a member was added. `leadOn` takes the first
 * condition that holds and hands over to one of the helpers above it. The helpers use the
 * backend's answer for ids and what was posted for amounts and most names. Whichever helper runs,
 * it ends by calling `closeWindow`.
 */
import { textsOf } from '@/core/language/language'
import { $reloadPage } from '@/core/navigation/reloadPage'
import { $pay } from '@/core/orders/pay'
import { getShell, sendEvent } from '@/core/shell/shell'
import { alert } from '@/core/ui/dialogs'
import { closeWindow, openTabLayout } from '@/core/ui/windows'
import { isCode } from '@/core/values/codes'
import type { AddedMember, NewMember } from './memberRecord'

const text = textsOf('memberCore001')

async function collectByQrCode({ OrderPaperNO }: AddedMember) {
  await $pay.openReverseScanPage(OrderPaperNO, false)
  await closeWindow(1000)
}

async function handBack({ MemberID }: AddedMember, { UserName, Mobile }: NewMember) {
  // The event needs both sources: the id exists only in the backend's answer, the mobile only in
  // what was posted.
  sendEvent('addMemberAfter', { UserName, Mobile, MemberID })
  getShell()?.windows.close('cutsom_member_select_plus')
  await closeWindow()
}

async function redeemNewCard({ MemberID, LastDebitCardID }: AddedMember, { UserName }: NewMember) {
  // Not awaited, so the message appears without waiting for the order list.
  void $reloadPage.orderList()
  await alert({ msg: text('message.depositSuccess', { memberName: UserName }) })
  // For example, "12_3" gives the `CardID` "12" and the `CardIdx` "3".
  const [CardID, CardIdx] = LastDebitCardID.split('_')
  openTabLayout({
    name: 'order_debitcard_consume_index',
    title: text('title.debitConsume'),
    pageParam: { CardID, CardIdx, MemberID, UserName },
  })
  await closeWindow(1500)
}

/**
 * The keys are the positions of the buttons in `offerSale`, counted from 1, where 2 is cancel.
 * Moving a button there means changing its key here.
 */
const SALES_BY_BUTTON = {
  1: { name: 'order_debitcard_add_index', title: 'title.openDebit' },
  3: { name: 'order_times_add_index', title: 'title.openTimes' },
} as const

async function offerSale({ MemberID, UserName }: AddedMember) {
  const answer = await getShell()?.ui.confirm({
    title: text('message.notice'),
    msg: text('message.openCardPrompt'),
    buttons: [text('message.openDebit'), text('action.cancel'), text('message.openTimes')],
  })
  // Without a shell there is no answer, which closes the page just as cancel does.
  if (answer?.button !== 1 && answer?.button !== 3) return closeWindow()
  const { name, title } = SALES_BY_BUTTON[answer.button]
  openTabLayout({ name, title: text(title, { memberName: UserName }), pageParam: { MemberID, UserName } })
  await closeWindow(1500)
}

/** Leads to the next step with a member who was just added. If there is none, the page stays open. */
export function leadOn(added: AddedMember, posted: NewMember, { isAwaited }: { isAwaited: boolean }) {
  // The order matters: a top-up of 100 with 40 in `qrcode` also has a `DebitAmount`, but must go
  // to the scan page first.
  if (posted.qrcode) return collectByQrCode(added)
  if (isAwaited) return handBack(added, posted)
  if (posted.DebitAmount) return redeemNewCard(added, posted)
  if (isCode(added.MemberConsume, 1)) return offerSale(added)
}
