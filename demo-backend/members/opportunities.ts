import type { OpportunityEntry } from '@/controls/opportunities/opportunities'
import { mobileFor } from '../access'
import { isAll, isSame } from '../filters'
import { OPPORTUNITY, type MerchantData, type Opportunity } from '../model'
import { answerQuery, type Caller } from '../server'
import { wordsOf } from '../words'
import { findMember } from './members'

const STAGE_NAMES: Record<Opportunity['StatusType'], [chinese: string, english: string]> = {
  [OPPORTUNITY.discovery]: ['发现需求', 'Needs identified'],
  [OPPORTUNITY.paving]: ['正在铺垫', 'Nurturing'],
  [OPPORTUNITY.mature]: ['铺垫成熟', 'Ready to close'],
  [OPPORTUNITY.won]: ['已成交', 'Won'],
  [OPPORTUNITY.lost]: ['未成交', 'Lost'],
  [OPPORTUNITY.cancelled]: ['已取消', 'Canceled'],
}

export const stageName = (data: MerchantData, stage: Opportunity['StatusType']) => wordsOf(data)(...STAGE_NAMES[stage])

export function opportunityRow(data: MerchantData, { employee }: Caller, opportunity: Opportunity): OpportunityEntry {
  const { PaperNO, MemberID, CreateDate, LastUpdateDate, EstimatedAmount, StatusType, types } = opportunity
  const { UserName, Mobile } = findMember(data, MemberID)
  const typeNames = data.opportunityTypes.filter(({ RowID }) => types.includes(RowID)).map(({ TypeDesc }) => TypeDesc)
  return {
    PaperNO,
    MemberID,
    UserName,
    Mobile: mobileFor(employee, Mobile),
    CreateDate,
    LastUpdateDate,
    EstimatedAmount,
    OPPTypeDesc: typeNames.join(', '),
    StatusTypeDesc: stageName(data, StatusType),
  }
}

/** The newest first. An opportunity passes the filter `OPPType` if it has any of the ticked types. */
export function ofTypes(opportunities: Opportunity[], OPPType: unknown) {
  const ticked = String(OPPType).split(',')
  return opportunities
    .filter(({ types }) => isAll(OPPType) || types.some((type) => ticked.includes(type)))
    .sort((a, b) => b.CreateDate.localeCompare(a.CreateDate))
}

answerQuery<OpportunityEntry>('App_V2MemberOpp', 'staff', ({ MemberID, OPPType }, data, caller) =>
  ofTypes(data.opportunities, OPPType)
    .filter((item) => isSame(item.MemberID, MemberID))
    .map((item) => opportunityRow(data, caller, item)),
)
