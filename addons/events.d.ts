import type { NoPayload } from '@/core/shell/events'
import type { VehicleRow } from './vehicles/vehicles'

declare module '@/core/shell/events' {
  interface Events {
    reload_deposit_list: NoPayload
    reload_MemberPetList: Record<string, never>
    reload_ConstructionList: NoPayload
    reload_MemberCarList: NoPayload
    /** The vehicle that was picked for a work order. */
    select_car: VehicleRow
  }
}
