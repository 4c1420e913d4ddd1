import type { OpportunityEntry } from '@/members/opportunities/opportunities'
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
    StatusTypeDesc: wordsOf(data)(...STAGE_NAMES[StatusType]),
  }
}

// An opportunity passes the filter if it has any of the ticked types.
answerQuery<OpportunityEntry>('App_V2MemberOpp', 'staff', ({ MemberID, OPPType }, data, caller) => {
  const ticked = String(OPPType).split(',')
  return data.opportunities
    .filter((item) => isSame(item.MemberID, MemberID))
    .filter(({ types }) => isAll(OPPType) || types.some((type) => ticked.includes(type)))
    .sort((a, b) => b.CreateDate.localeCompare(a.CreateDate))
    .map((item) => opportunityRow(data, caller, item))
})
