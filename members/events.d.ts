/*
 * Adds two events without payload to the shared `Events` interface.
 */
import type { NoPayload } from '@/core/shell/events'

declare module '@/core/shell/events' {
  interface Events {
    reload_MemberDetail: NoPayload
    reload_MemberDetailTags: NoPayload
  }
}
