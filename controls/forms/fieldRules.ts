import type { FieldRule } from 'vant'

/** The rules of a field that must be filled in. Blanks alone don't count. */
export const required = (message: string): FieldRule[] => [
  { required: true, message, formatter: (value) => String(value ?? '').trim() },
]
