/** What a new product starts with: the only choice there is, or else the only one with the default name. */
export function preselected<Row>(rows: Row[], isDefault: (row: Row) => boolean) {
  const candidates = rows.length === 1 ? rows : rows.filter(isDefault)
  return candidates.length === 1 ? candidates[0] : undefined
}
