import { watchEffect } from 'vue'
import { openMemberPicker } from '@/checkout/customer/memberPicker'
import { translate } from '@/core/language/language'
import type { Code } from '@/core/backend/session'
import { getShell, useShellEvent } from '@/core/shell/shell'
import { barText } from '@/core/ui/windows'

/** Whom a sale is for. */
export interface Customer {
  /** Nothing for somebody who walks in. */
  MemberID?: Code | null
  UserName?: string
  Mobile?: string
}

/** Answers the function that lets the user choose a member, or add one. */
export function useMemberPicker(choose: (member: Customer) => unknown) {
  useShellEvent<Customer>('select_member', choose)
  useShellEvent<Customer>('addMemberAfter', choose)
  return openMemberPicker
}

const LONGEST_NAME = 6

function buttonText({ MemberID, UserName, Mobile }: Customer) {
  if (!MemberID) return translate('orderCore002.common.selectMember')
  const letters = Array.from(UserName ?? '')
  const name = letters.length > LONGEST_NAME ? `${letters.slice(0, LONGEST_NAME).join('')}...` : letters.join('')
  return `${name}\r\n${Mobile ?? ''}`
}

/** The button at the top right lets the user choose the member, and names the one who is chosen. */
export function useMemberButton(customer: () => Customer, choose: (member: Customer) => unknown, isShown = () => true) {
  const openPicker = useMemberPicker(choose)
  watchEffect(() => {
    const rightButtons = isShown() ? [barText(buttonText(customer()))] : []
    getShell()?.bar.set({ navigationBar: { rightButtons } })
  })
  useShellEvent('navitembtn', (_value, { type }) => type === 'right' && isShown() && openPicker())
}
