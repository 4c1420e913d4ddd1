import type { NoPayload } from '@/core/shell/events'
import type { GoodsForm } from './goods/goods'
import type { ServiceForm } from './services/services'

declare module '@/core/shell/events' {
  interface Events {
    addAfterCallBackGoods: GoodsForm
    addAfterCallBackProject: ServiceForm
    kuaican_add_scan_goods_success: Pick<GoodsForm, 'Barcode' | 'GoodsNO' | 'GoodsID' | 'GoodsDesc'>
    reload_m_catelist: NoPayload
    reload_m_goodslist: NoPayload
    reload_m_servicelist: NoPayload
    reload_m_speclist: NoPayload
    reload_m_debitcardlist: NoPayload
    reload_m_saleSkuTemplate_list: NoPayload
    reload_m_timeslist: NoPayload
    reload_m_tracklist: NoPayload
    /** Scanned while the editor of new goods was in front of the till that had opened it. */
    scan_for_till: { code: string }
  }
}
