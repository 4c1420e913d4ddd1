import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'
import type { Amount } from '@/core/values/money'

/** What a category holds. */
export const CATEGORY = { goods: 1, services: 2, packages: 3, cards: 4, tableAreas: 13 } as const

export interface CategoryRecord {
  CateNO: Code
  CateDesc: string
  /** Services only: the days without a visit after which a follow-up is due. Empty or 0 means never. */
  RemindDay?: Code | null
  /** Lower numbers come first. */
  OrderIdx?: Amount
}

export interface CategoryForm extends Pick<CategoryRecord, 'CateDesc' | 'RemindDay'> {
  UpdateFlag: 'I' | 'U'
  CateNO?: Code
  Type?: Code
  StoreID: Code
}

export interface CategoryOrderForm {
  Type: Code
  CateNO: Code[]
  OrderIdx: number[]
}

export async function listCategories(Type?: Code, StoreID?: Code) {
  const result = await $frame.getStdQueryData<CategoryRecord>('APP_V2MCate', { Type, StoreID })
  return result?.StdQuery ?? []
}

export const loadCategory = (key: Pick<CategoryForm, 'CateNO' | 'Type' | 'StoreID'>) =>
  $frame.getDataObjectData<CategoryRecord>('APP_V2MCate', key)

export const saveCategory = (form: CategoryForm) => $frame.postBusiness('APP_V2MCateModify', form)

export const deleteCategory = (CateNO?: Code, CateType?: Code) =>
  $frame.postBusiness('GoodsCateDel', { UpdateFlag: 'D', CateNO, CateType })

export const saveCategoryOrder = (form: CategoryOrderForm) => $frame.postBusiness('APP_CateBatchIdx', form, false)
