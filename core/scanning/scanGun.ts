import { onMounted, onScopeDispose } from 'vue'

const SHORTEST_CODE = 6
/** A gun types faster than this, and some do not end with Enter. */
const SILENCE = 120

const isTypedInto = (element: Element | null) =>
  element instanceof HTMLInputElement ||
  element instanceof HTMLTextAreaElement ||
  (element instanceof HTMLElement && element.isContentEditable)

/** Reads the codes of a scan gun, which types like a keyboard while no field has the focus. */
export function useScanGun({ isReady, read }: { isReady: () => boolean; read: (code: string) => void }) {
  let typed = ''
  let timer: number | undefined

  function take() {
    if (typed.length < SHORTEST_CODE) return
    const code = typed
    typed = ''
    read(code)
  }

  function onScanKeyDown(event: KeyboardEvent) {
    if (!isReady() || isTypedInto(document.activeElement)) return
    if (event.key === 'Enter') {
      event.preventDefault()
      window.clearTimeout(timer)
      take()
      typed = ''
    } else if (event.key.length === 1) {
      typed += event.key
      window.clearTimeout(timer)
      timer = window.setTimeout(take, SILENCE)
    }
  }

  onMounted(() => document.addEventListener('keydown', onScanKeyDown))
  onScopeDispose(() => {
    document.removeEventListener('keydown', onScanKeyDown)
    window.clearTimeout(timer)
  })
}
