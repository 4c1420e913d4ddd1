import type { Caller } from './caller'
import type { Events, ShellEvent } from './types'

export interface Listener {
  caller: Caller
  name: string
  fn: (event: ShellEvent<never>) => void
  interceptSwipeBack: boolean
  alone: boolean
}

const listeners = new Set<Listener>()

const listenersOf = (name: string) => [...listeners].filter((listener) => listener.name === name)

type Hears = (listener: Readonly<Listener>) => boolean

/** Whether a layer of a page, such as a popup, has these events for itself. */
export const isForLayer = (name: string, hears: Hears) =>
  listenersOf(name).some((listener) => listener.alone && hears(listener))

function call({ caller, fn }: Listener, event: ShellEvent<never>) {
  try {
    fn(event)
  } catch (error) {
    // The error is the page's own, and the page tells the user.
    caller.document.defaultView?.reportError(error)
  }
}

/** Reaches every page that listens by then, the sender too. */
function broadcast(name: string, extra: unknown) {
  const text: string | undefined = JSON.stringify(extra)
  setTimeout(() => {
    for (const listener of listenersOf(name)) {
      // An earlier one may have ended this one, or closed its page.
      if (!listeners.has(listener)) continue
      // Parsed by the page itself: lists and records are then of its own kinds.
      const json = listener.caller.document.defaultView?.JSON ?? JSON
      call(listener, text === undefined ? { name } : { name, value: json.parse(text) as never })
    }
  })
}

/** Sends an event of the shell's own; answers whether anybody hears it. */
export function tell(event: Omit<ShellEvent, 'value'>, hears: Hears = () => true) {
  const all = listenersOf(event.name).filter(hears)
  const latestAlone = all.filter(({ alone }) => alone).at(-1)
  const hearers = latestAlone ? [latestAlone] : all
  setTimeout(() => hearers.forEach((listener) => call(listener, event)))
  return hearers.length > 0
}

/** Calls back whenever the document has come within `threshold` points of its end. */
function watchEnd(document: Document, threshold: number, fn: () => void) {
  let wasNear = false
  const look = () => {
    const { scrollHeight, scrollTop, clientHeight } = document.documentElement
    const isNear = scrollHeight - scrollTop - clientHeight <= threshold
    if (isNear && !wasNear) fn()
    wasNear = isNear
  }
  document.addEventListener('scroll', look, { passive: true })
}

export function eventsOf(caller: Caller): Events {
  const end = (ends: (listener: Listener) => boolean) => {
    for (const listener of listeners) if (listener.caller === caller && ends(listener)) listeners.delete(listener)
  }
  caller.onClose(() => end(() => true))
  return {
    send: broadcast,
    on(name, fn, { interceptSwipeBack = false, alone = false, threshold = 0 } = {}) {
      const listener: Listener = { caller, name, fn, interceptSwipeBack, alone }
      listeners.add(listener)
      if (name === 'scrolltobottom')
        watchEnd(caller.document, threshold, () => tell({ name }, (other) => other === listener))
      return () => listeners.delete(listener)
    },
    off: (name, fn) => end((listener) => listener.name === name && (!fn || listener.fn === fn)),
  }
}
