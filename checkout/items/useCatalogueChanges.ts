import type { EventName } from '@/core/shell/events'
import { useShellEvent } from '@/core/shell/shell'

/** Loads what a till offers again when the user comes back from changing it. What is in the cart stays. */
export function useCatalogueChanges(events: EventName[], load: () => unknown) {
  let isStale = false
  for (const event of events) useShellEvent(event, () => (isStale = true))
  useShellEvent('viewappear', () => {
    if (isStale) void load()
    isStale = false
  })
}
