import { isWalkIn, type Visitor } from '@/controls/logs/visitors'

/** What to call a customer who has no name. */
export interface Unnamed {
  walkIn: string
  member: string
}

/** Returns the customer's name on a written log. A walk-in customer without a name goes by the mobile number. */
export const nameOnLog = (log: Visitor & { MemberUserName?: string | null }, unnamed: Unnamed) =>
  isWalkIn(log)
    ? log.NonMemberUserName || log.NonMemberMobile || unnamed.walkIn
    : log.MemberUserName || log.UserName || unnamed.member
