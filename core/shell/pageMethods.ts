import { shallowRef, type ComponentPublicInstance } from 'vue'

/** The component of the screen that this document shows. */
export const page = shallowRef<ComponentPublicInstance | null>(null)

/** Calls what the page exposes (`reload`, `get_data`) for the shell. Returns false if it has no such method. */
export function callPage(method: string, ...values: unknown[]) {
  const member = (page.value as Record<string, unknown> | null)?.[method]
  if (typeof member !== 'function') return false
  member(...values)
  return true
}
