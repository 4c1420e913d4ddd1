import { translate } from '@/core/language/language'
import {
  validatePayRefund,
  validateReturnLine,
  type RefundFault,
  type RefundPayRow,
  type ReturnableLine,
} from './orderRefundRules'

export function faultText(fault: RefundFault) {
  if (!fault) return ''
  return translate(`orderRefund.${fault === 'refundRequired' ? 'amountPlaceholder' : fault}`)
}

const ABOUT_GOODS: RefundFault[] = ['selectReturnGoods', 'requestExceedsSelectedGoods']

/** What on the screen a fault is about: a section, or the first card in it that has this fault. */
export function placeOf(fault: RefundFault, lines: ReturnableLine[], payItems: RefundPayRow[]) {
  if (ABOUT_GOODS.includes(fault)) return 'goods'
  const line = lines.findIndex((line) =>
    fault === 'missingOrderLine'
      ? line.selected && ((line.Idx ?? null) === null || !line.RelContentID)
      : validateReturnLine(line) === fault,
  )
  if (line >= 0) return `goods-${line}`
  const payItem = payItems.findIndex((item) => validatePayRefund(item) === fault)
  return payItem < 0 ? 'pay' : `pay-${payItem}`
}
