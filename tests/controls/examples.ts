/*
 * Lists gallery and popup pages by name with what each needs to open: parameters, an account to
 * sign in with, or nothing.
 */
import { accounts } from '@/demo-backend/accounts'
import type { Examples } from '../support'

/**
 * Shared by the pages that answer through an event; the others get only their own parameters.
 */
const popup = { classID: '1', callbackEvent: 'answer' }

/**
 * The keys are page names as the program spells them. The calendar test opens
 * 'cutsom_calendar_index' too, so correcting the spelling here would lose the page.
 */
export default {
  custom_scanner_host_index: {},
  custom_scanner_overlay_index: {},
  cutsom_addMenu_index: {},
  cutsom_calendar_index: { params: popup },
  cutsom_changeStore_canyin_index: { account: accounts.restaurant.owner },
  cutsom_changeStore_index: {},
  cutsom_employee_commission_index: {
    params: { ...popup, desc: 'Facial', price: 198, saleCommission: 198, value: {} },
  },
  cutsom_employee_select_index: { params: { ...popup, value: {} } },
  cutsom_employee_select_win_index: {},
  cutsom_imagePreview_index: { params: { urls: ['/icon.svg', '/icon.svg'] } },
  cutsom_image_search_index: { params: { keyword: 'tea', searchID: '1' } },
  cutsom_member_select_index: {},
  cutsom_member_select_plus: {},
  cutsom_nodata_index: {},
  cutsom_price_index: { params: { ...popup, title: 'Price', value: 12.5 } },
  cutsom_textarea_index: { params: { ...popup, title: 'Note', value: 'Call before noon' } },
  cutsom_win_index: { params: { title: 'Privacy policy', name: 'policy', url: 'policy_privacy' } },
} satisfies Examples
