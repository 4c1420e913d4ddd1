import { $frame } from '@/core/backend/frame'
import type { Amount } from '@/core/values/money'
import { sendEvent } from '@/core/shell/shell'
import { closeWindow } from '@/core/ui/windows'
import type { MemberQuery } from './useMemberSearch'

/** A member as the lists show one, and as the pickers hand one on. */
export interface MemberRecord {
  MemberID: string
  UserName: string
  Mobile: string
  /** The mobile number as lists show it. */
  Mobile2: string
  MemberNO: string
  Birth: string
  Total_PayAmount: Amount
  /** The number of visits. */
  Day_Number: number
  DebitCard_Balance: Amount
  /** The time of the last visit. */
  LastDay_CreateDate: string
  PlateNum: string
  Pets: string
}

export const listMembers = (query: MemberQuery) => $frame.getStdQueryData<MemberRecord>('App_V2AllMember', query)

/** Sends the member to the page that opened the picker, and closes the picker. */
export function pickMember(member: MemberRecord) {
  sendEvent('select_member', member)
  void closeWindow()
}
