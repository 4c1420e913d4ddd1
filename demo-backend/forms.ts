import { Refusal } from './refusal'
import type { Parameters } from './server'
import { isMoment } from './storeTime'

/** The fields that a form carries behind a prefix; behind each one, if there are several. An untyped form may have any. */
type FieldOf<Form, Prefix extends string, Name = keyof Form> = string extends keyof Form
  ? string
  : Name extends `${Prefix}${infer Field}`
    ? `${Prefix}${Field}` extends keyof Form
      ? Field
      : never
    : never

/** A list can be shorter than the others, so each value may be missing. */
type RowOf<Form, Prefix extends string, Field extends string> = {
  [Name in Field]: Extract<Form[`${Prefix}${Name}` & keyof Form], readonly unknown[]>[number] | undefined
}

/**
 * Posts carry their lines as parallel arrays, one for each field, perhaps with a prefix; this makes rows of them, as many
 * as the first field has. A field that the form doesn't have won't compile.
 */
export function rowsOf<Form extends object, Field extends FieldOf<Form, Prefix>, Prefix extends string = ''>(
  form: Form,
  fields: readonly Field[],
  prefix?: Prefix,
): RowOf<Form, Prefix, Field>[]
export function rowsOf(form: Parameters, fields: readonly string[], prefix = ''): Parameters[] {
  const columns = fields.map((field): unknown[] => form[prefix + field] ?? [])
  return (columns[0] ?? []).map((_, index) =>
    Object.fromEntries(fields.map((field, column) => [field, columns[column]?.[index]])),
  )
}

/** An amount or a count as it was typed: empty counts as 0. What is no number, or endless, is refused. */
export function numberOf(value: unknown) {
  const number = Number(value ?? 0)
  if (!Number.isFinite(number)) throw new Refusal('Please enter a number.')
  return number
}

const isDated = (field: string, value: unknown) =>
  /(Date|Day|Birth)$/.test(field) && typeof value === 'string' && /^\d{4}-\d\d-\d\d/.test(value)

/** Refuses a day or time that no calendar has, such as 2026-13-45. Lists are checked with what they belong to. */
export function requireRealDates(form: Parameters) {
  if (Object.entries(form).some(([field, value]) => isDated(field, value) && !isMoment(value))) {
    throw new Refusal('This date does not exist.')
  }
}

/** Those of the fields that were sent: editors often send only some, and the others stay as they were. */
export const sentOf = (form: Parameters, fields: readonly string[]): Parameters =>
  Object.fromEntries(fields.filter((field) => form[field] !== undefined).map((field) => [field, form[field]]))

/** The same for amounts and counts, as numbers. */
export const sentNumbersOf = (form: Parameters, fields: readonly string[]) =>
  Object.fromEntries(Object.entries(sentOf(form, fields)).map(([field, value]) => [field, numberOf(value)]))
