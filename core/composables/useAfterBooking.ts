import { useShellEvent } from '../shell/shell'

/** Runs `reload` when the user comes back to the page and something has been booked in the meantime. */
export function useAfterBooking(reload: () => unknown) {
  let isStale = false
  // An order also changes without a booking: its QR payment arrives, or its commission is edited.
  for (const event of ['booked', 'event_reload_OrderList'] as const) useShellEvent(event, () => (isStale = true))
  useShellEvent('viewappear', () => {
    if (isStale) void reload()
    isStale = false
  })
}
