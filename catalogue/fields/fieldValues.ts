import type { Amount } from '@/core/values/money'
import type { Code } from '@/core/values/codes'

export interface Categorized {
  /** The kind of records that the category is for. */
  CateType: Code
  CateNO?: Code
  CateDesc?: string
}

export interface Specified {
  SpecType: Code
  /** A quantity, as 500, and its unit. */
  Spec: { Spec: string; SpecDesc: string }
}

export interface Followed {
  TrackType: Code
  TrackTemplateID?: Code
  TrackTemplateDesc?: string
}

export interface SaleCommissionSetting {
  SaleCommission: Amount
  SaleCommissionType: Code
}

export interface WorkCommissionSetting {
  WorkCommission: Amount
  WorkCommissionType: Code
}
