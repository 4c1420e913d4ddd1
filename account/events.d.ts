/*
 * Adds an event without payload to those the shell knows.
 */
import type { NoPayload } from '@/core/shell/events'

declare module '@/core/shell/events' {
  interface Events {
    merchant_registered: NoPayload
  }
}
