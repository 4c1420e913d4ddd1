import { useEventListener } from '@vueuse/core'

export type Field = HTMLInputElement | HTMLTextAreaElement

interface Held {
  field: Field
  /** What the field had before, and which part of it was selected. */
  value: string
  selection: [start: number | null, end: number | null]
  /** What it shows since, while the page still knows the old number. */
  typed?: string
}

/**
 * Keeps what is typed into a field from the page, for the moment in which it may still turn out to be a scanned code. A
 * page that has seen the first 0 of a code may have removed the line by then.
 */
export function useHeldInput() {
  let held: Held | undefined

  useEventListener(
    document,
    'input',
    (event) => {
      if (!event.isTrusted || !held || event.target !== held.field) return
      event.stopImmediatePropagation()
      held.typed = held.field.value
    },
    { capture: true },
  )

  function hold(field: Field) {
    const { value, selectionStart, selectionEnd } = field
    if (held?.field !== field) held = { field, value, selection: [selectionStart, selectionEnd] }
  }

  /** It was no code: the page gets it. */
  function release() {
    const { field, typed } = held ?? {}
    held = undefined
    if (!field || typed === undefined) return
    if (field.value !== typed) field.value = typed
    field.dispatchEvent(new Event('input', { bubbles: true }))
  }

  /** It was a code: the field has its former text again. */
  function drop() {
    const { field, value = '', selection = [null, null] } = held ?? {}
    held = undefined
    if (!field) return
    field.value = value
    field.setSelectionRange(...selection)
  }

  return { isHeld: () => !!held, hold, release, drop }
}
