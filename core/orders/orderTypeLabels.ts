import type { TextKey } from '../language/textKeys'

const TYPE_LABELS = new Map<string, TextKey>([
  ['0', 'orderDetail.cardType.singlePurchase'],
  ['1', 'orderDetail.cardType.singlePurchase'],
  ['2', 'orderDetail.cardType.singlePurchase'],
  ['3', 'orderDetail.cardType.singlePurchase'],
  ['14', 'orderDetail.cardType.topUp'],
  ['15', 'orderDetail.cardType.prepaidToTimes'],
  ['21', 'orderDetail.cardType.openCard'],
  ['30', 'orderDetail.cardType.repairService'],
])

/** The kind of sale of an order line; other kinds show the fallback, which is the card's name. */
export function cardTypeLabel(
  orderType: number | string | null | undefined,
  fallback: string,
  $t: (key: TextKey) => string,
) {
  const label = TYPE_LABELS.get(String(orderType))
  return label ? $t(label) : fallback
}
