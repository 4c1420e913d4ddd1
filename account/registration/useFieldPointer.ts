import { nextTick, onScopeDispose } from 'vue'

/** Brings the field that needs a correction before the user's eyes: a function that takes its `data-field`. */
export function useFieldPointer() {
  let timer: ReturnType<typeof setTimeout> | undefined
  let highlight: Animation | undefined

  function end() {
    clearTimeout(timer)
    highlight?.cancel()
  }

  onScopeDispose(end)

  return async (field: string) => {
    end()
    await nextTick()
    const element = document.querySelector(`[data-field="${field}"]`)
    if (!element) return
    element.scrollIntoView({ behavior: 'smooth', block: 'center' })
    timer = setTimeout(() => {
      const backgroundColor = 'var(--danger-tint)'
      highlight = element.animate({ backgroundColor }, 650)
      element.querySelector<HTMLElement>('input:not([readonly], [disabled])')?.focus({ preventScroll: true })
    }, 220)
  }
}
