import { useShellEvent } from '@/core/shell/shell'

/** Loads a till's services and goods again when the user comes back from changing them. What is in the cart stays. */
export function useCatalogueChanges(load: () => unknown) {
  let isStale = false
  // The goods editor of restaurants and shops sends only the second.
  for (const event of ['reload_orderOutsider', 'reload_m_goodslist'] as const) {
    useShellEvent(event, () => (isStale = true))
  }
  useShellEvent('viewappear', () => {
    if (isStale) void load()
    isStale = false
  })
}
