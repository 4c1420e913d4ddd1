import { frontWindow, type AppWindow, type Page } from './stack'

/** More than a window has pages. */
const PAGES = 1000

// A depth and a place are told by numbers and words of the window's own, so that only what changes is drawn again.
export const depthOf = ({ level }: AppWindow) => PAGES * level
export const depthOfPage = ({ window, level }: Page) => (window ? depthOf(window) + 1 + level : 0)

/** Where a window is, or is moving to. */
export function whereIs(window: AppWindow) {
  const front = frontWindow.value
  if (window === front) return window.arriving ? 'arriving' : 'front'
  return window.closed && window.level > (front?.level ?? 0) ? 'gone' : 'covered'
}
