import type { NoPayload } from '@/core/shell/events'
import type { Pages } from '@/core/shell/pages'
import type { Code } from '@/core/values/codes'
import type { MemberRecord } from './members/members'
import type { FoundImage } from './pictures/imageSearch'
import type { ScanNotice } from './scanner/scannerEvents'

declare module '@/core/shell/events' {
  interface Events {
    select_member: MemberRecord
    /** A member was added on the way to a sale. */
    addMemberAfter: Partial<MemberRecord>
    select_employee: { EmployeeID: Code; UserName: string }
    image_search_select: FoundImage
    reload_m_storelist: NoPayload
    reload_OPPType: Record<string, never>
    win_title_more: NoPayload
    addFrames: { classID: string }

    // These open a pop-up page, or give an open one new parameters. The name ends with its `classID`.
    [name: `openEmployeeSelect${string}`]: Pages['cutsom_employee_select_index']
    [name: `changeEmployeeSelect${string}`]: Pages['cutsom_employee_select_index']
    [name: `changeEmployeeCommission${string}`]: Pages['cutsom_employee_commission_index']
    [name: `changePrice${string}`]: Pages['cutsom_price_index']
    [name: `changeTextarea${string}`]: Pages['cutsom_textarea_index']

    scanner_success: { content?: string }
    scanner_notify: ScanNotice
    scanner_close: NoPayload
    scanner_toggle_light: NoPayload
    scanner_host_close: NoPayload
    /** Whether the camera shows a picture. */
    scanner_camera: { works: boolean }
    scanner_overlay_ready: NoPayload
    scanner_host_pause: NoPayload
    scanner_host_resume: NoPayload
    scanner_host_toggle_light: NoPayload
  }
}
