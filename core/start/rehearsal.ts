import { createApp } from 'vue'
import RehearsedForm from './RehearsedForm.vue'

/** Browsers compile code better the more it has run. Further rounds gain little. */
const ROUNDS = 12

/** So long a round may take on a slow phone, in milliseconds. */
const ROUND = 15

export const whenIdle = (run: (deadline?: IdleDeadline) => void) =>
  // Not every phone's browser can tell when it is idle.
  'requestIdleCallback' in globalThis ? requestIdleCallback(run) : setTimeout(run, 50)

/** Draws a small form where nobody sees it. */
function drawForm() {
  const place = document.body.appendChild(document.createElement('div'))
  const app = createApp(RehearsedForm)
  app.mount(place)
  void place.offsetHeight // lays it out
  app.unmount()
  place.remove()
}

/**
 * Prepares code and styles, so that the page that comes later opens faster. The first round has run when this
 * function returns, the others follow until the page comes.
 */
export function rehearse(isStillTime: () => boolean) {
  let round = 0
  const next = (deadline?: IdleDeadline) => {
    do {
      if (round++ >= ROUNDS || !isStillTime()) return
      drawForm()
    } while (deadline && deadline.timeRemaining() > ROUND)
    whenIdle(next)
  }
  next()
}
