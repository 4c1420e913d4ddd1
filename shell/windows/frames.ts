import type { Animation, FrameGroupOptions, FrameOptions } from '../types'
import { insetOf } from './area'
import {
  addressOf,
  closePage,
  copy,
  insetOfWindow,
  pagesOf,
  paramText,
  showPage,
  TAB,
  type AppWindow,
  type Page,
} from './stack'

export const findFrame = (window: AppWindow, name: string) =>
  pagesOf(window).find(({ frameName, level }) => level > TAB && frameName === name)

export function raiseFrame(frame: Page) {
  const others = pagesOf(frame.window!).filter((page) => page !== frame && page.level > TAB)
  others.sort((a, b) => a.level - b.level)
  // Numbered anew each time, so that the levels stay low.
  for (const [index, page] of [...others, frame].entries()) page.level = TAB + 1 + index
}

/** An open frame is shown again as it is, whatever the address and the parameters say. */
export function openFrame(window: AppWindow, options: FrameOptions) {
  const { name, url, title = '', pageParam, rect, background = 'transparent', animation } = options
  const frame =
    findFrame(window, name) ??
    showPage({
      window,
      frameName: name,
      title,
      address: addressOf(url),
      pageParam: paramText(pageParam),
      inset: insetOf(insetOfWindow(window), rect),
      background,
      level: TAB + 1,
    })
  frame.animation = copy(animation)
  frame.hidden = false
  raiseFrame(frame)
}

export function hideFrame(frame: Page, animation?: Animation) {
  frame.animation = copy(animation)
  frame.hidden = true
}

/** Loads the tab's page at its first selection, and again when the caller asks for it or names another page. */
export function selectTab(window: AppWindow, name: string, index: number, { reload = false, url = '' } = {}) {
  const group = window.groups.get(name)
  const tab = group?.frames[index]
  if (!group || !tab) return
  if (url) tab.address = addressOf(url)
  if (!tab.page || reload || tab.page.address !== tab.address) {
    if (tab.page) closePage(tab.page)
    const { address, pageParam, background } = tab
    tab.page = showPage({
      window,
      frameName: tab.name,
      address,
      pageParam,
      background,
      inset: group.inset,
      level: TAB,
    })
  }
  for (const { page } of group.frames) if (page) page.hidden = page !== tab.page
  return tab.page
}

export function closeGroup(window: AppWindow, name: string) {
  for (const { page } of window.groups.get(name)?.frames ?? []) if (page) closePage(page)
  window.groups.delete(name)
}

/** Only the first tab is loaded. A group of the same name makes room. */
export function openGroup(window: AppWindow, { name, rect, background, frames }: FrameGroupOptions) {
  closeGroup(window, name)
  window.groups.set(name, {
    inset: insetOf(insetOfWindow(window), rect),
    frames: frames.map((frame) => ({
      name: frame.name,
      address: addressOf(frame.url),
      pageParam: paramText(frame.pageParam),
      background: frame.background ?? background ?? 'transparent',
    })),
  })
  const first = selectTab(window, name, 0)
  if (!first) throw new Error(`The frame group ${name} has no frames.`)
  return first
}
