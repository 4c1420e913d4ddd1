import { $frame } from '@/core/backend/frame'
import type { Amount } from '@/core/values/money'
import type { Code } from '@/core/values/codes'

interface Card {
  CardID: Code
  CardDesc: string
  CreateDate: string
  SalePrice: Amount
  /** Of the last use; empty until then. */
  LastDay: string
}

export interface MemberDebitCard extends Card {
  CardIdx: Code
  Amount: Amount
}

export interface MemberTimesCard extends Card {
  /** The sale of the package. */
  PaperNO: string
  /** How it was bought. */
  BuyTypeDesc: string
}

export interface UsableCards {
  $1: MemberDebitCard[]
  $2: MemberTimesCard[]
  /** Packages that were given for nothing. */
  $4: MemberTimesCard[]
}

/** What a member can pay with or take uses from. */
export const listUsableCards = (MemberID: Code | undefined) =>
  $frame.getDataObjectData<UsableCards>('App_V2MemberCardSelectDos', { MemberID })
