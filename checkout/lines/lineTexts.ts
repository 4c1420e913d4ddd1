import type { TextKey } from '@/core/language/textKeys'
import type { LineType } from '../order/orderValue'
import type { LineField } from './lineLayout'

export const NAMES: Record<LineType, TextKey> = {
  service: 'order.confirm.serviceName',
  package_service: 'order.confirm.serviceName',
  give_service: 'order.confirm.serviceName',
  times_service: 'order.confirm.serviceName',
  goods: 'order.confirm.productName',
  package_goods: 'order.confirm.productName',
  give_goods: 'order.confirm.productName',
  times_goods: 'order.confirm.productName',
  debitcard: 'order.confirm.debitCardName',
  times: 'order.confirm.timesCardName',
  debitcard_consume_times: 'order.confirm.timesCardName',
}

const LABELS: Record<LineField, TextKey> = {
  firstPrice: 'order.confirm.useTrialPrice',
  gradePrice: 'order.confirm.memberPrice',
  price: 'order.confirm.unitPrice',
  giveAmount: 'order.confirm.bonusAmount',
  DMCode: 'order.confirm.douyinMeituanVoucher',
  extracharge: 'order.confirm.surchargeOrDiscount',
  qty: 'order.confirm.quantity',
  employee: 'order.confirm.employee',
  pet: 'order.confirm.pet',
  arrear: 'order.confirm.arrearsAmount',
  memo: 'order.confirm.remark',
  subtotal: 'order.confirm.subtotal',
}

export const HELP: Partial<Record<LineField, { text: TextKey; duration?: number }>> = {
  firstPrice: { text: 'order.confirm.trialPriceTip' },
  DMCode: { text: 'order.confirm.voucherScanTip', duration: 5000 },
  extracharge: { text: 'order.confirm.surchargeDiscountTip', duration: 5000 },
}

export const labelOf = (type: LineType, field: LineField) =>
  type === 'debitcard' && field === 'price' ? 'order.confirm.rechargeAmount' : LABELS[field]
