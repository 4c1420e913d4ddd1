import { useEventListener } from '@vueuse/core'
import { onMounted, onScopeDispose } from 'vue'
import { useHeldInput } from './heldInput'

const SHORTEST_CODE = 6
/** A gun types faster than this, and some do not end with Enter. */
const SILENCE = 120
/** Not even the quickest thumb types an amount such as 200000 with less than this between its digits, on average. */
const THUMB = 50
/** No amount or quantity has as many digits as the code of a product, so a gun may be slow there. */
const PRODUCT_CODE = 12

const isTypedInto = (element: EventTarget | null) =>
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

/**
 * Reads the codes of a scan gun, which types like a keyboard. In a text field they stay text, such as in a search. Number
 * fields are not made for codes: one that is typed there counts as scanned, and the field keeps its number.
 */
export function useScanGun({ isReady, read, dropsStrayKeys, allowsEnter }: ScanGunOptions) {
  let typed = ''
  let timer: number | undefined
  let firstKeyAt = 0
  let lastKeyAt = 0
  const input = useHeldInput()

  const isQuick = () => (lastKeyAt - firstKeyAt) / (typed.length - 1) < THUMB
  const isCode = () => typed.length >= SHORTEST_CODE && (!input.isHeld() || typed.length >= PRODUCT_CODE || isQuick())

  /** Reads the code, if what was typed is one. Otherwise a number field gets it. */
  function take() {
    if (isCode()) {
      const code = typed
      typed = ''
      input.drop()
      read(code)
    } else if (input.isHeld()) {
      typed = ''
      input.release()
    }
  }

  function onScanKeyDown(event: KeyboardEvent) {
    const { key, target, timeStamp } = event
    const field = input.isNumberField(target) ? target : undefined
    if (!isReady() || (!field && isTypedInto(target))) return
    if (key === 'Enter') {
      const endsCode = isCode()
      if (endsCode || !(allowsEnter || field)) event.preventDefault()
      // The Enter that ends a code is not meant for the control that has the focus.
      if (endsCode) event.stopPropagation()
      window.clearTimeout(timer)
      take()
      typed = ''
    } else if (key.length === 1) {
      // The pause is measured between the keys themselves: on a busy page the timer can't be relied on.
      if (timeStamp - lastKeyAt > SILENCE) {
        take()
        if (dropsStrayKeys || field) typed = ''
      }
      if (!typed) firstKeyAt = timeStamp
      lastKeyAt = timeStamp
      typed += key
      if (field) input.hold(field)
      window.clearTimeout(timer)
      timer = window.setTimeout(take, SILENCE)
    }
  }

  const settle = () => input.isHeld() && take()
  useEventListener(document, ['blur', 'pointerdown'], settle, { capture: true })

  onMounted(() => document.addEventListener('keydown', onScanKeyDown, true))
  onScopeDispose(() => {
    document.removeEventListener('keydown', onScanKeyDown, true)
    window.clearTimeout(timer)
  })
}
