import type { NoParameters } from '@/core/shell/pages'
import type { PurchaseOpening } from './purchases'
import type { TermsGoods } from './suppliers/terms/supplierTerms'

declare module '@/core/shell/pages' {
  interface Pages {
    purchase_purchase_in_detail: PurchaseOpening
    purchase_purchase_in_direct: PurchaseOpening
    purchase_purchase_in_list: NoParameters
    purchase_purchase_in_photo: PurchaseOpening
    purchase_supplier_detail: { UpdateFlag?: 'I' | 'U'; SupplierNO?: string; SupplierDesc?: string }
    purchase_supplier_goods_batch: NoParameters
    purchase_supplier_goods_detail: Partial<TermsGoods>
    purchase_supplier_goods_list: NoParameters
    purchase_supplier_list: NoParameters
  }
}
