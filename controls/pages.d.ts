import type { NoParameters, PageName } from '@/core/shell/pages'
import type { Code } from '@/core/values/codes'
import type { CalendarOptions } from '@/core/values/dateRanges'
import type { Amount } from '@/core/values/money'
import type { EmployeeSelection } from './commission/employeeSelect'
import type { Bounds } from './numbers/numberEntry'
import type { ImageSearch } from './pictures/imageSearch'

/** What all pop-up pages take that answer by event. */
interface Popup {
  /** Ends the name of the event that gives an open pop-up new parameters. */
  classID?: string
  callbackEvent?: string
  title?: string
}

declare module '@/core/shell/pages' {
  interface Pages {
    control_gallery: { only?: string; MemberID?: string }
    custom_scanner_host_index: NoParameters
    custom_scanner_overlay_index: { belowBar?: boolean }
    cutsom_addMenu_index: NoParameters
    cutsom_calendar_index: CalendarOptions
    cutsom_changeStore_canyin_index: NoParameters
    cutsom_changeStore_index: NoParameters
    cutsom_employee_commission_index: Popup & {
      /** Who is credited with the line of a sale, by `EmployeeID`. */
      value?: Record<string, { name: string; saleCommission: number | string }>
      desc?: string
      price?: Amount
      arrear?: Amount
      /** The amount to share out. */
      saleCommission?: Amount
    }
    cutsom_employee_select_index: Popup & { value?: EmployeeSelection; targetFrameName?: string }
    cutsom_employee_select_win_index: { StdQueryName?: string; value?: EmployeeSelection }
    cutsom_imagePreview_index: { urls: string[]; startPosition?: number }
    cutsom_image_search_index: ImageSearch
    cutsom_member_select_index: NoParameters
    cutsom_member_select_plus: { MemberAddPageAddDebitCard?: Code; MemberConsume?: number; addAfterCallback?: number }
    cutsom_nodata_index: NoParameters
    cutsom_price_index: Popup & Bounds & { value?: Amount }
    cutsom_textarea_index: Popup & { value?: string }
    cutsom_win_index: {
      title?: string
      /** The name of the frame below the header, the page that it shows, and that page's parameters. */
      name: string
      url?: PageName
      pageParam?: object
      toolbar?: unknown[]
    }
  }
}
