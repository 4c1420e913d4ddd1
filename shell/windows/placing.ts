import { frontWindow, type AppWindow, type Page } from './stack'

/** More than a window has pages. */
const PAGES = 1000

// Each window knows its own depth, so that a new one in front doesn't make the shell draw all the others again.
export const depthOf = ({ level }: AppWindow) => PAGES * level
export const depthOfPage = ({ window, level }: Page) => (window ? depthOf(window) + 1 + level : 0)

/** Where a window is, or is moving to. */
export function whereIs(window: AppWindow) {
  const front = frontWindow.value
  if (window === front) return window.arriving ? 'arriving' : 'front'
  return window.closed && window.level > (front?.level ?? 0) ? 'gone' : 'covered'
}
