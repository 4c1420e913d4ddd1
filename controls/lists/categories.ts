export interface Category {
  id: string
  text: string
}

/**
 * Lists each category once: in the order of the rows, or else in that of object keys, which is integer ids ascending
 * and then the others as they first appear.
 */
export function categoriesOf<Row>(rows: Row[], categoryOf: (row: Row) => Category, inRowOrder = false): Category[] {
  const texts = new Map(rows.map(categoryOf).map(({ id, text }) => [id, text]))
  const entries = inRowOrder ? [...texts] : Object.entries(Object.fromEntries(texts))
  return entries.map(([id, text]) => ({ id, text }))
}
