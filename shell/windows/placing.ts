import { frontWindow, pages, windows, type AppWindow, type Page } from './stack'

/** Above the windows that lie lower, and in a window above its lower pages. */
export const depthOf = ({ level }: AppWindow) => 100 * windows.filter((window) => window.level < level).length
export const depthOfPage = ({ window, level }: Page) =>
  window ? depthOf(window) + 1 + pages.filter((page) => page.window === window && page.level < level).length : 0

/** Where a window is, or is moving to. */
export function whereIs(window: AppWindow) {
  const front = frontWindow.value
  if (window === front) return window.arriving ? 'arriving' : 'front'
  return window.closed && window.level > (front?.level ?? 0) ? 'gone' : 'covered'
}
