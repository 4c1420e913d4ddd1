/*
 * Names the texts of ordering at the counter. `ORDERING_TEXTS` fills the slots that shared code
 * such as `useMenu` reads, and `CODE_PAYMENT_TEXTS` has one text for each stage of a payment by
 * code.
 */
import type { OrderingTexts } from '../cart/orderingTexts'

export const ORDERING_TEXTS: OrderingTexts = {
  loading: 'orderCore001.common.loading',
  search: 'orderCore001.kuaican.searchProducts',
  all: 'orderCore001.common.all',
  total: 'orderCore001.common.total',
  items: 'orderCore001.common.itemsUnit',
  receivable: 'orderCore001.common.receivable',
  selectFirst: 'orderCore001.kuaican.selectProductFirst',
  confirmClose: 'orderCore001.common.confirmCloseSelected',
  noMenu: {
    title: 'orderCore001.common.errorTitle',
    message: 'orderCore001.kuaican.noCatalogMessage',
    addService: 'orderCore001.kuaican.addService',
    addGoods: 'orderCore001.kuaican.addProduct',
    home: 'orderCore001.kuaican.backHome',
  },
}

/**
 * No type is declared here, so `as const` is what keeps the keys from widening to `string`.
 */
export const CODE_PAYMENT_TEXTS = {
  starting: 'orderCore001.kuaican.startingPayment',
  confirming: 'orderCore001.kuaican.confirmingPayment',
  paid: 'orderCore001.kuaican.paymentSuccess',
  failed: 'orderCore001.kuaican.paymentFailed',
  expired: 'orderCore001.kuaican.paymentTimeout',
} as const
