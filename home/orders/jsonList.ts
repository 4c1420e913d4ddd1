import { parseJsonField } from '@/core/values/records'

/** The records of a field that holds them as JSON text, or parsed already. Anything else counts as none. */
export function parseJsonArray<Item>(field: unknown): Item[] {
  const list = parseJsonField(field)
  return Array.isArray(list) ? list : []
}
