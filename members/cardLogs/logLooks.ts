/*
 * Decides how entries of the card and package logs look, and whether they lead to an order.
 * Package uses fall back on the look of gift uses, while balance changes are told apart by their
 * type.
 */
import type { TextKey } from '@/core/language/textKeys'
import { isCode } from '@/core/values/codes'
import type { BalanceChange, GiftUse, PackageUse } from './cardLogs'

/** How a log entry is marked, and whether a tap opens its order. */
export interface LogLook {
  tag: string
  tone: 'neutral' | 'theme' | 'success' | 'danger'
  hasOrder: boolean
  watermark?: TextKey
}

export const giftUseLook = ({ TagDesc }: Pick<GiftUse, 'TagDesc'>): LogLook => ({
  tag: TagDesc,
  tone: 'neutral',
  hasOrder: true,
})

export const packageUseLook = (use: Pick<PackageUse, 'Tag' | 'TagDesc'>): LogLook =>
  isCode(use.Tag, 2) ? { tag: use.TagDesc, tone: 'theme', hasOrder: false } : giftUseLook(use)

export function balanceChangeLook({ Type, TypeDesc: tag }: Pick<BalanceChange, 'Type' | 'TypeDesc'>): LogLook {
  if (isCode(Type, 1)) return { tag, tone: 'success', hasOrder: true, watermark: 'memberCore004.debit.recharge' }
  // Voided entries open no order, whichever of the two types they have.
  if (isCode(Type, 3, 4)) return { tag, tone: 'danger', hasOrder: false, watermark: 'memberCore004.debit.cancelled' }
  // Type 2 and any unknown type end here, without a watermark.
  return { tag, tone: 'neutral', hasOrder: true }
}
