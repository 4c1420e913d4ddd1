import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'

export interface ReminderNote {
  MemberID: Code
  RemindMemo: string
}

export interface NextReminder extends ReminderNote {
  /** "YYYY-MM-DD". */
  RemindDate: string
}

export const remindLater = (reminder: NextReminder) => $frame.postBusiness('App_V2MemberNextReserve', reminder)

export const stopReminding = (note: ReminderNote) => $frame.postBusiness('App_V2MemberNoReserve', note)
