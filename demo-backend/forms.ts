import type { Parameters } from './server'

/** Posts carry their lines as parallel arrays, one for each field, perhaps with a prefix; this makes rows of them. */
export function rowsOf(form: Parameters, fields: string[], prefix = ''): Parameters[] {
  const columns = fields.map((field): unknown[] => form[prefix + field] ?? [])
  return (columns[0] ?? []).map((_, index) =>
    Object.fromEntries(fields.map((field, column) => [field, columns[column]?.[index]])),
  )
}

/** An amount or a count as it was typed: empty counts as 0. */
export const numberOf = (value: unknown) => Number(value) || 0

/** Those of the fields that were sent: editors often send only some, and the others stay as they were. */
export const sentOf = (form: Parameters, fields: readonly string[]): Parameters =>
  Object.fromEntries(fields.filter((field) => form[field] !== undefined).map((field) => [field, form[field]]))

/** The same for amounts and counts, as numbers. */
export const sentNumbersOf = (form: Parameters, fields: readonly string[]) =>
  Object.fromEntries(Object.entries(sentOf(form, fields)).map(([field, value]) => [field, numberOf(value)]))
