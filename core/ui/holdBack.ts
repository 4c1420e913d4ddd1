import { getShell } from '../shell/shell'

/**
 * Makes the back key, Escape, swipes and the navigation bar's buttons do nothing until the returned function is called.
 * `onHeld` can tell the user why.
 */
export function holdBack(onHeld = () => {}) {
  const events = getShell()?.events
  const stops = (['keyback', 'navitembtn', 'swiperight'] as const).map((name) =>
    events?.on(name, onHeld, { alone: true, interceptSwipeBack: true }),
  )
  const holdEscape = (event: KeyboardEvent) => event.key === 'Escape' && event.stopPropagation()
  if (events) window.addEventListener('keydown', holdEscape, true)
  return () => {
    stops.forEach((stop) => stop?.())
    if (events) window.removeEventListener('keydown', holdEscape, true)
  }
}
