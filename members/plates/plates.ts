/*
 * Reads a member's plates as plain strings and posts them back as one list.
 */
import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'

export interface StoredPlates {
  $1: Array<{ Value: string }>
}

export interface PlatesForm {
  MemberID?: Code
  /** All plates of the member: they replace the stored ones. */
  Value: string[]
}

/**
 * To change one plate, edit the list returned here and post all of it.
 */
export async function loadPlates(MemberID?: Code) {
  const { $1 } = await $frame.getDataObjectData<StoredPlates>('APP_V2MemberDetailPlatenum', { MemberID })
  return $1.map(({ Value }) => Value)
}

export const modifyPlates = (form: PlatesForm) => $frame.postBusiness('APP_V2MemberPlatenumModify', form)
