import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'
import type { Amount } from '@/core/values/money'

/** A sale that an employee hopes to make. */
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

/** `OPPType` holds type ids joined by commas, or nothing for all types. */
export const listOpportunities = (query: { MemberID: Code; OPPType: string; start: number; length: number }) =>
  $frame.getStdQueryData<OpportunityEntry>('App_V2MemberOpp', query)
