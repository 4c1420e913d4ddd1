import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'
import type { Amount } from '@/core/values/money'

export interface TrackTemplateRow {
  TrackTemplateID: Code
  TrackTemplateDesc: string
}

/** What to tell a member or a guest, a number of days after the sale. */
export interface TrackStage {
  Day: Amount
  Content: string
  NonMemberContent: string
}

export interface TrackTemplateRecord {
  TrackTemplateDesc: string
  $1?: TrackStage[] | null
}

export interface TrackForm {
  UpdateFlag: 'I' | 'U' | 'D'
  TrackTemplateID?: Code
  TrackTemplateDesc?: string
  Day?: Amount[]
  Content?: string[]
  NonMemberContent?: string[]
}

export const listTracks = (Type?: Code) => $frame.getStdQueryData<TrackTemplateRow>('APP_V2Track', { Type })

export const loadTrack = (TrackTemplateID?: Code, Type?: Code) =>
  $frame.getDataObjectData<TrackTemplateRecord>('APP_V2MTrack', { TrackTemplateID, Type })

export const modifyTrack = (form: TrackForm) => $frame.postBusiness('APP_V2TrackModify', form)
