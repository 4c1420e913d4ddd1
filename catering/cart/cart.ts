import type { Discount } from '@/checkout/counter/discount'
import { sumOf } from '@/checkout/order/totals'
import { readAmount, type Amount } from '@/core/values/money'
import type { ComboSelection } from './combo'
import type { MenuItem } from './menu'
import { NO_OPTIONS, type OptionSelection } from './options'

export interface CartLine {
  /** The `RowID` of the menu's tile that counts this line. */
  tileKey: string
  desc: string
  qty: number
  /** The unit price without options. A combo's includes all its extra charges. */
  price: number
  origPrice: number
  /** The labels of the variant. */
  sku: string
  /** The options: their text, their key and their extra charge for one piece. */
  saleSKU: string
  saleSKUKV: string
  saleSKUPrice: number
  combo?: ComboSelection
  /** Only the counter changes it. */
  discount: Discount
}

/** The dishes of an order that is not sent yet. */
export interface Cart {
  /** The lines in the order in which they were added. A key starts with a `RowID`, and is equal for equal choices. */
  data: Record<string, CartLine>
  Memo?: string
}

type Named = { GoodsDesc: string; SalePrice: Amount; OrigPrice?: Amount; Sku?: string | null }

const lineOf = (tileKey: string, item: Named, options: OptionSelection): CartLine => ({
  tileKey,
  desc: item.GoodsDesc,
  qty: 1,
  price: readAmount(item.SalePrice).toNumber(),
  origPrice: readAmount(item.OrigPrice).toNumber(),
  sku: item.Sku ?? '',
  saleSKU: options.text,
  saleSKUKV: options.kv,
  saleSKUPrice: options.amount,
  discount: { type: 1, value: 100 },
})

function addLine({ data }: Cart, key: string, line: CartLine) {
  if (data[key]) data[key].qty++
  else data[key] = line
}

export function addDish(cart: Cart, item: MenuItem, options = NO_OPTIONS) {
  addLine(cart, options.kv ? `${item.RowID}_${options.kv}` : item.RowID, lineOf(item.RowID, item, options))
}

/** Returns how many of this combo the cart holds, whatever dishes were chosen. */
export function addCombo(cart: Cart, combo: ComboSelection) {
  const tileKey = combo.RowID.split('_', 2).join('_')
  addLine(cart, combo.RowID, { ...lineOf(tileKey, combo, NO_OPTIONS), combo })
  return goodsQtyOf(cart)[tileKey]!
}

export const countOf = ({ data }: Cart) => Object.values(data).reduce((count, { qty }) => count + qty, 0)

/** Returns the quantity under each tile of the menu. */
export function goodsQtyOf({ data }: Cart) {
  const goodsQty: Record<string, number> = {}
  for (const { tileKey, qty } of Object.values(data)) goodsQty[tileKey] = (goodsQty[tileKey] ?? 0) + qty
  return goodsQty
}

export const unitPrice = ({ price, saleSKUPrice }: CartLine) => sumOf([price, saleSKUPrice])

/** What a line and a whole cart cost before any discount, not rounded. */
export const baseAmount = (line: CartLine) => unitPrice(line).times(line.qty)
export const baseTotal = ({ data }: Cart) => sumOf(Object.values(data).map(baseAmount))
