/*
 * Adds the event `reload_table_manager_list` to the shell's `Events` by declaration merging.
 */
import type { NoPayload } from '@/core/shell/events'

declare module '@/core/shell/events' {
  interface Events {
    reload_table_manager_list: NoPayload
  }
}
