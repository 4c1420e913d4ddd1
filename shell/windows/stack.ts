import { computed, shallowReactive, shallowRef } from 'vue'
import { pageFiles } from '../pages/pageFiles'
import type { Animation, BarWindowOptions, NavigationBar, PageApplication } from '../types'
import { BAR_HEIGHT, type Inset } from './area'
import { DOUBLE_TAP } from './taps'

const ROOT = 'root'
const ROOT_PAGE = 'homeTabs2_index'

/** How long a closed page stays: it moves out of sight and finishes what it has begun. */
const FAREWELL = 500

export interface AppWindow {
  readonly id: number
  readonly name: string
  title: string
  /** None: the page draws its own. */
  bar: NavigationBar | undefined
  slidBackEnabled: boolean
  /** The highest one lies in front. */
  level: number
  /** It was put in front of the others, not uncovered. */
  arriving: boolean
  groups: Map<string, FrameGroup>
  closed: boolean
}

/** One document, or the notice that stands in its place. */
export interface Page {
  readonly id: number
  /** A page name or an outside web address; nothing yet in a document that was started ahead. */
  address: string
  /** As JSON. */
  pageParam: string
  window: AppWindow | undefined
  /** Empty in a window's main page. */
  frameName: string
  /** What screen readers call a frame. A main page has the title of its window. */
  title: string
  inset: Inset
  background: string
  hidden: boolean
  animation: Animation | undefined
  level: number
  /** Its document began as a reserve, which loads the page's script later. */
  startedAhead: boolean
  /** A reserve that waits for its page. */
  waiting: boolean
  /** Tells the reserve's document that it has its page. */
  assign?: () => void
  /** Its script runs, or has failed to. */
  started: boolean
  /** It could not be loaded: a notice offers to try again. */
  failed: boolean
  document: Document | undefined
  application: PageApplication | undefined
  closed: boolean
}

export interface FrameGroup {
  inset: Inset
  frames: Array<{ name: string; address: string; pageParam: string; background: string; page?: Page }>
}

/** The levels of a window's pages: frames lie above the tabs, tabs above the main page. */
const MAIN = 0
export const TAB = 1

// Documents stand in the order of these lists: one that is moved inside its parent loads again.
export const windows = shallowReactive<AppWindow[]>([])
export const pages = shallowReactive<Page[]>([])

let lastId = 0

/** Pages pass objects of their own, which would keep them in memory. */
export const copy = <Value>(value: Value): Value => value && JSON.parse(JSON.stringify(value))
export const addressOf = (url: string) => (/^https?:/.test(url) ? url : url.replace(/\.html$/, ''))
export const paramText = (pageParam: object | undefined) => JSON.stringify(pageParam ?? {})

const highest = <Item extends { level: number }>(items: Item[]) =>
  items.reduce<Item | undefined>((top, item) => (top && top.level > item.level ? top : item), undefined)

export const findWindow = (name: string) => windows.find((window) => window.name === name && !window.closed)
export const pagesOf = (window: AppWindow) => pages.filter((page) => page.window === window && !page.closed)
export const mainPage = (window: AppWindow) => pagesOf(window).find(({ level }) => level === MAIN)
export const frontWindow = computed(() => highest(windows.filter(({ closed }) => !closed)))
export const frontPage = computed(() => {
  const window = frontWindow.value
  return window && highest(pagesOf(window).filter(({ hidden }) => !hidden))
})

/** A document that waits for its page has the place of most pages. */
export const insetOfWindow = (window?: AppWindow): Inset => ({
  top: window && !window.bar ? 0 : BAR_HEIGHT,
  right: 0,
  bottom: 0,
  left: 0,
})

function addPage(startedAhead: boolean) {
  const page = shallowReactive<Page>({
    id: ++lastId,
    address: '',
    pageParam: '{}',
    window: undefined,
    frameName: '',
    title: '',
    inset: insetOfWindow(),
    background: '',
    hidden: false,
    animation: undefined,
    level: MAIN,
    startedAhead,
    waiting: false,
    started: false,
    failed: false,
    document: undefined,
    application: undefined,
    closed: false,
  })
  pages.push(page)
  return page
}

/** A page may open a frame at once, such as a picker or the first of its views. */
const RESERVES = 2

/** Starts a document before it is known which page it becomes. */
export function startReserve() {
  if (pages.filter((page) => page.startedAhead && !page.window).length < RESERVES) addPage(true)
}

