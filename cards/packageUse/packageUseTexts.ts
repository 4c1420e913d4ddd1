import type { GiftItem } from '@/checkout/gifts/giftEntries'
import type { SaleTexts } from '@/checkout/sale/saleTexts'
import { translate } from '@/core/language/language'
import { isCode } from '@/core/values/codes'

export const PACKAGE_USE_TEXTS: SaleTexts = {
  next: 'orderCore001.common.next',
  submit: 'orderCore001.common.submit',
  receivable: 'orderCore001.common.receivable',
  confirmOrder: 'orderCore001.common.confirmOrder',
  selectItem: 'orderCore001.times.selectItemFirst',
  discountRemark: 'orderCore001.common.discountRemarkRequired',
  confirmClose: 'orderCore001.common.confirmCloseSelected',
  amountEqual: 'orderCore001.common.amountMustEqual',
  saving: 'orderCore001.common.saving',
  orderTime: 'orderCore001.common.orderTime',
  orderTimeFuture: 'orderCore001.common.orderTimeFuture',
  units: 'orderCore001.date',
}

export const KIND_TEXTS = {
  service: { tab: 'orderCore001.common.services', search: 'orderCore001.times.searchServices' },
  goods: { tab: 'orderCore001.common.products', search: 'orderCore001.times.searchProducts' },
} as const

const VALIDITY_UNITS = ['withinDays', 'withinWeeks', 'withinMonths', 'withinYears'] as const

export const usesText = ({ NumberEnabled, Number: count }: GiftItem) =>
  isCode(NumberEnabled, 1)
    ? translate('orderCore001.common.unlimited')
    : translate('orderCore001.common.timesCount', { count })

export function validityText({ EndDaysEnabled, EndDays, EndDaysType }: GiftItem) {
  if (isCode(EndDaysEnabled, 1)) return translate('orderCore001.common.noTimeLimit')
  const unit = VALIDITY_UNITS[Number(EndDaysType) - 1]
  return `[${EndDays}${unit ? translate(`orderCore001.common.${unit}`) : ''}]`
}
