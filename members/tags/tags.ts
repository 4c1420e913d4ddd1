import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'

interface CategoryName {
  CateNO: Code
  CateDesc: string
  /** A help text, or empty. */
  CateTips: string
}

export interface TopCategory extends CategoryName {
  /** How many of the category's tags the member has, and how many there are. */
  MemberTagCount: number
  AllTagCount: number
}

/** A tag that the member has, or the value of a category: then `TagNO` is the category's number. */
export interface MemberTag extends Omit<Category, 'CateTips'> {
  TagNO: Code
  TagDesc: string
  /** The top-level category. */
  CateUpNO: Code
}

export interface Category extends CategoryName {
  /** Read it with `kindOf`. */
  MemberTagType: Code
  /** The member's date, text or picture address. */
  MemberTagMemo: string | null
}

export interface Tag {
  TagNO: Code
  TagDesc: string
  TagTips: string
  CateNO: Code
  HasCheck: Code | boolean
}

export interface Portrait {
  $1: TopCategory[]
  $2: MemberTag[]
}

export interface CategoryTags {
  $1: Category[]
  $2: Tag[]
}

export interface TickForm {
  MemberID?: Code
  TagNO: Code
  UpdateFlag: 'I' | 'D'
}

export interface ValueForm {
  MemberID?: Code
  /** The number of the category. */
  TagNO: Code
  MemberTagType: 2 | 3 | 4
  MemberTagMemo?: string
  UpdateFlag?: 'I' | 'D'
}

export const loadPortrait = (MemberID?: Code) => $frame.getDataObjectData<Portrait>('APP_V2MemberTags', { MemberID })

export const loadCategoryTags = (MemberID?: Code, CateNO?: Code) =>
  $frame.getDataObjectData<CategoryTags>('APP_V2MemberCateTags', { MemberID, CateNO })

export const modifyTick = (form: TickForm) => $frame.postBusiness('APP_V2MemberTagsModify', form)
export const modifyValue = (form: ValueForm) => $frame.postBusiness('APP_V2MemberTags34Modify', form)
