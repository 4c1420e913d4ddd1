import type { Amount } from '@/core/values/money'
import type { OrderPay, TipValue, UnsentSale } from '../order/orderValue'

/** The sale that a counter's pay panel edits. The page calculates the amounts. */
export interface CounterSale extends TipValue, UnsentSale {
  pay: OrderPay
  /** The member, if the customer is one. */
  userinfo: { memberID: string; username: string; mobile: string; balance: Amount }
}
