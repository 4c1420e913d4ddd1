import { CATEGORY } from '@/controls/categories/categories'
import type { Code } from '@/core/values/codes'
import type { Amount } from '@/core/values/money'
import type { Categorized, Followed, WorkCommissionSetting } from '../fields/fieldValues'
import type { ServiceForm, ServiceRecord } from './services'

/** The `Type` of the follow-up templates of services. */
export const SERVICE_FOLLOW_UPS = 2

/** What the service editor changes. Each commission is one value with its type, as its field takes it. */
export interface ServiceDraft extends Categorized {
  ProjectDesc: string
  FirstPrice: Amount
  Price: Amount
  WorkCommission: WorkCommissionSetting
  AssignWorkCommission: WorkCommissionSetting
  Track: Followed
  CalcATV: number
  IsReserve: number
  Minute: Amount
  SaleTag?: Code
}

/** The fields that belong to one service alone, and that "Add another" therefore resets. */
export const ownFields = () => ({ ProjectDesc: '', FirstPrice: 0, Price: 0 })

export const blankService = (): ServiceDraft => ({
  ...ownFields(),
  CateType: CATEGORY.services,
  WorkCommission: { WorkCommission: 100, WorkCommissionType: 4 },
  AssignWorkCommission: { WorkCommission: 100, WorkCommissionType: 4 },
  Track: { TrackType: SERVICE_FOLLOW_UPS },
  CalcATV: 1,
  IsReserve: 0,
  Minute: 0,
})

export const serviceDraftOf = (record: ServiceRecord): ServiceDraft => ({
  ProjectDesc: record.ProjectDesc,
  CateType: CATEGORY.services,
  CateNO: record.CateNO,
  CateDesc: record.CateDesc,
  FirstPrice: record.FirstPrice ?? 0,
  Price: record.Price ?? 0,
  WorkCommission: { WorkCommission: record.WorkCommission, WorkCommissionType: record.WorkCommissionType },
  AssignWorkCommission: {
    WorkCommission: record.AssignWorkCommission,
    WorkCommissionType: record.AssignWorkCommissionType,
  },
  Track: {
    TrackType: SERVICE_FOLLOW_UPS,
    TrackTemplateID: record.TrackTemplateID,
    TrackTemplateDesc: record.TrackTemplateDesc,
  },
  CalcATV: Number(record.CalcATV),
  IsReserve: Number(record.IsReserve),
  Minute: record.Minute ?? 0,
  SaleTag: record.SaleTag,
})

export const serviceFormOf = (draft: ServiceDraft): Omit<ServiceForm, 'UpdateFlag' | 'ProjectID'> => ({
  ProjectDesc: draft.ProjectDesc,
  CateNO: draft.CateNO,
  FirstPrice: draft.FirstPrice,
  Price: draft.Price,
  ...draft.WorkCommission,
  AssignWorkCommission: draft.AssignWorkCommission.WorkCommission,
  AssignWorkCommissionType: draft.AssignWorkCommission.WorkCommissionType,
  TrackTemplateID: draft.Track.TrackTemplateID,
  CalcATV: draft.CalcATV,
  IsReserve: draft.IsReserve,
  // Only a service that customers book online needs a length.
  Minute: draft.Minute || 0,
})
