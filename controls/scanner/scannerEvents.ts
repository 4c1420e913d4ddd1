/** The frames that a scanner view lays over its page. */
export const CAMERA_FRAME = 'custom_scanner_host_index'
export const CONTROL_FRAME = 'custom_scanner_overlay_index'

/** The result of the last scan. */
export interface ScanNotice {
  desc: string
  qty: number
  total: number
  type: 'success' | 'fail'
}
