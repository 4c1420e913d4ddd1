import type { NoPayload } from '@/core/shell/events'
import type { BadgeCounts } from '@/core/workbench/badge'
import type { PushPayload } from './push/pushHelpers'

declare module '@/core/shell/events' {
  interface Events {
    /** The data tab has started, and asks which section was chosen meanwhile. `home_data_action` is the answer. */
    ask_data_section: NoPayload
    changeTabbar: { tabIndex: number }
    event_toolbar_badge: BadgeCounts | undefined
    home_data_action: { action: 'store' | 'customer' | 'employee' }
    push_message_clicked: PushPayload
    push_message_received: PushPayload
    reload_home: NoPayload
    reload_home_badge: NoPayload
  }
}
