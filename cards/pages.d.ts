/*
 * Declares which parameters the card and package pages take when they are opened, by extending the
 * shell's page map.
 */
import type { ResumedOrder } from '@/checkout/held/heldOrders'
import type { NoParameters } from '@/core/shell/pages'
import type { Code } from '@/core/values/codes'

/**
 * The imports make this file a module, so the declaration adds to the shell's Pages and does not
 * replace them.
 */
declare module '@/core/shell/pages' {
  interface Pages {
    order_debitcard_add_index: {
      MemberID?: Code
      UserName?: string
      Mobile?: string
      /** The card to top up, and the tier that the member holds. */
      Recharge_CardID?: Code
      Recharge_CardIdx?: Code
    }
    order_debitcard_consume_index: {
      MemberID?: Code | null
      UserName?: string
      Mobile?: string
      CardID?: Code
      CardIdx?: Code
      MakeOrder?: ResumedOrder
    }
    /**
     * Unlike the page above, this one requires the member, the card and its tier.
     */
    order_debitcard_consume_v2_index: { MemberID: Code; UserName?: string; CardID: Code; CardIdx: Code }
    order_debitcard_recharge_index: NoParameters
    order_times_add_index: { MemberID?: Code; UserName?: string; Mobile?: string }
    order_times_consume_index: {
      MemberID?: Code | null
      UserName?: string
      Mobile?: string
      PaperNO?: string
      CardID?: Code
    }
  }
}
