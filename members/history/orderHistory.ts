import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'
import { arrangeVisits, type HistoryPage } from './visits'

/** One page of a member's visits, the latest first. Without a member there are none. */
export async function listMemberVisits(MemberID: Code | undefined, start: number, length: number) {
  if (!MemberID) return []
  const page = await $frame.getDataObjectData<HistoryPage>('App_MemberOrderList_v3', { MemberID, start, length })
  return arrangeVisits(page)
}
