import type { OpportunityFilter } from '@/controls/opportunities/opportunityFilter'

declare module '@/core/shell/events' {
  interface Events {
    event_reload_OPPList: OpportunityFilter
  }
}
