import Decimal from 'decimal.js'
import type { CounterSale } from '@/checkout/counter/counterSale'
import { discounted } from '@/checkout/counter/discount'
import { columns } from '@/checkout/order/orderPayload'
import { itemIDOf } from '@/checkout/order/orderValue'
import { sumOf, toCents } from '@/checkout/order/totals'
import { payFields, payInOne } from '@/checkout/payment/paySplit'
import type { Code } from '@/core/values/codes'
import { readAmount } from '@/core/values/money'
import { baseAmount, type Cart, type CartLine } from '../cart/cart'
import { chosenOf, type ComboEntry, type ComboSelection } from '../cart/combo'

export interface CounterOrder extends Cart, CounterSale {}

/** Everything that belongs to one customer, so that nothing of it reaches the next. */
export const blankOrder = (): CounterOrder => ({
  data: {},
  Memo: '',
  TipAmount: 0,
  EmployeeTipAllocations: [],
  userinfo: { memberID: '', username: '', mobile: '', balance: 0 },
  pay: { amount: 0, xianjin: 0, qrcode: 0, consume: '0.00', balance: '0.00' },
})

/** What a line costs after its discount. It is rounded to cents, as the payment fields take no more. */
export const lineAmount = (line: CartLine) => toCents(discounted(baseAmount(line), line.discount))
export const totalOf = ({ data }: Cart) => sumOf(Object.values(data).map(lineAmount))

/** The member's card pays what it can. The rest and the tip are due, and are put into `field`. */
export function calcTotal(order: CounterOrder, field: 'xianjin' | 'qrcode') {
  const { pay, userinfo, TipAmount } = order
  const total = totalOf(order)
  const balance = readAmount(userinfo.memberID ? userinfo.balance : 0)
  const consume = toCents(Decimal.max(0, Decimal.min(balance, total)))
  pay.consume = consume.toFixed(2)
  pay.balance = balance.minus(consume).toFixed(2)
  pay.amount = total.minus(consume).plus(readAmount(TipAmount)).toNumber()
  payInOne(pay, field)
}

/** Returns the order with all that is due on the customer's code. The card keeps its part. */
export function paidByCode(order: CounterOrder): CounterOrder {
  const { amount, consume } = order.pay
  return { ...order, pay: { amount, consume, xianjin: 0, qrcode: amount } }
}

/** Returns the post of a counter order. A combo's dishes are tied to their line by its number. */
export function buildTradeGoodsPostData({ data, pay, userinfo, TipAmount, Memo }: CounterOrder, StoreID: Code) {
  const lines = Object.entries(data).map(([key, line], index) => ({ ...line, id: itemIDOf(key), orderIdx: index + 1 }))
  const partsOf = <Entry extends ComboEntry>(entriesOf: (combo: ComboSelection) => Entry[]) =>
    lines.flatMap((line) =>
      (line.combo ? entriesOf(line.combo) : []).map((entry, index) => ({ ...entry, line, place: index + 1 })),
    )
  const required = partsOf(({ must }) => must)
  return {
    ...payFields(pay),
    TipAmount: readAmount(TipAmount).toNumber(),
    StoreID,
    Memo,
    MemberID: userinfo.memberID,
    Balance: userinfo.balance ?? 0,
    Consume: pay.consume,
    ...columns(lines, {
      GoodsID: ({ id }) => id,
      GoodsQty: ({ qty }) => qty,
      GoodsExtracharge: () => 0,
      GoodsTotal: (line) => lineAmount(line).toNumber(),
      GoodsOrigPrice: (line) => baseAmount(line).toNumber(),
      // For a combo, the backend gets the sum of its extra charges here.
      GoodsSKUKV: ({ combo, saleSKUKV }) => combo?.surcharge ?? saleSKUKV,
      GoodsSKU: ({ saleSKU, sku }) => saleSKU || sku,
      GoodsOrderIdx: ({ orderIdx }) => orderIdx,
    }),
    GoodsMemo: [],
    ...columns(required, {
      ComboMustOrderIdx: ({ line, place }) => 1000 * line.orderIdx + place,
      ComboMustMainRelContentID: ({ line }) => line.id,
      ComboMustMainOrderIdx: ({ line }) => line.orderIdx,
      ComboMustGoodsID: ({ goodsId }) => goodsId,
      ComboMustGoodsQty: ({ qty }) => qty,
      ComboMustGoodsTotal: ({ totalAmount }) => totalAmount,
      ComboMustGoodsSKUKV: ({ kv }) => kv,
      ComboMustGoodsSKU: ({ text }) => text,
    }),
    ...columns(partsOf(chosenOf), {
      ComboChooseOrderIdx: ({ line, place }) => 2000 * line.orderIdx + place,
      ComboChooseMainRelContentID: ({ line }) => line.id,
      ComboChooseMainOrderIdx: ({ line }) => line.orderIdx,
      ComboChooseGoodsID: ({ goodsId }) => goodsId,
      ComboChooseGoodsQty: ({ qty }) => qty,
      ComboChooseGoodsTotal: ({ totalAmount }) => totalAmount,
      ComboChooseGoodsSKUKV: ({ kv }) => kv,
      ComboChooseGoodsSKU: ({ text }) => text,
      ComboChooseGoodsGroupDesc: ({ groupDesc }) => groupDesc,
    }),
  }
}
export type CounterOrderForm = ReturnType<typeof buildTradeGoodsPostData>