type Place = Pick<Page, 'window' | 'address' | 'pageParam' | 'inset' | 'background' | 'level'> & Partial<Page>

export function showPage(place: Place) {
  const reserve = pageFiles.value?.[place.address] && pages.find(({ waiting }) => waiting)
  const page = Object.assign(reserve ?? addPage(false), place, { waiting: false })
  page.assign?.()
  page.assign = undefined
  return page
}

const uncovered = shallowRef<AppWindow>()
let uncoveredEnd: ReturnType<typeof setTimeout> | undefined

/**
 * Whether the window in front was still covered a moment ago. It then takes neither taps nor the back key: the second
 * half of a double tap was meant for what has just closed.
 */
export const isJustUncovered = computed(() => !!uncovered.value && uncovered.value === frontWindow.value)

export function uncover(window: AppWindow | undefined) {
  clearTimeout(uncoveredEnd)
  uncovered.value = window
  uncoveredEnd = setTimeout(() => (uncovered.value = undefined), DOUBLE_TAP)
}

function retire<Item extends { closed: boolean }>(list: Item[], item: Item) {
  if (item.closed) return
  item.closed = true
  setTimeout(() => list.splice(list.indexOf(item), 1), FAREWELL)
}

/** Takes away a page whose window stays. */
export function closePage(page: Page) {
  page.hidden = true
  retire(pages, page)
}

/** Where people want no movement, a window is there at once. Browsers don't always tell the end of an empty animation. */
const movesIn = () => !globalThis.matchMedia?.('(prefers-reduced-motion: reduce)').matches

function raise(window: AppWindow) {
  const front = frontWindow.value
  if (window === front) return
  if (front) front.arriving = false
  window.arriving = movesIn()
  window.level = 1 + Math.max(0, ...windows.map(({ level }) => level))
}

/**
 * Window names are unique. An open one comes to the front; its page loads afresh when the address or the parameters
 * differ, or when the caller asks for it.
 */
export function openWindow(options: BarWindowOptions, withBar: boolean) {
  const { name, title = '', slidBackEnabled = true, background = '#fff', reload } = options
  const address = addressOf(options.url)
  const pageParam = paramText(options.pageParam)
  const bar = withBar && !options.hideNavigationBar ? copy(options.navigationBar ?? {}) : undefined
  const looks = { title, bar, slidBackEnabled }

  let window = findWindow(name)
  if (window) {
    raise(window)
    const page = mainPage(window)
    if (!reload && page?.address === address && page.pageParam === pageParam) return
    pagesOf(window).forEach(closePage)
    window.groups.clear()
    Object.assign(window, looks)
  } else {
    window = shallowReactive({
      id: ++lastId,
      name,
      ...looks,
      level: 0,
      arriving: false,
      groups: new Map(),
      closed: false,
    })
    raise(window)
    windows.push(window)
  }
  showPage({ window, address, pageParam, background, inset: insetOfWindow(window), level: MAIN })
}

function takeAway(window: AppWindow) {
  const itsPages = pagesOf(window)
  const wasInFront = window === frontWindow.value
  retire(windows, window)
  for (const page of itsPages) retire(pages, page)
  if (wasInFront) uncover(frontWindow.value)
}

/** From below, so that none of them shows for a moment. */
function closeAbove(floor: number) {
  const above = windows.filter(({ level, closed }) => level > floor && !closed)
  above.sort((a, b) => a.level - b.level).forEach(takeAway)
}

/** The root window stays. */
export const canClose = ({ name }: AppWindow) => name !== ROOT

export function closeWindow(window: AppWindow) {
  if (canClose(window)) takeAway(window)
}

export function backTo(name: string) {
  const target = findWindow(name)
  if (target) closeAbove(target.level)
}

export const closeAll = () => closeAbove(0)

/** Only what the app has stored outlives it. The shell's own document stays, with its notices. */
export function restart() {
  closeAll()
  openWindow({ name: ROOT, url: ROOT_PAGE }, false)
}

export function setBar(window: AppWindow, { title, navigationBar }: { title?: string; navigationBar?: NavigationBar }) {
  if (!window.bar) return
  if (title !== undefined) window.title = title
  if (navigationBar) window.bar = { ...window.bar, ...copy(navigationBar) }
}
