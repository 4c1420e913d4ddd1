import { watch } from 'vue'
import { runPageCode } from '../pageCode'
import type { PageCalls, Shell } from '../types'
import * as frames from './frames'
import * as stack from './stack'
import type { Page } from './stack'
import { recentTap } from './taps'

/** Settles as soon as the condition holds. */
export const until = (holds: () => boolean) =>
  new Promise<void>((resolve) => {
    if (holds()) return resolve()
    const stop = watch(holds, () => (stop(), resolve()), { flush: 'sync' })
  })

const call: PageCalls['call'] = (target, method) => {
  const window = stack.findWindow(target)
  const frame = stack.pages.find(({ frameName, closed }) => frameName === target && !closed)
  const page = frame ?? (window && stack.mainPage(window))
  let called = false
  runPageCode(target, () => (called = !!page?.application?.call(method)))
  return called
}

type WindowParts = Pick<Shell, 'windows' | 'bar' | 'frames' | 'groups' | 'pages'>

/** What a page may do with its own window and with others. */
export function windowParts(page: Page): WindowParts {
  /** A page that has been closed or replaced speaks for its window no longer. */
  const own = () => (page.closed ? undefined : page.window)
  const frameOf = (name = page.frameName) => {
    const window = own()
    return window && frames.findFrame(window, name)
  }
  /** A page that was tapped to switch between its frames is still what lies under the finger. */
  function uncoverBelow(frame: Page) {
    const isSwitch = frame !== page && recentTap()?.frame === page.document?.defaultView?.frameElement
    if (!isSwitch) stack.uncover(frame.window)
  }

  return {
    windows: {
      open: (options) => stack.openWindow(options, false),
      openWithBar: (options) => stack.openWindow(options, true),
      close(name) {
        const window = name === undefined ? own() : stack.findWindow(name)
        if (window) stack.closeWindow(window)
      },
      backTo: stack.backTo,
    },

    bar: {
      set(options) {
        const window = own()
        if (window) stack.setBar(window, options)
      },
      title: () => own()?.title,
    },

    frames: {
      open(options) {
        const window = own()
        if (window) frames.openFrame(window, options)
      },
      show(name) {
        const frame = frameOf(name)
        if (frame) frame.hidden = false
      },
      hide(name, animation) {
        const frame = frameOf(name)
        if (!frame) return
        frames.hideFrame(frame, animation)
        uncoverBelow(frame)
      },
      toFront(name) {
        const frame = frameOf(name)
        if (frame) frames.raiseFrame(frame)
      },
      close(name) {
        const frame = frameOf(name)
        if (!frame) return
        stack.closePage(frame)
        uncoverBelow(frame)
      },
    },

    groups: {
      async open(options) {
        const window = own()
        if (!window) throw new Error('The window is closed.')
        const tab = frames.openGroup(window, options)
        await until(() => tab.started || tab.closed)
      },
      select(name, index, options) {
        const window = own()
        if (window) frames.selectTab(window, name, index, options)
      },
      close(name) {
        const window = own()
        if (window) frames.closeGroup(window, name)
      },
    },

    pages: { call },
  }
}
