import { discounted, noDiscount, type Discount } from '@/checkout/counter/discount'
import { columns } from '@/checkout/order/orderPayload'
import type { OrderPay } from '@/checkout/order/orderValue'
import { payFields } from '@/checkout/payment/paySplit'
import { sumOf } from '@/checkout/order/totals'
import { readAmount } from '@/core/values/money'
import type { Session } from '@/core/backend/session'
import type { ScannedGoods } from './scannedGoods'

export interface CartLine extends ScannedGoods {
  cartKey: string
  qty: number
  /** The code that was scanned. */
  _scanCode: string
  discount: Discount
}

const keyOf = ({ RowID, GoodsID }: ScannedGoods) => String(RowID || `goods_${GoodsID}`)

/** Counts one more of some goods, and answers their line. */
export function addScanned(cart: CartLine[], goods: ScannedGoods, code: string) {
  const cartKey = keyOf(goods)
  const known = cart.find((line) => line.cartKey === cartKey)
  if (known) {
    known.qty++
    return known
  }
  cart.push({ ...goods, cartKey, qty: 1, _scanCode: code, discount: { type: 1, value: 100 } })
  return cart.at(-1)!
}

/** Without any, the line goes. A field that is being typed anew changes nothing yet. */
export function setQuantity(cart: CartLine[], line: CartLine, qty: string | number) {
  if (qty === '') return
  line.qty = Number(qty)
  if (line.qty <= 0) cart.splice(cart.indexOf(line), 1)
}

export const baseAmount = ({ SalePrice, qty }: CartLine) => readAmount(SalePrice).times(qty)
export const lineAmount = (line: CartLine) => discounted(baseAmount(line), line.discount)
export const isDiscounted = ({ discount: { type, value } }: CartLine) => !readAmount(value).equals(noDiscount(type))

export const countOf = (cart: CartLine[]) => cart.reduce((count, { qty }) => count + qty, 0)
export const totalOf = (cart: CartLine[]) => sumOf(cart.map(lineAmount)).toNumber()

/** Goods from the cart as they are sent. Whoever is at the till is credited. */
export const goodsOrderForm = (cart: CartLine[], pay: OrderPay, { merchantNO, storeID, userID }: Session) => ({
  MerchantNO: merchantNO,
  StoreID: storeID,
  ...payFields(pay),
  Memo: '',
  ...columns(
    cart.map((line, index) => ({ line, orderIdx: index + 1 })),
    {
      GoodsID: ({ line }) => line.cartKey,
      GoodsQty: ({ line }) => line.qty,
      GoodsExtracharge: () => 0,
      GoodsTotal: ({ line }) => lineAmount(line).toNumber(),
      GoodsOrigPrice: ({ line }) => baseAmount(line).toNumber(),
      GoodsMemo: () => '',
      GoodsOrderIdx: ({ orderIdx }) => orderIdx,
      GoodsSKUKV: () => '',
      GoodsSKU: () => '',
      GoodsSaleCommission: ({ line }) => readAmount(line.SaleCommission).toNumber(),
      GoodsSaleCommissionType: ({ line }) => line.SaleCommissionType ?? '',
      GoodsEmployeeGoodsID: ({ line }) => line.cartKey,
      GoodsEmployeeOrderIdx: ({ orderIdx }) => orderIdx,
      GoodsEmployeeID: () => userID,
      GoodsEmployeeSaleCommission: ({ line }) => readAmount(line.SaleCommission).toNumber(),
      GoodsEmployeeSaleCommissionType: ({ line }) => line.SaleCommissionType ?? '',
    },
  ),
})
