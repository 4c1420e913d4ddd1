const EDGE = 30
const LENGTH = 70
const DURATION = 600

function scrollsSideways(target: EventTarget | null) {
  for (let element = target as Element | null; element; element = element.parentElement) {
    if (element.scrollWidth > element.clientWidth && /auto|scroll/.test(getComputedStyle(element).overflowX))
      return true
  }
  return false
}

/** Reports a quick swipe of one finger to the side where the last window came from. */
export function followSwipes(document: Document, isMirrored: () => boolean, onSwipe: (fromEdge: boolean) => void) {
  let start: Touch | undefined
  let end: Touch
  let begun = 0

  const capture = { passive: true, capture: true }
  document.addEventListener(
    'touchstart',
    ({ touches, target, timeStamp }) => {
      end = touches[0]!
      start = touches.length > 1 || scrollsSideways(target) ? undefined : end
      begun = timeStamp
    },
    capture,
  )
  // Not capturing: what follows the finger itself, such as a slider, keeps the movement from coming up here.
  document.addEventListener(
    'touchmove',
    ({ touches, defaultPrevented }) => {
      if (!defaultPrevented) end = touches[0]!
    },
    { passive: true },
  )
  document.addEventListener('touchcancel', () => (start = undefined), capture)
  document.addEventListener(
    'touchend',
    ({ timeStamp }) => {
      if (!start) return
      // On the screen: the page may itself be moving.
      const way = (end.screenX - start.screenX) * (isMirrored() ? -1 : 1)
      const isSideways = Math.abs(end.screenY - start.screenY) < way / 2
      const fromEdge = (isMirrored() ? document.body.clientWidth - start.clientX : start.clientX) < EDGE
      start = undefined
      if (way > LENGTH && isSideways && timeStamp - begun < DURATION) onSwipe(fromEdge)
    },
    capture,
  )
}
