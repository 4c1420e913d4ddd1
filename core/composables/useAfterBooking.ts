import { useReloadOnReturn } from './useReloadOnReturn'

/** Runs `reload` when the user comes back to the page and something has been booked in the meantime. */
export function useAfterBooking(reload: () => unknown) {
  // An order also changes without a booking: its QR payment arrives, or its commission is edited.
  useReloadOnReturn(['booked', 'event_reload_OrderList'], reload)
}
