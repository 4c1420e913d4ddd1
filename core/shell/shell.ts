import { onScopeDispose } from 'vue'
import type { ListenOptions, Shell, ShellEvent, ShellHost } from '@/shell/types'
import type { EventName, Events, Payload } from './events'
import type { PageName, Pages } from './pages'

/** Returns the shell that shows this page, or `undefined` if the page was opened alone in a browser. */
export function getShell(): Shell | undefined {
  if (window.parent === window) return
  try {
    return (window.parent as ShellHost).shellOf?.(window)
  } catch {
    return // framed by another site, which is no shell of ours
  }
}

/**
 * Returns what the opener gave this page. The name only selects the type. Every parameter may be missing, since a push
 * message can open any page.
 */
export function pageParameters<Name extends PageName>(_page: Name) {
  return (getShell()?.page.pageParam ?? {}) as Partial<Pages[Name]>
}

type Listener<Name extends EventName> = (payload: Events[Name], event: ShellEvent<Events[Name]>) => unknown

/** Listens until the returned function is called. Components use `useShellEvent`. */
export function onEvent<Name extends EventName>(name: Name, listener: Listener<Name>, options?: ListenOptions) {
  return getShell()?.events.on<Events[Name]>(name, (event) => listener(event.value as Events[Name], event), options)
}

/** Listens as long as the component lives. */
export function useShellEvent<Name extends EventName>(name: Name, listener: Listener<Name>, options?: ListenOptions) {
  const stop = onEvent(name, listener, options)
  if (stop) onScopeDispose(stop)
}

/** Sends an event to all open pages, this one included. */
export function sendEvent<Name extends EventName>(name: Name, ...[payload]: Payload<Name>) {
  getShell()?.events.send(name, payload)
}

/** Answers the opener of a pop-up page, by the event that the opener chose. Does nothing if it chose none. */
export function sendAnswer(callbackEvent: string | undefined, answer: object) {
  if (callbackEvent) getShell()?.events.send(callbackEvent, { ...answer, callbackEvent })
}
