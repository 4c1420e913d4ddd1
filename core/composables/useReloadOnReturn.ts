import type { EventName } from '../shell/events'
import { useShellEvent } from '../shell/shell'

/** Runs `reload` when the user comes back to the page and one of these events came in the meantime. */
export function useReloadOnReturn(events: EventName[], reload: () => unknown) {
  let isStale = false
  for (const event of events) useShellEvent(event, () => (isStale = true))
  useShellEvent('viewappear', () => {
    if (isStale) void reload()
    isStale = false
  })
}
