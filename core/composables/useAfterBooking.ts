import type { EventName } from '../shell/events'
import { useReloadOnReturn } from './useReloadOnReturn'

/** An order also changes without a booking: its QR payment arrives, or its commission is edited. */
export const AFTER_BOOKING: EventName[] = ['booked', 'event_reload_OrderList']

/** Runs `reload` after something has been booked. A covered page waits until the user comes back. */
export const useAfterBooking = (reload: () => unknown) => useReloadOnReturn(AFTER_BOOKING, reload)
