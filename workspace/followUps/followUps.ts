import type { FollowUpContent } from '@/controls/logs/logEditors'
import type { Visitor } from '@/controls/logs/visitors'
import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'
import type { DayRange } from '@/core/values/dateRanges'
import type { Amount } from '@/core/values/money'
import type { EscapedPictureList } from '@/core/values/percentEscape'
import {
  queryMissing,
  queryStore,
  type LogQuery,
  type MissingCount,
  type MissingQuery,
  type Paging,
} from '../logs/logs'

/** An order can fall due on several days, so it takes both to identify a follow-up. */
export interface FollowUpKey {
  PaperNO: string
  TrackDate: string
}

export interface DueFollowUp extends FollowUpKey {
  UserName: string
  /** Not empty for a walk-in customer. */
  NonMemberUserName: string
  NonMemberMobile: string
  ConsumeAmount: Amount
  /** The number of services in the order. */
  ConsumeNumber: number
}

/** A service of the order that is followed up. */
export interface FollowUpLine {
  RelContentName: string
  SalePrice: Amount
  CardDesc: string
  Employees: string
  /** The stage that is due, in days after the sale. Absent if this service has none due. */
  Day?: Code | null
  TrackTemplateContent?: string | null
  NonMemberTrackTemplateContent?: string | null
}

export interface FollowUpDetail extends Omit<DueFollowUp, 'PaperNO'> {
  MemberID: Code
  /** 1 for a member. */
  IsMember: Code
  /** How the store addresses the member. */
  NickName?: string | null
  /** 1 if completing the follow-up takes a picture as evidence. */
  ServiceTrackLogImg: Code
  /** How the signed-in employee signs a message. */
  EmployeeNickName?: string | null
  MerchantDesc?: string | null
  StoreDesc?: string | null
  StoreTel?: string | null
  $1: FollowUpLine[]
}

/** One stage of one service, done or not. */
export interface FollowUpEntry extends Visitor {
  RowID?: Code
  MemberUserName?: string
  ConsumeAmount: Amount
  RelContentDesc: string
  Day: Code
  TrackDate?: string
  /** Empty until the follow-up is done. */
  FinishDate?: string
  EmpUserName?: string
  Pic?: EscapedPictureList
}

/** A follow-up that an employee has not done. */
export interface MissingFollowUp extends Partial<FollowUpKey> {
  RowID?: Code
  ChargeDay?: string
  IsMember: Code
  MemberID?: Code
  MemberUserName?: string
  NonMemberUserName?: string | null
  NonMemberMobile?: string | null
  RelContentDesc?: string
}

export type HistoryCustomer = Partial<Pick<FollowUpDetail, 'IsMember' | 'MemberID' | 'NonMemberMobile'>>

export type Completion = Partial<FollowUpKey> & FollowUpContent

export const listDueFollowUps = (query: Paging & DayRange) =>
  $frame.getStdQueryData<DueFollowUp>('App_V2TrackLogOrder', query)

export const loadFollowUp = (key: Partial<FollowUpKey>) =>
  $frame.getDataObjectData<FollowUpDetail>('App_V2TrackLogOrderDtl', key)

export const finishFollowUp = (completion: Completion) => $frame.postBusiness('App_V2TrackFinish', completion)

export const modifyNickname = (MemberID: Code, NickName: string) =>
  $frame.postBusiness('App_V2ModifyMember', { NickName, MemberID })

export async function listHistory(query: HistoryCustomer & Paging) {
  return (await $frame.getStdQueryData<FollowUpEntry>('App_V2TrackLogHistory', query)).StdQuery ?? []
}

export const listEntries = (query: LogQuery) => queryStore<FollowUpEntry>('PC_TrackLog', query)

export const countMissingFollowUps = (days: DayRange) => queryStore<MissingCount>('App_V2TrackLogReport', days)

export const listMissingFollowUps = (query: MissingQuery) =>
  queryMissing<MissingFollowUp>('App_V2TrackLogReportDtl', { ...query, TrackEmployeeID: query.EmployeeID })
