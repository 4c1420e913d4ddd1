import { sendEvent } from '@/core/shell/shell'

/** Reloads the lists of members who are due, and the badges that count them. */
export function announceReminder() {
  sendEvent('reload_home_badge')
  sendEvent('reload_MemberDetail')
}
