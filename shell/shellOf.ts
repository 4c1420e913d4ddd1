import { watch } from 'vue'
import type { Caller } from './caller'
import { deviceParts, type HostActions } from './device'
import { eventsOf, tell } from './events'
import { runPageCode } from './pageCode'
import { filesToOpen, recentScripts } from './pages/pageFiles'
import { preferences } from './preferences'
import type { PageParameters, Shell, ShellPage } from './types'
import { safeArea, sizeInside, stage } from './windows/area'
import { keepKeys } from './windows/focus'
import { windowParts } from './windows/pageParts'
import { closeAll, frontWindow, insetOfWindow, restart, type Page } from './windows/stack'
import { followPage } from './windows/user'

const host: HostActions = {
  restart,
  close: closeAll,
  stage: () => stage.value!,
  area: ({ iframe }) => sizeInside(pageOf.get(iframe)!.inset),
  isFront: ({ iframe }) => pageOf.get(iframe)!.window === frontWindow.value,
}

function createCaller(page: Page, iframe: HTMLIFrameElement, target: Window): Caller {
  const endings = new Set<() => void>()
  const end = () => {
    for (const ending of endings) runPageCode(page.address, ending)
    endings.clear()
  }
  watch(() => page.closed, end, { flush: 'sync' })
  // Also when the page loads itself again. One that the browser keeps for its Back button goes on later.
  target.addEventListener('pagehide', ({ persisted }) => persisted || end())
  const caller: Caller = {
    iframe,
    document: target.document,
    window: target,
    get windowName() {
      return page.window?.name ?? ''
    },
    get frameName() {
      return page.frameName
    },
    onClose: (fn) => endings.add(fn),
    emit: (name, fields) => tell({ name, ...fields }, (listener) => listener.caller === caller),
  }
  return caller
}

function pagePart(page: Page, target: Window & typeof globalThis): ShellPage {
  let pageParam: PageParameters | undefined
  const windowSize = () => sizeInside(insetOfWindow(page.window))
  const handKeysOver = keepKeys(target.document)
  return {
    ready(fn) {
      page.started = true
      runPageCode(page.address, fn)
    },
    registerApp(application) {
      page.application = application
      handKeysOver()
    },
    fail: () => (page.failed = true),
    get pageParam() {
      // Parsed by the page itself: lists and records are then of its own kinds.
      return page.window ? (pageParam ??= target.JSON.parse(page.pageParam) as PageParameters) : {}
    },
    get windowName() {
      return page.window?.name ?? ''
    },
    get frameName() {
      return page.frameName
    },
    get windowWidth() {
      return windowSize().width
    },
    get windowHeight() {
      return windowSize().height
    },
    get frameWidth() {
      return sizeInside(page.inset).width
    },
    get frameHeight() {
      return sizeInside(page.inset).height
    },
    get safeArea() {
      return { ...safeArea }
    },
    recentScripts,
    onAssigned(load) {
      const assign = () => {
        // Its script may be gone since the list was read: then its own document knows better.
        target.addEventListener('error', () => {
          if (!page.started) page.startedAhead = false
        })
        runPageCode(page.address, () => load(filesToOpen(page.address)))
      }
      if (page.window) return assign() // the page loads itself again
      page.assign = assign
      page.waiting = true
    },
  }
}

function createShell(page: Page, iframe: HTMLIFrameElement, target: Window & typeof globalThis): Shell {
  const caller = createCaller(page, iframe, target)
  followPage(target.document)
  page.document = target.document
  target.addEventListener('pagehide', ({ persisted }) => {
    if (!persisted) Object.assign(page, { document: undefined, application: undefined, started: false })
  })
  return {
    ...deviceParts(caller, host),
    ...windowParts(page),
    page: pagePart(page, target),
    events: eventsOf(caller),
    prefs: preferences,
  }
}

const pageOf = new WeakMap<Element, Page>()
const shells = new WeakMap<Document, Shell>()

/** Lets the documents in this iframe find the shell. */
export const offerShell = (iframe: HTMLIFrameElement, page: Page) => pageOf.set(iframe, page)

/** The shell as the page in this window sees it; nothing for a document that was not offered any. */
export function shellOf(target: Window & typeof globalThis) {
  const iframe = target.frameElement as HTMLIFrameElement | null
  const page = iframe && pageOf.get(iframe)
  if (!page) return
  let shell = shells.get(target.document)
  if (!shell) shells.set(target.document, (shell = createShell(page, iframe, target)))
  return shell
}
