/** Of the sales that fill one form. */
export const QUICK_TEXTS = {
  saving: 'orderCore003.common.saving',
  orderTime: 'orderCore003.quickOrder.orderTime',
  orderTimeFuture: 'orderCore003.common.orderTimeFuture',
  units: 'orderCore003.common',
} as const
