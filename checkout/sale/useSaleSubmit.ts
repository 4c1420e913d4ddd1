import type { Envelope } from '@/core/http'
import { translate } from '@/core/language'
import { readAmount } from '@/core/money'
import { $pay } from '@/core/pay'
import type { Code } from '@/core/session'
import { useSubmit } from '@/core/submit'
import { $toast } from '@/core/toast'
import { closeWindow } from '@/core/windows'
import type { OrderPay } from '../orderValue'
import { isPaidInFull } from '../paySplit'
import type { SaleTexts } from './saleTexts'

interface SaleSteps<Sale extends { OrderPaperNO: Code }> {
  texts: Pick<SaleTexts, 'amountEqual' | 'saving'>
  pay: () => OrderPay
  /** Tells the user what else is missing and answers false. */
  check?: () => unknown
  ask?: () => string | object
  /** The order's time gets its seconds from `sentAt`. */
  post: (sentAt: Date) => Promise<Envelope<Sale>>
  /** After a sale that leaves nothing to be collected by QR code. */
  done: (sale: Sale) => unknown
}

/** The way of every sale: the parts of the payment add up, it is posted, and a QR part is collected next. */
export function useSaleSubmit<Sale extends { OrderPaperNO: Code }>(steps: SaleSteps<Sale>) {
  const { texts, pay, check, ask, post, done } = steps

  // When a post got no answer, the sale may be there all the same. Sent again it has the same words, seconds included,
  // so that the backend can tell that it is the same sale.
  let sentAt: Date | undefined

  return useSubmit({
    async check() {
      if ((await check?.()) === false) return false
      if (isPaidInFull(pay())) return
      $toast.text(translate(texts.amountEqual, { amount: pay().amount }), { duration: 5000 })
      return false
    },
    ask,
    busyText: () => translate(texts.saving),
    post: () => post((sentAt ??= new Date())),
    async done({ data: sale }) {
      sentAt = undefined
      if (readAmount(pay().qrcode).lte(0)) return done(sale)
      await $pay.openReverseScanPage(sale.OrderPaperNO, false)
      await closeWindow(1000)
    },
  })
}
