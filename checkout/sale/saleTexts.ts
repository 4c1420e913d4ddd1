import { translate } from '@/core/language/language'
import type { Amount } from '@/core/values/money'
import type { TextGroup, TextKey, TextName } from '@/core/language/textKeys'

/** The text keys of one kind of sale. Leaving out an optional text turns its check off. */
export interface SaleTexts {
  next: TextKey
  submit: TextKey
  /** Before the amount due. */
  receivable: TextKey
  /** Titles of the second and the third step. */
  confirmOrder: TextKey
  payment?: TextKey
  /** Nothing is picked. */
  selectItem: TextKey
  /** A line's price was left empty. */
  priceRequired?: TextKey
  discountRemark?: TextKey
  handlerRequired?: TextKey
  confirmClose: TextKey
  amountEqual: TextKey
  saving: TextKey
  orderTime: TextKey
  orderTimeFuture: TextKey
  /** The group that has the units of a time, from `year` to `minute`. */
  units: {
    [Group in TextGroup]: 'year' | 'month' | 'day' | 'hour' | 'minute' extends TextName<Group> ? Group : never
  }[TextGroup]
}

/** Translates a text about an item. The catalogues call that placeholder `name`, `item` or `itemName`. */
export const sayOf = (text: TextKey, name: string, count?: Amount) =>
  translate(text, { name, item: name, itemName: name, count })
