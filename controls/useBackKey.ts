import { watchEffect } from 'vue'

const open: Array<() => void> = []

/** The popup opened last takes the Escape key, which would otherwise close the window. */
function closeLast(event: KeyboardEvent) {
  const close = open.at(-1)
  if (event.key !== 'Escape' || !close) return
  event.preventDefault()
  close()
}

export function useBackKey(isOpen: () => boolean, close: () => void) {
  watchEffect((onCleanup) => {
    if (!isOpen()) return
    document.addEventListener('keydown', closeLast, true)
    open.push(close)
    onCleanup(() => open.splice(open.indexOf(close), 1))
  })
}
