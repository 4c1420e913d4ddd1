import type { ResumedOrder } from '@/checkout/held/heldOrders'
import type { MemberRecord } from '@/controls/members/members'
import type { NoParameters } from '@/core/shell/pages'
import type { Code } from '@/core/values/codes'
import type { Amount } from '@/core/values/money'
import type { OwedLine } from './arrears/repayments'
import type { CartLine } from './barcode/scanCart'
import type { Customer } from '@/checkout/customer/useMemberChoice'
import type { LineKey } from './records/lineCredits'

declare module '@/core/shell/pages' {
  interface Pages {
    order_arrears_log_index: OwedLine
    order_arrears_pay_index: OwedLine & {
      /** A repayment by phone that is now paid in another way. */
      UnpaidPaperNO?: string
    }
    order_arrears_pay_qrcode_pay: { PaperNO: string }
    order_card_consume_select_index: { MemberID: Code; UserName?: string; Mobile?: string }
    order_debitcard_add_qrcode_pay: { PaperNO: string }
    order_detail_index: {
      /** A visit is found by its day and customer. The page shows all its orders, so it ignores `PaperNO`. */
      PaperNO?: string
      ChargeDay?: string
      MemberID?: Code
      /** 1 for a walk-in customer. */
      NonMember?: Code
    }
    order_douyin_meituan_index: NoParameters
    order_makeOrder_index: NoParameters
    order_member_consume_select_index: NoParameters
    order_modify_commission2_index: LineKey
    order_modify_commission_index: LineKey
    order_outsider_add_index: Customer & { MakeOrder?: ResumedOrder }
    order_outsider_add_qrcode_pay: { PaperNO: string }
    order_qrcode_pay_index: { PaperNO: string }
    order_qrcode_pay_reverseScan: { PaperNO: string; isPrint?: boolean; printGoods?: number }
    order_quickDebitCardAdd_index: NoParameters
    order_quickOrder_index: NoParameters
    order_quickTimesAdd_index: Customer
    order_quick_goods_add_index: Partial<MemberRecord>
    order_quick_goods_add_pay_index: {
      orderData?: {
        cartList?: CartLine[]
        totalAmount?: Amount
        totalCount?: number
        /** With 0 the amount due starts in cash, otherwise in the QR payment. */
        defaultPayType?: Code
      }
      MemberID?: Code
    }
    order_refund_index: { PaperNO: string; StoreID?: Code; ReturnMode?: Code }
    order_return_review_index: NoParameters
    pay_index: { PaperNO: string }
  }
}
