import type { Envelope } from '@/core/backend/http'
import { translate } from '@/core/language/language'
import { readAmount } from '@/core/values/money'
import { $pay } from '@/core/orders/pay'
import { uuid } from '@/core/values/records'
import type { Code } from '@/core/backend/session'
import { useSubmit } from '@/core/composables/useSubmit'
import { $toast } from '@/core/ui/toast'
import { closeWindow } from '@/core/ui/windows'
import type { UnsentSale } from '../order/orderValue'
import { isPaidInFull } from '../payment/paySplit'
import type { SaleTexts } from './saleTexts'

interface SaleSteps<Sold extends { OrderPaperNO: Code }> {
  texts: Pick<SaleTexts, 'amountEqual' | 'saving'>
  sale: () => UnsentSale
  /** Tells the user what else is missing and answers false. */
  check?: () => unknown
  ask?: () => string | object
  post: () => Promise<Envelope<Sold>>
  /** After a sale that leaves nothing to be collected by QR code. */
  done: (sold: Sold) => unknown
}

/** The way of every sale: the parts of the payment add up, it is posted, and a QR part is collected next. */
export function useSaleSubmit<Sold extends { OrderPaperNO: Code }>(steps: SaleSteps<Sold>) {
  const { texts, sale, check, ask, post, done } = steps

  return useSubmit({
    async check() {
      if ((await check?.()) === false) return false
      const { pay } = sale()
      if (isPaidInFull(pay)) return
      $toast.text(translate(texts.amountEqual, { amount: pay.amount }), { duration: 5000 })
      return false
    },
    ask,
    busyText: () => translate(texts.saving),
    post,
    async done({ data: sold }) {
      // Some pages stay open for the next sale.
      sale().SubmitNO = uuid()
      if (readAmount(sale().pay.qrcode).lte(0)) return done(sold)
      await $pay.openReverseScanPage(sold.OrderPaperNO, false)
      await closeWindow(1000)
    },
  })
}
