import { watch } from 'vue'
import { useMemberPicker } from '@/checkout/customer/useMemberChoice'
import { sumOf } from '@/checkout/order/totals'
import { answerInTime, usePaymentWatcher } from '@/checkout/payment/paymentWatcher'
import { isPaidInFull } from '@/checkout/payment/paySplit'
import { priceText } from '@/controls/numbers/priceText'
import { useBooking } from '@/core/composables/useBooking'
import { textsOf, translate } from '@/core/language/language'
import { $cloudPrint } from '@/core/orders/cloudPrint'
import { $pay } from '@/core/orders/pay'
import { onEvent } from '@/core/shell/shell'
import { alert } from '@/core/ui/dialogs'
import { logFailure } from '@/core/ui/failures'
import { $toast } from '@/core/ui/toast'
import { closeWindow } from '@/core/ui/windows'
import { isCode, type Code } from '@/core/values/codes'
import type { Amount } from '@/core/values/money'
import { calcTotal, followTip, hasQrPart, settlementOf, type TableOrder } from './settlement'
import { createOrder } from './tableOrders'
import { reloadAfterClosing, withRefund, type LoadedTableOrder } from './useTableOrder'

/** The receipt leaves the dishes out: they are on the preliminary bill. */
const WITHOUT_GOODS = 0

interface Member {
  MemberID?: Code | null
  UserName?: string
  Mobile?: string
  DebitCard_Balance?: Amount
}

/** Keeps the split up with the customer and the tip. Returns the function that pays the bill. */
export function useSettlement({ order, refresh }: LoadedTableOrder) {
  const text = textsOf('orderCore002.table')
  let hasToPay = false
  /** A payment got no answer. If it is recorded, the waiting bill is paid, but not by phone. */
  let isUnconfirmed = false

  useMemberPicker(({ MemberID, UserName = '', Mobile = '', DebitCard_Balance }: Member) => {
    if (!order.value) return
    // What the waiting bill has taken from the card comes back when this payment takes its place.
    const held = isCode(MemberID, order.value.MemberID) ? order.value.ConsumeAmount : 0
    const balance = sumOf([DebitCard_Balance, held]).toNumber()
    order.value.userinfo = { memberID: String(MemberID ?? ''), username: UserName, mobile: Mobile, balance }
    calcTotal(order.value)
  })

  watch(
    () => order.value?.TipAmount,
    () => order.value && followTip(order.value),
  )

  async function finish(OrderPaperNO: Code) {
    reloadAfterClosing()
    const title = translate('globalPrint022.customerPaid')
    await $cloudPrint.printReceipt(OrderPaperNO, title, WITHOUT_GOODS).catch(logFailure)
    await closeWindow()
  }

  const { check: checkPayment } = usePaymentWatcher()

  /** The customer may have paid the waiting bill by phone since this page was opened. */
  async function isStillUnpaid({ OrderPaperNO }: TableOrder) {
    if (!OrderPaperNO) return true
    const clearToast = $toast.loading(translate('orderCore002.common.loading'), { blocksTaps: true })
    const isPaid = await answerInTime(checkPayment(OrderPaperNO, () => {})).finally(clearToast)
    if (!isPaid) return true
    await alert({ msg: text('paidByPhone') })
    await finish(OrderPaperNO)
    return false
  }

  const { submit } = useBooking({
    async check({ pay }) {
      if (hasToPay) {
        await alert({ title: text('notice'), msg: text('paymentNotice') })
        await closeWindow()
        return false
      }
      if (isPaidInFull(pay)) return true
      $toast.text(translate('orderCore002.common.amountEqual', { amount: priceText(pay.amount) }), { duration: 5000 })
      return false
    },
    ask: (bill) => withRefund(translate('globalUtils001.utils.operationConfirm'), bill),
    lastCheck: (bill) => isUnconfirmed || isStillUnpaid(bill),
    busyText: () => translate('orderCore002.common.saving'),
    post: (bill: TableOrder) => createOrder(settlementOf(bill)),
    reload() {
      isUnconfirmed = true
    },
    refused() {
      isUnconfirmed = false
      return refresh()
    },
    abandon() {
      reloadAfterClosing()
      return closeWindow()
    },
    async done({ OrderPaperNO, OrderTag }, { pay }) {
      if (hasQrPart(pay)) {
        hasToPay = true
        await $pay.openReverseScanPage(OrderPaperNO, true, WITHOUT_GOODS)
        void closeWindow(1000)
      } else if (isCode(OrderTag, 0)) {
        await alert({ msg: text('orderSuccess') })
        await finish(OrderPaperNO)
      } else {
        hasToPay = true
        const stop = onEvent('event_pay_success', () => {
          stop?.()
          return finish(OrderPaperNO)
        })
      }
    },
  })
  return submit
}
