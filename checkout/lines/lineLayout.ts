import { isCode } from '@/core/values/codes'
import type { LineEditor, LineType, OrderConfirmValue, OrderLine } from '../order/orderValue'

export type LineField =
  | 'firstPrice'
  | 'gradePrice'
  | 'price'
  | 'giveAmount'
  | 'DMCode'
  | 'extracharge'
  | 'qty'
  | 'employee'
  | 'pet'
  | 'arrear'
  | 'memo'
  | 'subtotal'

type Marked = Partial<Record<LineField, boolean>>

/** How a list shows a line. */
export interface LineLayout {
  /** The fields below the line's name, in display order. An editable field names its editor. */
  fields: { field: LineField; editor?: LineEditor }[]
  /** Whether the content of the card or package may be edited for this sale. */
  isContentOpen: boolean
}

const FIELDS: Record<LineType, LineField[]> = {
  service: ['firstPrice', 'gradePrice', 'price', 'DMCode', 'extracharge', 'employee', 'pet', 'memo', 'subtotal'],
  goods: ['gradePrice', 'price', 'extracharge', 'qty', 'employee', 'memo', 'subtotal'],
  debitcard: ['price', 'giveAmount', 'qty', 'employee', 'arrear', 'memo'],
  times: ['price', 'extracharge', 'qty', 'employee', 'arrear', 'memo', 'subtotal'],
  debitcard_consume_times: ['price', 'extracharge', 'qty', 'employee', 'memo', 'subtotal'],
  give_service: ['qty', 'employee', 'pet', 'memo'],
  give_goods: ['qty', 'employee', 'memo'],
  times_service: ['qty', 'employee', 'pet', 'memo'],
  times_goods: ['qty', 'employee', 'memo'],
  package_service: ['price', 'qty', 'employee', 'subtotal'],
  package_goods: ['price', 'qty', 'employee', 'subtotal'],
}

const EDITORS: Partial<Record<LineField, LineEditor>> = {
  price: 'OrderConfirmPrice',
  extracharge: 'OrderConfirmExtracharge',
  qty: 'OrderConfirmQty',
  employee: 'OrderConfirmEmployeeCommission',
  pet: 'OrderConfirmPetSelect',
  arrear: 'OrderConfirmArrear',
  memo: 'OrderConfirmMemo',
}

/** Pairs each field with its editor; fixed fields get none. */
export const openFields = (fields: LineField[], fixed: Marked) =>
  fields.map((field) => ({ field, editor: fixed[field] ? undefined : EDITORS[field] }))

/** The price of these line types can't be changed. */
const FIXED_PRICE: LineType[] = ['debitcard', 'times']
const COUNTED: LineType[] = ['goods', 'package_service', 'package_goods', 'times_service', 'times_goods']

const CONTENT_SWITCHES: Partial<Record<LineType, (keyof OrderConfirmValue)[]>> = {
  debitcard: ['modifyDebitCardGiveGoods', 'modifyDebitCardGiveService', 'modifyDebitCardAmount'],
  times: ['modifyTimesContentGoods', 'modifyTimesContentService'],
}

export function layoutOf(order: OrderConfirmValue, { type, gradePrice }: OrderLine): LineLayout {
  const hidden: Marked = { gradePrice: !Number(gradePrice), pet: order.SysVersion !== 'pet' }
  const isPriceOpen = isCode(order.ModifyGoodsServiceDebitTimesPrice, 1) && !FIXED_PRICE.includes(type)
  return {
    fields: openFields(
      FIELDS[type].filter((field) => !hidden[field]),
      { price: !isPriceOpen, qty: !COUNTED.includes(type) },
    ),
    isContentOpen: !!CONTENT_SWITCHES[type]?.some((name) => isCode(order[name], 1)),
  }
}
