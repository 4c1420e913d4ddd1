import { onScopeDispose } from 'vue'
import type { ListenOptions, Shell, ShellEvent, ShellHost } from '@/shell/types'

/** The shell that shows this page; nothing when the page was opened alone in a browser. */
export function getShell(): Shell | undefined {
  if (window.parent === window) return
  try {
    return (window.parent as ShellHost).shellOf?.(window)
  } catch {
    return // framed by another site, which is no shell of ours
  }
}

/** What the opener gave this page. */
export function pageParameters<Parameters extends object>(): Partial<Parameters> {
  return (getShell()?.page.pageParam ?? {}) as Partial<Parameters>
}

/** Listens as long as the component lives. */
export function useShellEvent<Value = unknown>(
  name: string,
  fn: (value: Value, event: ShellEvent<Value>) => void,
  options?: ListenOptions,
) {
  const stop = getShell()?.events.on<Value>(name, (event) => fn(event.value as Value, event), options)
  if (stop) onScopeDispose(stop)
}

export function sendEvent(name: string, extra?: unknown) {
  getShell()?.events.send(name, extra)
}
