import { hasOverlay } from '../dialogs/state'
import { readStored } from '../storage'
import { shellDirection } from '../texts'
import { pressBack, renewEntries, swipe } from './back'
import { noteKey, passKey } from './focus'
import { restart } from './stack'
import { followSwipes } from './swipes'
import { noteTap } from './taps'

/** Another browser tab has signed in or out. Both share the session, so this one starts anew when it is used again. */
let sessionChanged = false

function followSession(event: Event) {
  if (!sessionChanged || document.hidden) return
  event.preventDefault()
  event.stopImmediatePropagation() // the tap was meant for the old session
  sessionChanged = false
  restart()
}

function backOnEscape({ key, defaultPrevented, isComposing }: KeyboardEvent) {
  if (key === 'Escape' && !defaultPrevented && !isComposing) pressBack()
}

/** Safari resets many fields when its Back button shows a document again. They keep what they hold as their first value. */
function keepFields({ target }: Event) {
  for (const field of (target as Document).querySelectorAll('input')) field.defaultValue = field.value
}

/** Taps, swipes and keys reach only the document that they are made in. */
export function followPage(document: Document) {
  document.addEventListener('click', followSession, true)
  document.addEventListener('click', renewEntries, true)
  document.addEventListener('click', noteTap, true)
  document.addEventListener('keydown', noteKey, true)
  document.addEventListener('keydown', backOnEscape)
  document.defaultView!.addEventListener('pagehide', keepFields)
  followSwipes(document, () => shellDirection() === 'rtl', swipe)
}

export function followShell() {
  document.addEventListener('click', renewEntries, true)
  document.addEventListener('click', noteTap, true)
  document.addEventListener('keydown', (event) => {
    if (hasOverlay() || !passKey(event)) backOnEscape(event)
  })
  document.addEventListener('visibilitychange', followSession)
  addEventListener('storage', ({ key }) => {
    if (key === 'session') sessionChanged = true
  })
  addEventListener('pagehide', keepFields)
  // An app that the browser keeps for its Back button isn't told what happens in the meantime.
  let session: string | undefined
  addEventListener('pagehide', () => (session = readStored('session')))
  addEventListener('pageshow', ({ persisted }) => {
    if (persisted && readStored('session') !== session) restart()
  })
}
