import type { NoParameters } from '@/core/shell/pages'
import type { Code } from '@/core/values/codes'
import type { GoodsEditorParameters } from './goods/useGoodsEditor'

declare module '@/core/shell/pages' {
  interface Pages {
    data_setting_goods_cate_detail: { UpdateFlag: 'I' | 'U'; Type?: Code; CateNO?: Code; StoreID?: Code }
    data_setting_goods_cate_goods_sort_index: NoParameters
    data_setting_goods_cate_service_sort_index: NoParameters
    data_setting_goods_cate_list: { Type?: Code }
    data_setting_goods_cate_select: { Type?: Code; StoreID?: Code }
    data_setting_goods_debitcard_detail: { UpdateFlag: 'I' | 'U'; CardID?: Code; title?: string }
    data_setting_goods_debitcard_list: NoParameters
    data_setting_goods_goods_batch_batch_manage_index: NoParameters
    data_setting_goods_goods_batch_cate_index: NoParameters
    data_setting_goods_goods_batch_delete_index: NoParameters
    data_setting_goods_goods_batch_distribution_index: NoParameters
    data_setting_goods_goods_batch_expire_index: NoParameters
    data_setting_goods_goods_batch_index: NoParameters
    data_setting_goods_goods_batch_price_index: NoParameters
    data_setting_goods_goods_batch_sort_index: NoParameters
    data_setting_goods_goods_batch_spec_index: NoParameters
    data_setting_goods_goods_batch_tag_index: NoParameters
    data_setting_goods_service_batch_cate_index: NoParameters
    data_setting_goods_service_batch_delete_index: NoParameters
    data_setting_goods_service_batch_index: NoParameters
    data_setting_goods_service_batch_price_index: NoParameters
    data_setting_goods_service_batch_sort_index: NoParameters
    data_setting_goods_service_batch_tag_index: NoParameters
    data_setting_goods_goods_detail: GoodsEditorParameters
    data_setting_goods_goods_detail_canyin: GoodsEditorParameters & { FromKuaicanScan?: boolean }
    data_setting_goods_goods_list: NoParameters
    data_setting_goods_goods_saleSkuTemplate_edit: { UpdateFlag: 'I' | 'U'; SkuTemplateNO?: Code }
    data_setting_goods_goods_saleSkuTemplate_list: NoParameters
    data_setting_goods_goods_saleSkuTemplate_relation: { SkuTemplateNO: Code; SkuTemplateDesc?: string }
    data_setting_goods_service_detail: { UpdateFlag: 'I' | 'U'; ProjectID?: Code; Type?: 'addAfterCallBackProject' }
    data_setting_goods_service_list: NoParameters
    data_setting_goods_spec_detail: { UpdateFlag: 'I' | 'U'; SpecNO?: Code; Type?: Code }
    data_setting_goods_spec_list: { Type?: Code }
    data_setting_goods_spec_select: { Type?: Code }
    data_setting_goods_times_detail: { UpdateFlag: 'I' | 'U'; CardID?: Code; title?: string }
    data_setting_goods_times_list: NoParameters
    data_setting_goods_track_detail: { UpdateFlag: 'I' | 'U'; TrackTemplateID?: Code; Type?: Code }
    data_setting_goods_track_list: { Type?: Code }
    data_setting_goods_track_select: { Type?: Code }
  }
}
