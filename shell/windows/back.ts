import { takeBack } from '../dialogs/back'
import { isForLayer, tell, type Listener } from '../events'
import { until } from './pageParts'
import { closeWindow, frontWindow, isJustUncovered, mainPage, uncover, type AppWindow } from './stack'

export const isIn =
  (window: AppWindow) =>
  ({ caller }: Listener) =>
    caller.windowName === window.name

/**
 * Tells the window's pages that the user goes back. If a layer of a page closes by it, a second Back right after it is not
 * meant for the page below either.
 */
function tellBack(window: AppWindow, event: Parameters<typeof tell>[0], hears = isIn(window)) {
  if (isForLayer(event.name, hears)) uncover(window)
  return tell(event, hears)
}

/** The back key closes a window whose pages don't listen for it. */
export function pressBack() {
  if (takeBack() || isJustUncovered.value) return
  const window = frontWindow.value
  if (window && !tellBack(window, { name: 'keyback' })) closeWindow(window)
}

/** A swipe from the edge of the screen goes back. Pages take it over, or any other swipe, for something of their own. */
export function swipe(fromEdge: boolean) {
  const window = frontWindow.value
  if (!window || isJustUncovered.value) return
  if (!fromEdge || !window.slidBackEnabled) tell({ name: 'swiperight' }, isIn(window))
  else if (
    !tellBack(window, { name: 'keyback' }, (listener) => listener.interceptSwipeBack && isIn(window)(listener))
  ) {
    closeWindow(window)
  }
}

export async function tapBar(window: AppWindow, type: 'left' | 'right', index: number) {
  const tellPage = () => tellBack(window, { name: 'navitembtn', type, index })
  if (tellPage()) return
  if (type === 'left') return closeWindow(window)
  // The bar is there before its page.
  const page = mainPage(window)
  if (!page || page.application) return
  await until(() => !!page.application || page.closed)
  tellPage()
}

/** So many times in a row the browser's Back button stays in the app without a tap in between. */
const SPARE_ENTRIES = 10
let entry = Number(history.state?.entry ?? 0)

function keepEntries(count: number) {
  while (entry < count) history.pushState({ entry: ++entry }, '')
}

/** Browsers skip the entries that a document made before the first tap, so most are made at a tap. */
export const renewEntries = () => keepEntries(SPARE_ENTRIES)

export function takeBrowserBack() {
  keepEntries(1)
  addEventListener('popstate', ({ state }) => {
    const before = entry
    entry = Number(state?.entry ?? 0)
    if (entry < before) pressBack()
  })
}
