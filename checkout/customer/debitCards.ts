import { $frame } from '@/core/backend/frame'
import type { Amount } from '@/core/values/money'
import type { Code } from '@/core/values/codes'

/** A stored-value card of a member. */
export interface DebitCard {
  CardID: Code
  /** The card's tier. */
  Idx: Code
  CardDesc: string
  /** The remaining balance. */
  Amount: Amount
}

export async function listDebitCards(MemberID: Code) {
  const { StdQuery: cards } = await $frame.getStdQueryData<DebitCard>('APP_MemberDebitCard', { MemberID })
  return cards
}
