import type { EventName } from '../shell/events'
import { useShellEvent } from '../shell/shell'

/** Runs `reload` after one of these events. While another window covers the page, it waits until the user comes back. */
export function useReloadOnReturn(events: EventName[], reload: () => unknown) {
  let isCovered = false
  let isStale = false

  function follow() {
    if (isStale && !isCovered) {
      isStale = false
      void reload()
    }
  }

  for (const event of events) {
    useShellEvent(event, () => {
      isStale = true
      follow()
    })
  }
  useShellEvent('viewdisappear', () => (isCovered = true))
  useShellEvent('viewappear', () => {
    isCovered = false
    follow()
  })
}
