/*
 * Keeps the counts that the latest `event_toolbar_badge` brought and returns a function that looks
 * up the number for an entry.
 */
import { shallowRef } from 'vue'
import type { BadgeCounts } from '@/core/workbench/badge'
import { useAfterBooking } from '@/core/composables/useAfterBooking'
import { sendEvent, useShellEvent } from '@/core/shell/shell'
import type { ToolbarEntry } from '@/core/workbench/toolbarCatalogue'
import { $toolbar_config } from '@/core/workbench/toolbarConfig'

/** What waits behind an entry of the workbench, as the home last told. */
export function useToolbarBadges() {
  const badgeData = shallowRef<BadgeCounts>({})
  // Each event replaces the whole object, as a `shallowRef` does not notice changes inside it.
  useShellEvent('event_toolbar_badge', (counts = {}) => (badgeData.value = counts))
  useAfterBooking(() => sendEvent('reload_home_badge'))

  return ({ url }: ToolbarEntry) => {
    const field = $toolbar_config.getToolbarBadgeField(url)
    // An entry without a field, a missing count and a text that is no number all give 0.
    return field ? Number(badgeData.value[field]) || 0 : 0
  }
}
