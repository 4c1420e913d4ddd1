import type { TextKey } from '@/core/language/textKeys'

/** The text keys in which ordering at a table and at the counter differ. */
export interface OrderingTexts {
  loading: TextKey
  search: TextKey
  all: TextKey
  /** The toolbar reads "`total` 3 `items`", and has `receivable` before the amount. */
  total: TextKey
  items: TextKey
  receivable: TextKey
  selectFirst: TextKey
  confirmClose: TextKey
  /** The dialog of an empty menu. */
  noMenu: Record<'title' | 'message' | 'addService' | 'addGoods' | 'home', TextKey>
}
