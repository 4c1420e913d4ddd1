import type { Amount } from '@/core/values/money'

/** What the order lists tell about the customer of a visit, besides the name. */
export interface VisitCustomer {
  NickName: string
  NonMemberUserName: string
  NonMemberMobile: string
  IsNewMember: number
  /** The day of the visit before; empty for the first. */
  PrevChargeDay: string
  DebitCardBalance: Amount
}
