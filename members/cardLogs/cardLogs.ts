import { $frame } from '@/core/backend/frame'
import type { Pages } from '@/core/shell/pages'
import type { Code } from '@/core/values/codes'
import type { Amount } from '@/core/values/money'

/** What the entries of all card and package logs have in common. */
export interface LogEntry {
  RowID: Code
  /** The order that made the movement. `ChargeDay` and `MemberID` lead to it. */
  RelPaperNO: string
  ChargeDay: string
  MemberID: string
  CreateDate: string
  RelContentDesc: string
  EmpUserName: string
}

/** A use of a gift that came with a stored-value card. */
export interface GiftUse extends LogEntry {
  TagDesc: string
}

export interface PackageUse extends GiftUse {
  /** 2: there is no order to open. */
  Tag: Code
  Number: number
  Extracharge: Amount
}

/** A change of a stored-value card's balance. */
export interface BalanceChange extends LogEntry {
  /** 1 top-up, 2 redemption, 3 and 4 voided. */
  Type: Code
  TypeDesc: string
  Amount: Amount
  AfterAmount: Amount
}

type Paged<Query> = Query & { start: number; length: number }

export const listPackageUses = (query: Paged<Pages['member_times_log_index']>) =>
  $frame.getStdQueryData<PackageUse>('APP_V2MemberTimesConsumeLog', query)

export const listGiftUses = (query: Paged<Pages['member_debitcard_give_log_index']>) =>
  $frame.getStdQueryData<GiftUse>('APP_V2DebitCardGiveConsumeLog', query)

/** `Type` 3 asks for both kinds of voided entries. */
export const listBalanceChanges = (query: Paged<Pages['member_debitcard_log_index']> & { Type?: number }) =>
  $frame.getStdQueryData<BalanceChange>('APP_V2DebitCardConsumeLog', query)
