import { isCode, type Code } from '@/core/values/codes'

/** The customer of a visit. Any of the names may be empty. */
export interface Visitor {
  /** 1 for a walk-in customer. */
  NonMember?: Code | null
  UserName?: string | null
  NickName?: string | null
  NonMemberUserName?: string | null
  NonMemberMobile?: string | null
}

export const isWalkIn = ({ NonMember }: Visitor) => isCode(NonMember, 1)

/** Returns the name and nickname for the head of a `LogCard`. A walk-in customer is told apart by the mobile number. */
export function headOf(visitor: Visitor) {
  const { UserName, NickName, NonMemberUserName, NonMemberMobile } = visitor
  return isWalkIn(visitor)
    ? { name: [UserName, NonMemberUserName, NonMemberMobile].filter(Boolean).join('-') }
    : { name: UserName ?? '', nickname: NickName }
}
