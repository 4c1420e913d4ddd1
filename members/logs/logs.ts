import type { FollowUpContent, ServiceLogContent } from '@/controls/logs/logEditors'
import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'

/** What was written about one visit. The member and the day are its key. */
export interface ServiceLogForm extends ServiceLogContent {
  MemberID?: Code
  ChargeDay?: string
}

export interface ServiceLog extends Omit<ServiceLogForm, 'MemberID'> {
  ChargeDay: string
  CreateDate: string
  UserName: string
  NickName: string
  /** 1: a walk-in customer. */
  NonMember: Code
  NonMemberUserName: string
  NonMemberMobile: string
  EmployeeName: string
  /** The services of the visit, as one text. */
  RelContentDescAll: string
}

/** Identifies a follow-up and the order line that it follows. */
export interface TrackLogKey {
  PaperNO: Code
  EmployeeID: Code
  RelPaperNO: Code
  Idx: Code
  RelContentID: Code
  Type: Code
  TrackDate: string
}

export type TrackLogForm = Partial<TrackLogKey> & FollowUpContent

export const listServiceLogs = (query: { MemberID?: Code; start: number; length: number }) =>
  $frame.getStdQueryData<ServiceLog>('App_V2MemberServiceLog', query)

/** Only the logs of the last days can be changed, so the latest ones are enough. */
export const findServiceLog = async (MemberID: Code, ChargeDay: string) =>
  (await listServiceLogs({ MemberID, start: 0, length: 10 })).StdQuery.find((log) => log.ChargeDay === ChargeDay)

export const modifyServiceLog = (form: ServiceLogForm) => $frame.postBusiness('APP_MemberServiceLogModify', form)
export const modifyTrackLog = (form: TrackLogForm) => $frame.postBusiness('APP_MemberTrackLogModify', form)
