import { $frame } from '@/core/backend/frame'
import { currentSession } from '@/core/backend/session'
import type { Code } from '@/core/values/codes'
import type { DateRange } from '@/core/values/dateRanges'
import type { Amount } from '@/core/values/money'

/** An employee's figures of a period. Counts may come as texts, so read them with `readCount`. */
export interface RankingRecord {
  RowID?: Code
  EmployeeID?: Code
  UserName: string
  MemberCount: Code
  NonMemberCount: Code
  /** Customers who topped up a card for the first time. The backend spells it so. */
  FristDebitCardMember: Code
  Qtys: Code
  AVGPrice: Amount
  /** Cash commission. Only managers get that of others, as the one for each item. */
  Cash?: Amount
  WorkCommissionItem?: Amount
  /** Sales and labour performance. */
  SaleCommission3_4: Amount
  WorkCommission3_4: Amount
}

/** The workspace and the reports each have their own words for the ranking. */
export type RankingLabel =
  | 'unnamedEmployee'
  | 'totalCustomers'
  | 'memberNonMember'
  | 'newCustomer'
  | 'itemTimes'
  | 'atv'
  | 'firstSavings'
  | 'cashCommission'
  | 'itemCommission'
  | 'salesPerformance'
  | 'workPerformance'

export interface RankingWords {
  text: (label: RankingLabel) => string
  people: (count: number) => string
}

/** The current store's employees, in the order in which the backend ranks them. */
export async function listRanking([beginDate, endDate]: DateRange, start: number, length: number) {
  const query = { StoreID: currentSession().storeID, beginDate, endDate, start, length }
  const { StdQuery } = await $frame.getStdQueryData<RankingRecord>('App_V2Top', query)
  return (StdQuery ?? []).map((record, index) => ({
    ...record,
    key: record.RowID || record.EmployeeID || `#${start + index}`,
  }))
}
