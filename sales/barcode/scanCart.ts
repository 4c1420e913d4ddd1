import { discounted, noDiscount, type Discount } from '@/checkout/counter/discount'
import type { ScannedGoods } from '@/checkout/counter/scannedGoods'
import { columns } from '@/checkout/order/orderPayload'
import type { OrderPay } from '@/checkout/order/orderValue'
import { payFields } from '@/checkout/payment/paySplit'
import { sumOf, toWholeCents } from '@/checkout/order/totals'
import { readAmount } from '@/core/values/money'
import type { Session } from '@/core/backend/session'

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
/** Not rounded to cents. */
export const lineAmount = (line: CartLine) => discounted(baseAmount(line), line.discount)
export const isDiscounted = ({ discount: { type, value } }: CartLine) => !readAmount(value).equals(noDiscount(type))

export const countOf = (cart: CartLine[]) => cart.reduce((count, { qty }) => count + qty, 0)

/** What is charged for each line, and for all together. */
const chargesOf = (cart: CartLine[]) => toWholeCents(cart.map(lineAmount))
export const totalOf = (cart: CartLine[]) => sumOf(chargesOf(cart)).toNumber()

/** Goods from the cart as they are sent. Whoever is at the till is credited. */
export const goodsOrderForm = (cart: CartLine[], pay: OrderPay, { merchantNO, storeID, userID }: Session) => ({
  MerchantNO: merchantNO,
  StoreID: storeID,
  ...payFields(pay),
  Memo: '',
  ...columns(
    chargesOf(cart).map((charge, index) => ({ line: cart[index]!, charge, orderIdx: index + 1 })),
    {
      GoodsID: ({ line }) => line.cartKey,
      GoodsQty: ({ line }) => line.qty,
      GoodsExtracharge: () => 0,
      GoodsTotal: ({ charge }) => charge,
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
export type ScannedGoodsForm = ReturnType<typeof goodsOrderForm>
