import type { LanguageMode } from '../language/language'
import type { ReloadSubject } from '../navigation/reloadPage'
import type { CalendarOptions, DayRange } from '../values/dateRanges'
import type { BadgeCounts } from '../workbench/badge'

export type NoPayload = { [name: string]: never } | undefined

/**
 * The payload of every event, by event name. These are the events of the shell and of `core/`; each domain adds its
 * own in its `events.d.ts`, in the way that `Pages` shows. A name that is built at run time is declared as a pattern.
 */
export interface Events extends Record<`event_reload_${ReloadSubject}`, NoPayload> {
  // Sent by the shell.
  keyback: NoPayload
  /** A button of the navigation bar was tapped. The listener's second argument says which. */
  navitembtn: NoPayload
  swiperight: NoPayload
  viewappear: NoPayload
  viewdisappear: NoPayload
  pause: NoPayload
  resume: NoPayload
  smartupdate: unknown
  smartupdatefinish: unknown

  appLanguageChanged: { locale: string; mode?: LanguageMode }
  merchant_country_changed: { countryCode?: string | null }
  privacy_consent_granted: { agreed: boolean }
  /** The user or the store has changed, so the home screen is built again. */
  init_root_frameGroup: NoPayload
  /** Money, balances or stock may have changed. Pages that show them use `useAfterBooking`. */
  booked: NoPayload
  showLoading: { isShow: boolean }
  openAddMenu: NoPayload
  reload_home_toolbar: NoPayload
  event_bagde_home: BadgeCounts
  event_bagde_frame3: BadgeCounts
  event_bagde_frame4: BadgeCounts
  [name: `openCalendar${string}`]: CalendarOptions
  [name: `changeCalendar${string}`]: CalendarOptions
  [name: `${string}_date_change`]: DayRange
}

export type EventName = keyof Events

/** The arguments of `sendEvent` after the name. */
export type Payload<Name extends EventName> = undefined extends Events[Name]
  ? [payload?: Events[Name]]
  : [payload: Events[Name]]
