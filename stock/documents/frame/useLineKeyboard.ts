import { shallowReactive, shallowRef } from 'vue'

export type LineKeyboard<Line, Field extends string = string> = ReturnType<typeof useLineKeyboard<Line, Field>>

/**
 * The number keyboard of a document's lines. It remembers the line itself, not its position, so that adding or removing
 * other lines can't send digits to the wrong one. `type` gets every key but "confirm".
 */
export function useLineKeyboard<Line, Field extends string>(
  type: (line: Line, field: Field, key: string, isFirstKey: boolean) => void,
) {
  const target = shallowRef<{ line: Line; field: Field }>()
  // Each card watches only its own entry, so that moving the keyboard redraws two cards instead of all.
  const active = shallowReactive(new Map<Line, Field>())
  let isFirstKey = false

  function close() {
    if (target.value) active.delete(target.value.line)
    target.value = undefined
  }

  function open(line: Line, field: Field) {
    close()
    // A text field that kept the focus would keep the phone's own keyboard up, and swallow the scan gun's keys.
    if (document.activeElement instanceof HTMLElement && document.activeElement.matches('input, textarea')) {
      document.activeElement.blur()
    }
    active.set(line, field)
    target.value = { line, field }
    isFirstKey = true
  }

  function press(key: string) {
    if (!target.value || key === 'confirm') return close()
    type(target.value.line, target.value.field, key, isFirstKey)
    isFirstKey = false
  }

  return { target, open, close, press, isActive: (line: Line, field: Field) => active.get(line) === field }
}
