export interface Category {
  id: string
  text: string
}

/** Categories come in the order of object keys: integer ids ascending, then the others as they first appear. */
export function categoriesOf<Row>(rows: Row[], categoryOf: (row: Row) => Category): Category[] {
  const texts = Object.fromEntries(rows.map(categoryOf).map(({ id, text }) => [id, text]))
  return Object.entries(texts).map(([id, text]) => ({ id, text }))
}
