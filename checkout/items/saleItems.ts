import { switchPrice } from '../order/orderLines'
import type { OrderConfirmValue } from '../order/orderValue'
import { readAmount, type Amount } from '@/core/values/money'
import type { Code } from '@/core/values/codes'

export type ItemKind = 'service' | 'goods'

/** A service, product or package in a till's list. Only one of the three names is set. */
export interface ListedItem {
  /** The kind, `_` and the item's id. */
  RowID: string
  ProjectDesc?: string
  GoodsDesc?: string
  CardDesc?: string
  CateNO: Code
  CateDesc: string
}

/** A service or product at the store's prices. The record also carries its commission rates. */
export interface SaleItem extends ListedItem {
  SalePrice: Amount
  OrigPrice: Amount
  FirstPrice: Amount
  GradePrice: Amount
}

/** The merchant's settings that come with a till's items. Each till gets only those that it needs. */
export interface SaleTerms {
  WorkCommissionType?: Code
  SaleCommissionGoodsType?: Code
  ModifyGoodsServiceDebitTimesPrice?: Code
  ModifyOrderDate?: Code
  DefaultPayType?: Code
  OrderTipEnabled?: Code
  OrderTipChoise?: string
  /** How many characters it takes to explain a discount. */
  OrderExtrachargeMemo: Amount
}

/** The services and the products that a store sells. */
export interface SaleCatalogue extends SaleTerms {
  $1: SaleItem[]
  $2: SaleItem[]
}

export const nameOf = ({ ProjectDesc, GoodsDesc, CardDesc }: ListedItem) => ProjectDesc ?? GoodsDesc ?? CardDesc ?? ''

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

export function takeTerms(order: OrderConfirmValue, terms: SaleTerms) {
  order.workCommissionType = terms.WorkCommissionType ?? 1
  order.saleCommissionGoodsType = terms.SaleCommissionGoodsType ?? 1
  order.ModifyGoodsServiceDebitTimesPrice = terms.ModifyGoodsServiceDebitTimesPrice ?? 0
  order.ModifyOrderDate = terms.ModifyOrderDate ?? 0
  order.DefaultPayType = terms.DefaultPayType ?? 0
  order.OrderTipEnabled = terms.OrderTipEnabled
  order.OrderTipChoise = terms.OrderTipChoise ?? ''
}

/** Lines at the member price follow the new one, or go back to the usual price. Trial, typed and voucher prices stay. */
export function takeMemberPrices({ data }: OrderConfirmValue, items: SaleItem[]) {
  const prices = new Map(items.map(({ RowID, GradePrice }) => [RowID, GradePrice]))
  for (const [key, line] of Object.entries(data)) {
    const follows = line.isGrade && !line.DMCode && readAmount(line.price).equals(readAmount(line.gradePrice))
    line.gradePrice = prices.get(rowIDOf(key))
    const hasMemberPrice = readAmount(line.gradePrice).gt(0)
    if (follows) switchPrice(line, 'isGrade', hasMemberPrice)
    else if (!hasMemberPrice) line.isGrade &&= false
  }
}
