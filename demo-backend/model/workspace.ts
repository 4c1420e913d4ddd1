import type { Flag } from './merchant'

export const OPPORTUNITY = { discovery: 0, paving: 1, mature: 2, won: 3, lost: 4, cancelled: 10 } as const

export interface OpportunityType {
  RowID: string
  TypeDesc: string
  /** 2: the merchant's own, which can be renamed. */
  Type: number
  /** 0: may be deleted. */
  HasDel: Flag
}

/** A sale that an employee hopes for. */
export interface Opportunity {
  PaperNO: string
  MemberID: string
  StoreID: string
  EmployeeID: string
  /** The types, by `RowID`. */
  types: string[]
  StatusType: (typeof OPPORTUNITY)[keyof typeof OPPORTUNITY]
  EstimatedAmount: number
  /** One note per stage, from 0 to 4. */
  memos: string[]
  /** When the stages 0 to 2 were reached; empty until then. */
  stageDates: string[]
  checks: { StatusType: number; CheckIndex: number; CreateDate: string }[]
  CreateDate: string
  LastUpdateDate: string
}

/** Written about a visit: a customer and a business day. */
export interface ServiceLog {
  MemberID: string
  ChargeDay: string
  StoreID: string
  EmployeeID: string
  Memo: string
  /** Escaped lists of addresses. */
  BeforePic: string
  AfterPic: string
  CreateDate: string
}

/** A customer to be asked, some days after a service, how it went. */
export interface FollowUp {
  /** The sale and its line. */
  PaperNO: string
  OrderIdx: number
  TrackDate: string
  StoreID: string
  EmployeeID: string
  /** The stage of the service's template, by its days after the sale. */
  TrackTemplateID: string
  Day: number
  /** Empty until it is done, as the note and the pictures. */
  FinishDate: string
  TrackMemo: string
  Pic: string
}

export interface WorkSummary {
  EmployeeID: string
  ChargeDay: string
  Content: string
  Content1: string
  Content2: string
  Content3: string
  LastUpdateTime: string
}

/** An item that employees write about in their summary of the day. */
export interface SummaryCaption {
  Caption: string
  Enabled: Flag
  MinLen: number
}

export interface WorkspacePart {
  opportunityTypes: OpportunityType[]
  opportunities: Opportunity[]
  serviceLogs: ServiceLog[]
  followUps: FollowUp[]
  workSummaries: WorkSummary[]
  /** Four, in the order of `Content` to `Content3`. */
  summaryCaptions: SummaryCaption[]
}

export const emptyWorkspace = (): WorkspacePart => ({
  opportunityTypes: [],
  opportunities: [],
  serviceLogs: [],
  followUps: [],
  workSummaries: [],
  summaryCaptions: [],
})
