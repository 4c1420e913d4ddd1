import { computed, watchEffect } from 'vue'
import { getShell } from '../shell/shell'

const open: Array<() => void> = []

function closeLast(event: KeyboardEvent) {
  const close = open.at(-1)
  if (event.key !== 'Escape' || !close) return
  event.preventDefault()
  close()
}

/** While a popup is open, the back key, a swipe back and Escape close it, and not the window. */
export function useBackKey(isOpen: () => boolean, close: () => void) {
  // The latest listener wins, so it is added only when the popup opens, not whenever `isOpen` is evaluated again.
  const opened = computed(isOpen)
  watchEffect((onCleanup) => {
    if (!opened.value) return
    document.addEventListener('keydown', closeLast, true)
    open.push(close)
    const stop = getShell()?.events.on('keyback', () => close(), { alone: true, interceptSwipeBack: true })
    onCleanup(() => {
      open.splice(open.indexOf(close), 1)
      stop?.()
    })
  })
}
