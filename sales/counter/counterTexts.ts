import type { SaleTexts } from '@/checkout/sale/saleTexts'

/** Of the sales that start from the whole catalogue. */
export const COUNTER_TEXTS: SaleTexts = {
  next: 'orderCore002.common.next',
  submit: 'orderCore002.common.submit',
  receivable: 'orderCore002.common.receivable',
  confirmOrder: 'orderCore002.common.confirmOrder',
  payment: 'orderCore002.common.payment',
  selectItem: 'orderCore002.common.selectItem',
  discountRemark: 'orderCore002.common.discountRemark',
  handlerRequired: 'orderCore002.common.handlerRequired',
  confirmClose: 'orderCore002.common.confirmClose',
  amountEqual: 'orderCore002.common.amountEqual',
  saving: 'orderCore002.common.saving',
  orderTime: 'orderCore002.common.orderTime',
  orderTimeFuture: 'orderCore002.common.orderTimeFuture',
  units: 'orderCore002.common',
}
