import { readAmount, type Amount } from '@/core/values/money'
import type { Columns } from '../batchWrites'

export type Numbers<Field extends string> = Partial<Record<Field, Amount>>

/** Compares as numbers. An empty field counts as 0. */
export const differs = <Field extends string>(fields: Field[], a: Numbers<Field>, b: Numbers<Field>) =>
  fields.some((field) => !readAmount(a[field]).equals(readAmount(b[field])))

/** Turns rows into one list per field. An empty field becomes 0. */
export const columnsOf = <Field extends string>(fields: Field[], rows: Array<Numbers<Field>>) =>
  Object.fromEntries(
    fields.map((field) => [field, rows.map((row) => readAmount(row[field]).toNumber())]),
  ) as Columns<Field>
