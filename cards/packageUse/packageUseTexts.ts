/*
 * Supplies the translation keys for using up a package: one set for the steps of the sale, one for
 * the two tabs and one for choosing an item.
 */
import type { GiftTexts } from '@/checkout/gifts/giftTexts'
import type { SaleTexts } from '@/checkout/sale/saleTexts'

/**
 * The keys share the prefix orderCore001, except handlerRequired, which lies in orderCore002.
 */
export const PACKAGE_USE_TEXTS: SaleTexts = {
  next: 'orderCore001.common.next',
  submit: 'orderCore001.common.submit',
  receivable: 'orderCore001.common.receivable',
  confirmOrder: 'orderCore001.common.confirmOrder',
  selectItem: 'orderCore001.times.selectItemFirst',
  discountRemark: 'orderCore001.common.discountRemarkRequired',
  handlerRequired: 'orderCore002.common.handlerRequired',
  confirmClose: 'orderCore001.common.confirmCloseSelected',
  amountEqual: 'orderCore001.common.amountMustEqual',
  saving: 'orderCore001.common.saving',
  orderTime: 'orderCore001.common.orderTime',
  orderTimeFuture: 'orderCore001.common.orderTimeFuture',
  units: 'orderCore001.date',
}

/**
 * The names match UseKind, so a kind can look up its tab and search texts directly.
 */
export const KIND_TEXTS = {
  service: { tab: 'orderCore001.common.services', search: 'orderCore001.times.searchServices' },
  goods: { tab: 'orderCore001.common.products', search: 'orderCore001.times.searchProducts' },
} as const

/**
 * within runs from days to years, and its order alone tells the units apart.
 */
export const CONTENT_TEXTS: GiftTexts = {
  choose: 'orderCore001.times.selectConsumedItems',
  cancel: 'orderCore001.common.cancel',
  unlimited: 'orderCore001.common.unlimited',
  usable: 'orderCore001.common.timesCount',
  noTimeLimit: 'orderCore001.common.noTimeLimit',
  within: [
    'orderCore001.common.withinDays',
    'orderCore001.common.withinWeeks',
    'orderCore001.common.withinMonths',
    'orderCore001.common.withinYears',
  ],
}
