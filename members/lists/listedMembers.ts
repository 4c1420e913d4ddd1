import type { MemberRecord } from '@/controls/members/members'
import type { MemberQuery } from '@/controls/members/useMemberSearch'
import { $frame, type QueryResult } from '@/core/backend/frame'
import { $config } from '@/core/merchant/merchantConfig'
import type { Code } from '@/core/values/codes'
import type { Amount } from '@/core/values/money'

/** A member in one of the member lists. Each list sends only the optional fields that it shows. */
export interface ListedMember extends MemberRecord {
  /** 1: this user may sell to members. */
  MemberConsume?: Code | null
  /** Whole days since the last visit. */
  LastDay_NowDay?: number | null
  /** What the member had at the last visit, and what it cost. */
  LastDay_Consume_Text?: string | null
  LastDay_Consume_Amount?: Amount
  /** The average spend per visit. */
  ATV?: Amount
  /** The services that are due again. */
  CateToDay?: string | null
  /** The average number of days between two visits. */
  Day_Number_Avg?: number | null
  RemindDate?: string | null
  RemindMemo?: string | null
}

/** The public pool names the birthday differently. */
export type PoolMember = Omit<ListedMember, 'Birth'> & { BirthDay: string }

export interface Warning {
  /** A member is due for a top-up when the balance is below this many average visits. */
  ATVMultiple: Amount
}

export type Targets = Warning & { $1?: ListedMember[] | null }

const listOf = (name: string) => (query: MemberQuery) => $frame.getStdQueryData<ListedMember>(name, query)

export const listOwnMembers = listOf('App_V2MineMember')
export const listDueReminders = listOf('App_V2RemindMember')
export const listDueInvitations = listOf('App_V2RemindWorkMember')
export const listLapsedMembers = listOf('App_V2RemindDayMember')

export async function listPoolMembers(query: MemberQuery): Promise<ListedMember[]> {
  const { StdQuery: members } = await $frame.getStdQueryData<PoolMember>('App_V2SeasMember', query)
  return members.map((member) => ({ ...member, Birth: member.BirthDay }))
}

/** The reply has no row count, so the list ends at the first short page. */
export async function listTopUpTargets(query: MemberQuery): Promise<QueryResult<ListedMember, Warning>> {
  const { $1, ATVMultiple } = await $frame.getDataObjectData<Targets>('App_V2TargetMember', query)
  return { StdQuery: $1 ?? [], StdQuerySum: { RowsCount: Infinity, ATVMultiple } }
}

export async function saveATVMultiple(multiple: string) {
  await $frame.postBusiness('PC_MerchantConfigModify', { Code: ['ATVMultiple'], Value: [multiple] })
  $config.clearConfig()
}
