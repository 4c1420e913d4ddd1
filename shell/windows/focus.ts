import { frontPage } from './stack'

/** Key presses go to the focused document alone, and a scan gun types them without touching the screen first. */
export function focusFront() {
  const document = frontPage.value?.document
  if (document && !document.hasFocus()) document.defaultView?.focus()
}

/** Lets the front page hear what a scan gun types into a dialog above it. No field or button of the page gets the key. */
export function copyKey(event: KeyboardEvent) {
  const page = frontPage.value?.document
  if (!page?.defaultView || !(event.key.length === 1 || event.key === 'Enter')) return
  page.body.dispatchEvent(new page.defaultView.KeyboardEvent(event.type, event))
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
