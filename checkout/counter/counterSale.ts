import type { Amount } from '@/core/values/money'
import type { OrderPay, TipValue, UnsentSale } from '../order/orderValue'

/** What the pay panel of a counter works on; its host does the sums. */
export interface CounterSale extends TipValue, UnsentSale {
  pay: OrderPay
  /** The member, if the customer is one. */
  userinfo: { memberID: string; username: string; mobile: string; balance: Amount }
}
