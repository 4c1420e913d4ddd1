import { $frame } from '@/core/backend/frame'
import { translate } from '@/core/language/language'
import { barText, openTabLayout } from '@/core/ui/windows'
import type { Code } from '@/core/values/codes'
import type { Amount } from '@/core/values/money'
import type { MemberRecord } from '@/controls/members/members'

/** A sale that an employee hopes to make, as the lists show it. */
export interface OpportunityEntry {
  PaperNO: string
  MemberID: string
  UserName: string
  Mobile: string
  CreateDate: string
  LastUpdateDate: string
  /** The names of all its types. */
  OPPTypeDesc: string
  EstimatedAmount: Amount
  /** The name of its stage. */
  StatusTypeDesc: string
}

export interface OpportunityTypeRecord {
  RowID: Code
  TypeDesc: string
  /** 2: the merchant's own, which can be renamed. */
  Type: Code
  /** 0: it may be deleted. */
  HasDel: Code
}

/** The ticked types by their `RowID`. */
export type TypeSelection = Record<string, OpportunityTypeRecord>

export type TypeChange =
  | { UpdateFlag: 'I'; OPPTypeDesc: string }
  | { UpdateFlag: 'U'; OPPTypeNO: Code; OPPTypeDesc: string }
  | { UpdateFlag: 'D'; OPPTypeNO: Code }

export const listOpportunityTypes = () => $frame.getStdQueryData<OpportunityTypeRecord>('App_V2OpportunityType')

export const changeOpportunityType = (change: TypeChange) => $frame.postBusiness('App_V2OpportunityTypeM', change)

export const listOpportunityMembers = (query: { Mobile: string; start: number; length: number }) =>
  $frame.getStdQueryData<MemberRecord>('App_V2OpportunityMemberSelect', query)

export const customerOf = ({ UserName }: Pick<OpportunityEntry, 'UserName'>) =>
  UserName || translate('cutsom.member.unnamed')

export const openOpportunity = (
  { MemberID, PaperNO }: OpportunityEntry,
  title: string,
  cancelText = translate('common.cancel'),
) =>
  openTabLayout({
    name: 'worker_opportunity_detail',
    title,
    pageParam: { MemberID, PaperNO },
    navigationBar: { rightButtons: [barText(cancelText)] },
  })
