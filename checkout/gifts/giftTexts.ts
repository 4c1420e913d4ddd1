import type { TextKey } from '@/core/language/textKeys'
import { isTimeless, usesText, validityText, type LimitTexts } from '../content/contentTexts'
import type { GiftItem } from './giftEntries'

export interface GiftTexts extends LimitTexts {
  /** The title and the button of the sheet that asks which alternative is taken. */
  choose: TextKey
  cancel: TextKey
}

/** Returns the uses that are left and the validity. The text for "no expiry" has its own brackets. */
export function termsOf(gift: GiftItem, texts: LimitTexts) {
  const validity = validityText(gift, texts)
  return [usesText({ ...gift, value: gift.Number }, texts), isTimeless(gift) ? validity : `[${validity}]`]
}
