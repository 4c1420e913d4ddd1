import { translate } from '@/core/language/language'
import { readAmount } from '@/core/values/money'
import { $pay } from '@/core/orders/pay'
import { useBooking, type BookingSteps } from '@/core/composables/useBooking'
import { $reloadPage } from '@/core/navigation/reloadPage'
import { $toast } from '@/core/ui/toast'
import { closeWindow } from '@/core/ui/windows'
import type { Code } from '@/core/values/codes'
import type { UnsentSale } from '../order/orderValue'
import { isPaidInFull, type PayOptions } from '../payment/paySplit'
import type { SaleTexts } from './saleTexts'

interface SaleSteps<Sold> extends Omit<BookingSteps<[], Sold>, 'busyText' | 'done'>, PayOptions {
  texts: Pick<SaleTexts, 'amountEqual' | 'saving'>
  sale: () => UnsentSale
  /** Whether the page that collects a QR part prints the receipt, with its goods. */
  printsReceipt?: boolean
  /** Runs after a sale that leaves nothing to collect by QR code. */
  done: (sold: Sold) => unknown
}

/** Reloads the open pages that show held orders, a member's cards or orders. */
export function reloadAfterSale() {
  const { makeOrderList, memberCardList, orderDetail, orderList } = $reloadPage
  for (const reload of [makeOrderList, memberCardList, orderDetail, orderList]) void reload()
}

/** `useBooking` for a sale: checks that the parts of the payment add up, and opens the collection of a QR part. */
export function useSaleSubmit<Sold extends { OrderPaperNO: Code }>(steps: SaleSteps<Sold>) {
  const { texts, sale, printsReceipt = false, ownMethods, check, done, ...bookingSteps } = steps

  return useBooking<[], Sold>({
    ...bookingSteps,
    async check() {
      if ((await check?.()) === false) return false
      const { pay } = sale()
      if (isPaidInFull(pay, { ownMethods })) return
      $toast.text(translate(texts.amountEqual, { amount: pay.amount }), { duration: 5000 })
      return false
    },
    busyText: () => translate(texts.saving),
    async done(sold) {
      if (readAmount(sale().pay.qrcode).lte(0)) return done(sold)
      // The order holds what the card pays, even if the customer's phone never does.
      void $reloadPage.memberCardList()
      await $pay.openReverseScanPage(sold.OrderPaperNO, printsReceipt, printsReceipt ? 1 : undefined)
      await closeWindow(1000)
    },
  })
}
