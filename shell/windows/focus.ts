import { frontPage } from './stack'

/** Key presses go to the focused document alone, and a scan gun types them without touching the screen first. */
export function focusFront() {
  const document = frontPage.value?.document
  if (document && !document.hasFocus()) document.defaultView?.focus()
}

/** The keys of a scan gun follow each other faster than this, in milliseconds. */
const SILENCE = 120

let typedAt = 0
export const noteKey = ({ key }: KeyboardEvent) => (typedAt = key.length === 1 ? Date.now() : 0)

/** Runs once no scan gun is in the middle of a code. If two pages got a half each, both would take it for a code. */
export function betweenCodes(run: () => void) {
  const rest = typedAt + SILENCE - Date.now()
  if (rest > 0) setTimeout(betweenCodes, rest, run)
  else run()
}

/** Lets the front page hear what a scan gun types into a dialog above it. No field or button of the page gets the key. */
export function copyKey(event: KeyboardEvent) {
  const page = frontPage.value?.document
  if (!page?.defaultView || !(event.key.length === 1 || event.key === 'Enter')) return
  page.body.dispatchEvent(new page.defaultView.KeyboardEvent(event.type, event))
}

const ENTER = new KeyboardEvent('keydown', { key: 'Enter' })

/** Keeps what a scan gun types while a page starts. Returns how to let the page hear it. */
export function keepKeys(document: Document) {
  const keys: KeyboardEvent[] = []
  const keep = (event: KeyboardEvent) => void keys.push(event)
  document.addEventListener('keydown', keep)
  return () => {
    document.removeEventListener('keydown', keep)
    const now = document.defaultView!.performance.now()
    keys.forEach((key, index) => {
      copyKey(key)
      // Without the pause between them, two codes would become one.
      if ((keys[index + 1]?.timeStamp ?? now) - key.timeStamp > SILENCE) copyKey(ENTER)
    })
  }
}

/** Hands a key press that no control of the shell had asked for on to the front page. The keys after it follow. */
export function passKey(event: KeyboardEvent) {
  const page = frontPage.value?.document
  if (!page?.defaultView || event.target !== document.body) return false
  focusFront()
  const again = new page.defaultView.KeyboardEvent(event.type, event)
  if (!(page.activeElement ?? page.body).dispatchEvent(again)) event.preventDefault()
  return true
}
