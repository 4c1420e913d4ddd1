import { translate } from '@/core/language/language'
import type { Amount } from '@/core/values/money'

/** What a kind of sale says: the keys of its texts. Without the text of a rule there is no such rule. */
export interface SaleTexts {
  next: string
  submit: string
  /** Before the amount due. */
  receivable: string
  /** Titles of the second and the third step. */
  confirmOrder: string
  payment: string
  /** Nothing is picked. */
  selectItem: string
  discountRemark?: string
  handlerRequired?: string
  confirmClose: string
  amountEqual: string
  saving: string
  orderTime: string
  orderTimeFuture: string
  /** The group that has the units of a time, from `year` to `minute`. */
  units: string
}

/** The catalogues have several names for what a text is about. */
export const sayOf = (text: string, name: string, count?: Amount) =>
  translate(text, { name, item: name, itemName: name, count })
