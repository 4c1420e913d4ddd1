/*
 * Adds two events to the shell's `Events` map by declaration merging, each with its payload type.
 */
import type { OpportunityFilter } from '@/controls/opportunities/opportunityFilter'
import type { NoPayload } from '@/core/shell/events'

declare module '@/core/shell/events' {
  interface Events {
    event_reload_OPPDetail: NoPayload
    event_reload_OPPList: OpportunityFilter
  }
}
