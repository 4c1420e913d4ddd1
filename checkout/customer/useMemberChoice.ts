import { openMemberPicker } from './memberPicker'
import { translate } from '@/core/language/language'
import { useShellEvent } from '@/core/shell/shell'
import type { Code } from '@/core/values/codes'
import { useBarButtons } from '@/core/composables/useBarButtons'

/** Whom a sale is for. */
export interface Customer {
  /** Missing for a walk-in customer. */
  MemberID?: Code | null
  UserName?: string
  Mobile?: string
}

/** Returns the function that lets the user choose a member, or add one. */
export function useMemberPicker(choose: (member: Customer) => unknown) {
  useShellEvent('select_member', choose)
  useShellEvent('addMemberAfter', choose)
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
  useBarButtons(() => [isShown() && { text: buttonText(customer()), run: openPicker }])
}
