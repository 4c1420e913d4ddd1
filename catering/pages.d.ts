/*
 * Adds the pages for table settings and catering orders to the shell's `Pages`, each with the
 * parameters it is opened with. The entries exist only for the type check and merge with those
 * declared elsewhere.
 */
import type { NoParameters } from '@/core/shell/pages'
import type { Code } from '@/core/values/codes'
import type { StoreParameters, TableEditorParameters } from './tableSettings/tableSettings'

/**
 * The imports above make this a module, so the block extends the shell's module instead of
 * declaring a new one.
 */
declare module '@/core/shell/pages' {
  interface Pages {
    data_setting_table_open_table_setting_index: StoreParameters
    data_setting_table_open_table_setting_storelist: NoParameters
    data_setting_table_table_manager_cate: { UpdateFlag?: 'I' | 'U'; CateNO?: Code }
    data_setting_table_table_manager_detail: TableEditorParameters
    data_setting_table_table_manager_list: StoreParameters
    data_setting_table_table_manager_storelist: NoParameters
    data_setting_table_table_manager_table_pic: StoreParameters
    data_setting_table_table_manager_table_pic_unified: StoreParameters
    order_catering_calling_pickUp: NoParameters
    order_catering_kuaican_index: { MemberID?: Code }
    order_catering_table_add: { TableNO: Code; TableDesc: string; PaperNO: Code }
    /** `TableTag` is "0" to move the order to a free table, and "1" to merge it into one in use. */
    order_catering_changTable_index: { TableTag: '0' | '1'; TableNO: Code; PaperNO: Code }
    /**
     * `PaperNO` may be left out here, unlike for `order_catering_table_add`.
     */
    order_catering_table_detail: { TableNO: Code; PaperNO?: Code }
    /**
     * The dish alone doesn't identify a line, as it can be in several rounds or have other
     * options. `Idx`, `SKU` and `SKUKV` tell these apart.
     */
    order_catering_table_goods_discount: { TableNO: Code; RelContentID: Code; Idx: Code; SKU?: string; SKUKV?: string }
    order_catering_table_index: NoParameters
    order_catering_table_order_detail: { PaperNO: Code }
    order_catering_table_order_discount: { TableNO: Code }
    order_catering_table_order_list: NoParameters
  }
}
