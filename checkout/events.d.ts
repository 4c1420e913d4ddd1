/*
 * Adds the checkout's events and their payloads to the shared `Events` interface; the imports make
 * this a module, so the block below extends the existing declaration.
 */
import type { NoPayload } from '@/core/shell/events'
import type { Code } from '@/core/values/codes'
import type { OrderLine } from './order/orderValue'

declare module '@/core/shell/events' {
  interface Events {
    change_select_cate: { CateNO?: Code; CateDesc?: string }
    change_select_spec: { SpecNO?: Code; SpecDesc: string }
    change_select_track: { TrackTemplateID?: Code; TrackTemplateDesc?: string }
    debitcard_content_modify: OrderLine
    times_content_modify: OrderLine
    reload_OrderConfirmQuickSelectEmployee: NoPayload
    reload_order_payType: NoPayload
  }
}
