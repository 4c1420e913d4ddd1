import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'

/** The `Type` of the units of goods. */
export const GOODS_SPECS = 0

/** A unit in which goods are counted. */
export interface SpecRecord {
  SpecNO: Code
  SpecDesc: string
}

export type SpecForm =
  { UpdateFlag: 'I' | 'U'; SpecNO?: Code; SpecDesc: string; Type?: Code } | { UpdateFlag: 'D'; SpecNO?: Code }

export const listSpecs = (Type?: Code) => $frame.getStdQueryData<SpecRecord>('APP_V2MSpec', { Type })

export const loadSpec = (SpecNO?: Code) => $frame.getDataObjectData<SpecRecord>('APP_V2MSpec', { SpecNO })

export const modifySpec = (form: SpecForm) => $frame.postBusiness('APP_V2MSpecModify', form)
