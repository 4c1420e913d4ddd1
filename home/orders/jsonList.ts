import { parseJson } from '@/core/values/records'

/** The records of a field that holds them as JSON text, or parsed already. Anything else counts as none. */
export function parseJsonArray<Item>(field: unknown): Item[] {
  const list = parseJson(field)
  return Array.isArray(list) ? list : []
}
