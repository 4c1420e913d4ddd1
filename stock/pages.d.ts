/*
 * Ties the name of each stock page to the parameters it is opened with, by merging them into the
 * shell's own `Pages` interface. It holds types only and leaves nothing behind at run time.
 */
import type { NoParameters } from '@/core/shell/pages'
import type { BatchFields, EditedBatch } from './batches/batches'
import type { PaperParameters } from './documents/usePaper'
import type { NamedGoods } from './onHand/stockOnHand'

/**
 * The imports above make this a module, so the block extends the existing declaration instead of
 * replacing it.
 */
declare module '@/core/shell/pages' {
  interface Pages {
    stock_adjust_detail: PaperParameters
    stock_adjust_list: NoParameters
    stock_check_detail: PaperParameters
    stock_check_list: NoParameters
    stock_inventory_batch_edit: EditedBatch
    /**
     * `Partial` lets the page open with or without goods already chosen.
     */
    stock_inventory_batch_list: Partial<NamedGoods>
    stock_inventory_batch_log_list: Partial<NamedGoods> & { BatchNO?: string }
    stock_inventory_consumable_list: NoParameters
    stock_inventory_expire_warning_list: NoParameters
    stock_inventory_goods_list: Partial<NamedGoods>
    stock_inventory_warning_list: NoParameters
    stock_log_list: Partial<NamedGoods> & Partial<BatchFields>
    stock_out_detail: PaperParameters
    stock_out_list: NoParameters
    stock_storage_detail: { UpdateFlag?: 'I' | 'U'; StockNO?: string; StockDesc?: string }
    stock_storage_list: NoParameters
    stock_trans_detail: PaperParameters
    stock_trans_list: NoParameters
  }
}
