import type { CategoryRecord } from '@/controls/categories/categories'
import { readAmount, type Amount } from '@/core/values/money'

export interface OrderedCategory extends CategoryRecord {
  /** The `OrderIdx` that the backend has. */
  storedIdx: Amount
}

export const withStoredOrder = (categories: CategoryRecord[]): OrderedCategory[] =>
  categories.map((category) => ({ ...category, storedIdx: category.OrderIdx }))

/** The categories whose order differs from the stored one, as parallel lists. An empty order counts as 0. */
export function changedOrders(categories: OrderedCategory[]) {
  const changed = categories.filter(({ OrderIdx, storedIdx }) => !readAmount(OrderIdx).eq(readAmount(storedIdx)))
  return {
    CateNO: changed.map(({ CateNO }) => CateNO),
    OrderIdx: changed.map(({ OrderIdx }) => readAmount(OrderIdx).toNumber()),
  }
}

/** Numbers the categories from 1, in the order in which they stand. */
export function renumber(categories: OrderedCategory[]) {
  categories.forEach((category, index) => (category.OrderIdx = index + 1))
}
