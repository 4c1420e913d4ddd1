import type { NoPayload } from '@/core/shell/events'
import type { ServiceChoice } from './booking/services'

declare module '@/core/shell/events' {
  interface Events {
    /** The whole choice, after every tap in the service picker. */
    change_reserve_service: ServiceChoice
    event_reload_reserve_list: NoPayload
    /** The user has chosen another view of the appointment board. */
    reserve_v2_tab_change: { index: number; key: 'timeline' | 'global' | 'parallel' | 'schedule' }
  }
}
