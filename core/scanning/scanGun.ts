import { useEventListener } from '@vueuse/core'
import { onMounted, onScopeDispose } from 'vue'
import { useHeldInput, type Field } from './heldInput'

/*
 * The way of a scanned code. Whoever changes one step has to look at the others.
 *
 * 1. The gun types into whatever has the focus, and waits for nothing. So the shell moves the focus to a new page or question
 *    only between two codes. It also passes on to the page what is typed while that still loads, or into a question with
 *    `hearsScans` (`shell/windows/focus.ts`).
 * 2. `useScanGun` joins the keys. A code ends with Enter or a short pause. What was typed while the page loaded comes in one
 *    go, so the shell puts an Enter in place of each pause.
 * 3. `read` must take each code right away. A till puts it into its queue (`checkout/counter/useScanQueue.ts`). The form of a
 *    new product that was opened by a till sends it back there, as the event `scan_for_till`.
 */

const SHORTEST_CODE = 6
/** A gun types faster than this, and some do not end with Enter. */
const SILENCE = 120
/** Not even the quickest thumb types an amount such as 200000 with less than this between its digits, on average. */
const THUMB = 50
/** Nobody types as many digits in one go as the code of a product has, so a gun may be slow there. */
const PRODUCT_CODE = /\d{12}/

const isField = (element: EventTarget | null): element is Field =>
  (element instanceof HTMLInputElement && !element.readOnly) || element instanceof HTMLTextAreaElement
const isNumberField = ({ inputMode }: Field) => ['numeric', 'decimal'].includes(inputMode)
const isTypedInto = (element: EventTarget | null) =>
  isField(element) || (element instanceof HTMLElement && element.isContentEditable)

interface ScanGunOptions {
  isReady: () => boolean
  read: (code: string) => void
  /** Forgets keys that are too few for a code after a pause, so that they don't spoil the next one. */
  dropsStrayKeys?: boolean
  /** An Enter that ends no code still presses the control that has the focus. */
  allowsEnter?: boolean
  /** Text fields are not meant for codes either, except those within `[data-codes]`. */
  readsTextFields?: boolean
}

/**
 * Reads the codes of a scan gun, which types like a keyboard. In a text field they stay text, such as in a search. Number
 * fields are not made for codes: one that is typed there counts as scanned, and the field keeps its number.
 */
export function useScanGun({ isReady, read, dropsStrayKeys, allowsEnter, readsTextFields }: ScanGunOptions) {
  let typed = ''
  let timer: number | undefined
  let firstKeyAt = 0
  let lastKeyAt = 0
  const input = useHeldInput()

  /** On a keyboard, a word may be typed as quickly as that, but a code has digits. */
  const isQuick = () => /\d/.test(typed) && (lastKeyAt - firstKeyAt) / (typed.length - 1) < THUMB
  /** A key that is held down repeats itself as quickly as a gun types. */
  let isHeldKey = false
  const isFromGun = () => !isHeldKey && (PRODUCT_CODE.test(typed) || isQuick())
  const isCode = () => typed.length >= SHORTEST_CODE && (!input.isHeld() || isFromGun())
  const isForNoCode = (field: Field) => isNumberField(field) || (readsTextFields && !field.closest('[data-codes]'))

  /** Reads the code, if what was typed is one. Otherwise the field gets it. */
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
    const { key, target, timeStamp, repeat, isComposing } = event
    const field = isField(target) && isForNoCode(target) ? target : undefined
    if (!isReady() || isComposing || (!field && isTypedInto(target))) return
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
      if (!typed) {
        firstKeyAt = timeStamp
        isHeldKey = repeat
      }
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
