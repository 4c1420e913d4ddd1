import { isCode, type Code } from '../values/codes'

/** Any other role is an employee. */
export const ROLE = { owner: 1, manager: 2 } as const

/** The session as a rule. Without one, nobody has a role. */
type User = { roleID?: Code } | null | undefined

export const isOwner = (user: User) => isCode(user?.roleID, ROLE.owner)

/** The owner counts as a manager too. */
export const isManager = (user: User) => isCode(user?.roleID, ROLE.owner, ROLE.manager)

/** What an employee can be allowed to do. `$empPower.hasPower` tells whether the signed-in one is. */
export type Right =
  | 'IsSysMan'
  | 'IsViewAllOrder'
  | 'MemberConsume'
  | 'ModifyCommission'
  | 'ModifyDebitCardAmount'
  | 'ModifyDebitCardGiveGoods'
  | 'ModifyDebitCardGiveService'
  | 'ModifyGoodsServiceDebitTimesPrice'
  | 'ModifyMemberBirth'
  | 'ModifyMemberGrade'
  | 'ModifyMemberInfo'
  | 'ModifyOrderDate'
  | 'ModifyTimesContentGoods'
  | 'ModifyTimesContentService'
  | 'OutsiderConsume'
  | 'ReturnOrder'
  | 'Track'
  | 'ViewAllArrear'
  | 'ViewAllMember'
  | 'ViewCostPrice'
  | 'ViewMobile'
  | 'ViewStockAmount'
