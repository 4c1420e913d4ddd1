import type { Caller } from '../caller'
import { runPageCode } from '../pageCode'
import { shellText } from '../texts'
import type { PullToRefresh } from '../types'

/** How far the header has to come down, and how far it comes at most. */
const FAR_ENOUGH = 64
const FARTHEST = 96
/** The header follows the finger more slowly. */
const SLOWNESS = 0.5
/** Before the finger has moved this far, its direction is not known. */
const UNDECIDED = 8

const HEADER = `
<style>
  :host { all: initial; }
  .header, .button {
    position: fixed; z-index: 1990; display: grid; place-items: center;
    color: #fff; background: var(--background); border: 0; border-radius: 50%;
  }
  .header {
    top: -48px; left: calc(50% - 20px); width: 40px; height: 40px;
    box-shadow: 0 2px 8px rgb(0 0 0 / 25%); pointer-events: none;
    transform: translateY(var(--pull, 0)); opacity: var(--strength, 0);
  }
  .header:not(.pulled) { transition: transform 0.2s, opacity 0.2s; }
  .header svg { transform: rotate(calc(var(--strength, 0) * 270deg)); }
  .header.busy { --pull: ${FAR_ENOUGH}px; --strength: 1; }
  .header.busy svg { animation: turn 0.9s linear infinite; }
  .button {
    top: 22%; right: 0; width: 22px; height: 36px; padding: 0; border-radius: 18px 0 0 18px;
    opacity: 0.4; cursor: pointer; transition: width 0.15s, opacity 0.15s;
  }
  .button:hover, .button:focus-visible { width: 40px; opacity: 1; }
  .button svg { width: 16px; }
  svg { width: 22px; fill: none; stroke: currentcolor; stroke-width: 2.2; stroke-linecap: round; stroke-linejoin: round; }
  @media not all and (hover: hover) and (pointer: fine) { .button { display: none; } }
  @keyframes turn { to { transform: rotate(360deg); } }
</style>
<div class="header" role="status"></div>
<button class="button" type="button"></button>`

const ARROW = '<svg viewBox="0 0 24 24" aria-hidden="true"><path d="M19 12a7 7 0 1 1-2-5l2 2M19 4v5h-5" /></svg>'

function createHeader(document: Document, background: string) {
  const host = document.createElement('div')
  const shadow = host.attachShadow({ mode: 'open' })
  shadow.innerHTML = HEADER
  const header = shadow.querySelector<HTMLElement>('.header')!
  const button = shadow.querySelector<HTMLElement>('.button')!
  header.innerHTML = button.innerHTML = ARROW
  button.ariaLabel = button.title = shellText('refresh')
  host.style.setProperty('--background', background)
  document.body.append(host)
  return { header, button }
}

/** Whether a pull that starts here would scroll something, or moves a pop-up that lies over the page. */
function isTaken(document: Document, target: Element) {
  if (document.scrollingElement!.scrollTop > 0 || target.closest('[role="dialog"]')) return true
  for (let element: Element | null = target; element; element = element.parentElement) {
    if (element.scrollTop > 0) return true
  }
  return false
}

function followPulls({ document, window }: Caller, header: HTMLElement, refresh: () => void) {
  let start: { x: number; y: number } | undefined
  let pull = 0

  function show(distance: number) {
    pull = distance
    header.classList.toggle('pulled', distance > 0)
    header.style.cssText = distance ? `--pull: ${distance}px; --strength: ${Math.min(1, distance / FAR_ENOUGH)}` : ''
  }

  function end() {
    const isFar = pull >= FAR_ENOUGH
    start = undefined
    show(0)
    if (isFar) refresh()
  }

  // On the window, after everything in the page: what moves under the finger keeps the gesture to itself.
  const listen = (type: 'touchstart' | 'touchmove' | 'touchend' | 'touchcancel', fn: (event: TouchEvent) => void) =>
    window.addEventListener(type, fn, { passive: true })

  listen('touchstart', ({ touches, target }) => {
    const [{ clientX: x, clientY: y }] = touches as unknown as [Touch]
    start = touches.length > 1 || isTaken(document, target as Element) ? undefined : { x, y }
    show(0)
  })
  listen('touchmove', ({ touches, defaultPrevented }) => {
    if (!start) return
    const { clientX, clientY } = touches[0]!
    const down = clientY - start.y
    const aside = Math.abs(clientX - start.x)
    if (!pull && Math.max(aside, Math.abs(down)) < UNDECIDED) return
    const isPull = pull > 0 || down > aside
    if (defaultPrevented || !isPull || document.scrollingElement!.scrollTop > 0) start = undefined
    show(start ? Math.min(FARTHEST, Math.max(0, down * SLOWNESS)) : 0)
  })
  listen('touchend', end)
  listen('touchcancel', () => {
    pull = 0
    end()
  })
}

/** A header that comes down from the page's top edge. Who uses a mouse has a small button and the key F5. */
export function pullToRefresh(caller: Caller): PullToRefresh {
  const { document } = caller
  let header: HTMLElement | undefined
  let pulled: () => void

  function refresh() {
    header!.classList.add('busy')
    runPageCode('a refresh', pulled)
  }

  return {
    enable(onPull, { background }) {
      pulled = onPull
      if (header) return
      const parts = createHeader(document, background)
      header = parts.header
      parts.button.addEventListener('click', refresh)
      followPulls(caller, header, refresh)
      document.documentElement.style.overscrollBehaviorY = 'none'
      document.addEventListener('keydown', (event) => {
        if (event.key !== 'F5' || event.ctrlKey || event.shiftKey) return
        event.preventDefault()
        refresh()
      })
    },
    done: () => header?.classList.remove('busy'),
  }
}
