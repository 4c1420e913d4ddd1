/*
 * Gives the two prepaid sales their wording as language keys, one complete set for cards and one
 * for packages. `usePrepaidSale` takes either set, translates the loading text itself and passes
 * the whole set on to the submit step.
 */
import type { SaleTexts } from '@/checkout/sale/saleTexts'
import type { TextKey } from '@/core/language/textKeys'

/**
 * Adds the keys for the product list to those that a sale needs.
 */
export interface PrepaidTexts extends SaleTexts {
  loading: TextKey
  search: TextKey
  noMore: TextKey
}

/**
 * Has no `discountRemark`, which the type allows to be left out.
 */
export const CARD_TEXTS: PrepaidTexts = {
  loading: 'common.loading',
  search: 'debitcardOrder.searchPlaceholder',
  noMore: 'common.noMore',
  next: 'debitcardOrder.next',
  submit: 'common.submit',
  receivable: 'debitcardOrder.receivable',
  confirmOrder: 'debitcardOrder.confirmOrder',
  payment: 'debitcardOrder.pay',
  selectItem: 'debitcardOrder.selectFirst',
  priceRequired: 'orderCore001.debitcard.rechargeRequired',
  confirmClose: 'debitcardOrder.closeSelectedConfirm',
  amountEqual: 'debitcardOrder.amountMustEqual',
  saving: 'debitcardOrder.saving',
  orderTime: 'debitcardOrder.orderTime',
  orderTimeFuture: 'debitcardOrder.futureTime',
  units: 'debitcardOrder',
}

/**
 * Has the same entries as the card set, plus `discountRemark` for the note on a discounted line.
 */
export const PACKAGE_TEXTS: PrepaidTexts = {
  loading: 'orderTimesAdd.common.loading',
  search: 'orderTimesAdd.search.placeholder',
  noMore: 'orderTimesAdd.list.noMore',
  next: 'orderTimesAdd.actions.next',
  submit: 'orderTimesAdd.actions.submit',
  receivable: 'orderTimesAdd.payment.receivable',
  confirmOrder: 'orderTimesAdd.page.confirmOrder',
  payment: 'orderTimesAdd.page.payment',
  selectItem: 'orderTimesAdd.validation.selectTimesCardFirst',
  priceRequired: 'orderCore003.times.salePriceRequired',
  discountRemark: 'orderTimesAdd.validation.discountMemoRequired',
  confirmClose: 'orderTimesAdd.confirm.closeWithSelection',
  amountEqual: 'orderTimesAdd.validation.paymentAmountMustEqual',
  saving: 'orderTimesAdd.common.saving',
  orderTime: 'orderTimesAdd.order.orderTime',
  orderTimeFuture: 'orderTimesAdd.validation.orderTimeNotFuture',
  units: 'orderTimesAdd.date',
}
