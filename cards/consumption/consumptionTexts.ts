/*
 * Supplies the translation keys for paying from a card balance: two sets for the steps of the sale
 * and one for choosing gifts.
 */
import type { GiftTexts } from '@/checkout/gifts/giftTexts'
import type { SaleTexts } from '@/checkout/sale/saleTexts'

/**
 * CARD_TEXTS copies this set, so a change here reaches both. units names the group
 * orderDebitcard.date, in which orderTimeFuture also lies, and not a single text.
 */
export const TIERS_TEXTS: SaleTexts = {
  next: 'orderDebitcard.action.next',
  submit: 'orderDebitcard.action.submit',
  receivable: 'orderDebitcard.summary.receivable',
  confirmOrder: 'orderDebitcard.order.confirmOrder',
  selectItem: 'orderDebitcard.message.selectItemFirst',
  discountRemark: 'orderDebitcard.message.discountMemoRequired',
  confirmClose: 'orderDebitcard.message.selectedCloseConfirm',
  amountEqual: 'orderDebitcard.message.paymentAmountMustEqual',
  saving: 'orderDebitcard.message.saving',
  orderTime: 'orderDebitcard.order.orderTime',
  orderTimeFuture: 'orderDebitcard.date.futureNotAllowed',
  units: 'orderDebitcard.date',
}

/** Paying with one card also requires an employee on every line. */
export const CARD_TEXTS: SaleTexts = { ...TIERS_TEXTS, handlerRequired: 'orderDebitcard.message.handlerRequired' }

/**
 * The entries of within run from days to years; nothing but their position tells the units apart,
 * so keep that order.
 */
export const GIFT_TEXTS: GiftTexts = {
  choose: 'orderDebitcard.sheet.selectItems',
  cancel: 'orderDebitcard.action.cancel',
  unlimited: 'orderDebitcard.validity.unlimitedCount',
  usable: 'orderDebitcard.validity.count',
  noTimeLimit: 'orderDebitcard.validity.noTimeLimit',
  within: [
    'orderDebitcard.validity.days',
    'orderDebitcard.validity.weeks',
    'orderDebitcard.validity.months',
    'orderDebitcard.validity.years',
  ],
}
