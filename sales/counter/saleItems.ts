import { switchPrice } from '@/checkout/order/orderLines'
import type { OrderConfirmValue } from '@/checkout/order/orderValue'
import { readAmount, type Amount } from '@/core/values/money'
import type { Code } from '@/core/backend/session'

export type ItemKind = 'service' | 'goods'

/** A service or goods as the store sells it, with the rates of what it earns. */
export interface SaleItem {
  /** The kind, `_` and the item's id. */
  RowID: string
  ProjectDesc?: string
  GoodsDesc?: string
  CateNO: Code
  CateDesc: string
  SalePrice: Amount
  OrigPrice: Amount
  FirstPrice: Amount
  GradePrice: Amount
}

/** Everything that a store sells, and how. */
export interface SaleCatalogue {
  $1: SaleItem[]
  $2: SaleItem[]
  WorkCommissionType?: Code
  SaleCommissionGoodsType: Code
  ModifyGoodsServiceDebitTimesPrice: Code
  ModifyOrderDate: Code
  DefaultPayType: Code
  OrderTipEnabled?: Code
  OrderTipChoise?: string
  /** How many characters it takes to explain a discount. */
  OrderExtrachargeMemo: Amount
}

export const nameOf = ({ ProjectDesc, GoodsDesc }: SaleItem) => ProjectDesc ?? GoodsDesc ?? ''

/** What a line takes from the item that it sells. */
export const lineOf = (item: SaleItem) => ({
  desc: nameOf(item),
  price: item.SalePrice,
  origPrice: item.OrigPrice,
  firstPrice: item.FirstPrice,
  gradePrice: item.GradePrice,
})

/** Each piece of a service has a line of its own, numbered after the item's id. */
const rowIDOf = (lineKey: string) => lineKey.split('_', 2).join('_')

/** How many lines sell an item, by `RowID`. */
export function countLines({ data }: OrderConfirmValue) {
  const counts: Record<string, number> = {}
  for (const RowID of Object.keys(data).map(rowIDOf)) counts[RowID] = (counts[RowID] ?? 0) + 1
  return counts
}

export function takeTerms(order: OrderConfirmValue, terms: SaleCatalogue) {
  order.workCommissionType = terms.WorkCommissionType ?? 1
  order.saleCommissionGoodsType = terms.SaleCommissionGoodsType
  order.ModifyGoodsServiceDebitTimesPrice = terms.ModifyGoodsServiceDebitTimesPrice
  order.ModifyOrderDate = terms.ModifyOrderDate
  order.DefaultPayType = terms.DefaultPayType
  order.OrderTipEnabled = terms.OrderTipEnabled
  order.OrderTipChoise = terms.OrderTipChoise ?? ''
}

/** Another member has other prices: lines that are sold at one follow it, or go back to the usual price. */
export function takeMemberPrices({ data }: OrderConfirmValue, items: SaleItem[]) {
  const prices = new Map(items.map(({ RowID, GradePrice }) => [RowID, GradePrice]))
  for (const [key, line] of Object.entries(data)) {
    line.gradePrice = prices.get(rowIDOf(key))
    if (line.isGrade) switchPrice(line, 'isGrade', readAmount(line.gradePrice).gt(0))
  }
}
