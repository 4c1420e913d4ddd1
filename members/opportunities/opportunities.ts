import type { OpportunityEntry } from '@/controls/opportunities/opportunities'
import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'

/** `OPPType` holds type ids joined by commas, or nothing for all types. */
export const listOpportunities = (query: { MemberID: Code; OPPType: string; start: number; length: number }) =>
  $frame.getStdQueryData<OpportunityEntry>('App_V2MemberOpp', query)
