export interface Category {
  id: string
  text: string
}

/** Whole numbers come first and by size, then the others as their first rows do: that is how records keep their keys. */
export function categoriesOf<Row>(rows: Row[], categoryOf: (row: Row) => Category): Category[] {
  const texts = Object.fromEntries(rows.map(categoryOf).map(({ id, text }) => [id, text]))
  return Object.entries(texts).map(([id, text]) => ({ id, text }))
}
