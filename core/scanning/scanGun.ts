import { onMounted, onScopeDispose } from 'vue'

const SHORTEST_CODE = 6
/** A gun types faster than this, and some do not end with Enter. */
const SILENCE = 120

const isTypedInto = (element: Element | null) =>
  (element instanceof HTMLInputElement && !element.readOnly) ||
  element instanceof HTMLTextAreaElement ||
  (element instanceof HTMLElement && element.isContentEditable)

interface ScanGunOptions {
  isReady: () => boolean
  read: (code: string) => void
  /** Forgets keys that are too few for a code after a pause, so that they don't spoil the next one. */
  dropsStrayKeys?: boolean
  /** An Enter that ends no code still presses the control that has the focus. */
  allowsEnter?: boolean
}

/** Reads the codes of a scan gun, which types like a keyboard while no field has the focus. */
export function useScanGun({ isReady, read, dropsStrayKeys, allowsEnter }: ScanGunOptions) {
  let typed = ''
  let timer: number | undefined
  let lastKeyAt = 0

  function take() {
    if (typed.length < SHORTEST_CODE) return
    const code = typed
    typed = ''
    read(code)
  }

  function onScanKeyDown(event: KeyboardEvent) {
    if (!isReady() || isTypedInto(document.activeElement)) return
    if (event.key === 'Enter') {
      const endsCode = typed.length >= SHORTEST_CODE
      if (endsCode || !allowsEnter) event.preventDefault()
      // The Enter that ends a code is not meant for the control that has the focus.
      if (endsCode) event.stopPropagation()
      window.clearTimeout(timer)
      take()
      typed = ''
    } else if (event.key.length === 1) {
      // The pause is measured between the keys themselves: on a busy page the timer can't be relied on.
      if (event.timeStamp - lastKeyAt > SILENCE) {
        take()
        if (dropsStrayKeys) typed = ''
      }
      lastKeyAt = event.timeStamp
      typed += event.key
      window.clearTimeout(timer)
      timer = window.setTimeout(take, SILENCE)
    }
  }

  onMounted(() => document.addEventListener('keydown', onScanKeyDown, true))
  onScopeDispose(() => {
    document.removeEventListener('keydown', onScanKeyDown, true)
    window.clearTimeout(timer)
  })
}
