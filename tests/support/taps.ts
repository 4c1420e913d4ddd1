import type { Frame, Page } from '@playwright/test'
import { screensInFront } from './inspection'

interface ObservedWindow extends Window {
  /** What listens for clicks. A handler of Vue's holds in `value` what it calls. */
  clickHandlers: WeakMap<EventTarget, { value?: unknown }>
}

/** Runs in every document ahead of its own scripts. */
export function recordClickHandlers() {
  const handlers = new WeakMap<EventTarget, object>()
  Object.assign(window, { clickHandlers: handlers })
  const { addEventListener } = EventTarget.prototype
  EventTarget.prototype.addEventListener = function (type, handler, options) {
    if (type === 'click' && handler) handlers.set(this, handler)
    addEventListener.call(this, type, handler, options)
  }
}

/**
 * Runs in a document and finds the places that look as if they lead on: the arrows at the far end of rows, and the cards
 * over which a button is stretched. Until `end`, clicks have no effect, and those that nothing would answer are noted.
 */
function watchTaps() {
  const { clickHandlers } = window as unknown as ObservedWindow
  const ignored: string[] = []
  let tapped: Element

  /** Vant's own handler of a clickable cell does nothing. Vue joins the page's handler to it, in a list. */
  function answers(target: EventTarget) {
    const handler = clickHandlers.get(target)
    if (!handler || !(target instanceof Element)) return false
    return !target.matches('.van-cell--clickable') || Array.isArray(handler.value)
  }

  function note(click: MouseEvent) {
    click.preventDefault()
    click.stopImmediatePropagation()
    if (click.composedPath().some(answers)) return
    const row = tapped.closest<HTMLElement>('.van-cell, article, section')
    ignored.push(`${tapped.localName}.${tapped.className} of "${row?.innerText.replace(/\s+/g, ' ').slice(0, 60)}"`)
  }
  window.addEventListener('click', note, { capture: true })

  const isStretched = (button: Element) =>
    getComputedStyle(button).position === 'static' && getComputedStyle(button, '::after').position === 'absolute'
  const stretched = [...document.querySelectorAll<HTMLElement>('button, a')].filter(isStretched)
  const arrows = document.querySelectorAll(':not(:disabled) > .van-icon-arrow')
  const cards = stretched.flatMap((button) => button.offsetParent ?? []) // a hidden button has none
  const places = [...arrows, ...cards].filter((place) => place.checkVisibility())

  /** The popup, bar or floating button to which an element belongs. */
  function layerOf(element: Element | null): Element | null {
    const isLayer = element && /fixed|sticky/.test(getComputedStyle(element).position)
    return !element || isLayer ? element : layerOf(element.parentElement)
  }

  /** Nothing lies over the place here, and no other button inside it. */
  function isFree(place: Element, x: number, y: number) {
    const top = document.elementFromPoint(x, y)
    const layer = layerOf(top)
    const control = top?.closest('button, a, input, textarea, [tabindex]')
    const isOther = control && control !== place && place.contains(control) && !isStretched(control)
    return top && (!layer || layer.contains(place)) && !isOther
  }

  /** Returns where on the screen to tap: in the middle of the place, or as near to it as is free. */
  function aimAt(index: number) {
    tapped = places[index]!
    tapped.scrollIntoView({ block: 'center', behavior: 'instant' })
    const { left, top, width, height } = tapped.getBoundingClientRect()
    let x = left + width / 2
    const heights = [0.5, 0.4, 0.6, 0.3, 0.7, 0.2, 0.8, 0.1, 0.9].map((part) => top + height * part)
    let y = heights.find((y) => isFree(tapped, x, y))
    if (y === undefined) return
    for (let view: Window = window; view !== view.parent; view = view.parent) {
      const frame = view.frameElement!
      x += frame.getBoundingClientRect().left
      y += frame.getBoundingClientRect().top
      if (view.parent.document.elementFromPoint(x, y) !== frame) return // a dialog of the shell is open
    }
    return { x, y }
  }

  const end = () => window.removeEventListener('click', note, { capture: true })
  return { count: places.length, aimAt, end, ignored }
}

async function ignoredTapsOn(frame: Frame, { mouse }: Page) {
  const watch = await frame.evaluateHandle(watchTaps)
  const count = await watch.evaluate(({ count }) => count)
  for (let index = 0; index < count; index++) {
    const point = await watch.evaluate(({ aimAt }, index) => aimAt(index), index)
    // Not a finger: if a slow machine lifts it late, the browser takes the tap for a long press.
    if (point) await mouse.click(point.x, point.y)
  }
  return watch.evaluate(({ end, ignored }) => {
    end()
    return ignored.map((place) => `A tap does nothing: ${place}`)
  })
}

/**
 * Taps the far end of each row that has an arrow, and the free middle of each card that is a button as a whole, in the
 * window in front. Returns those where nothing would happen. It really presses, since a pressed button may change its
 * place in the stack. The context needs `recordClickHandlers` from the start.
 */
export async function ignoredTaps(page: Page) {
  const ignored: string[] = []
  for (const frame of await screensInFront(page)) ignored.push(...(await ignoredTapsOn(frame, page)))
  return ignored
}
