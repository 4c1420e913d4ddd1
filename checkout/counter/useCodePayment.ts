import { ref, watch } from 'vue'
import { isUnanswered } from '@/core/backend/http'
import { addMark, removeMarks } from '@/core/booking/marks'
import { translate } from '@/core/language/language'
import { $pay } from '@/core/orders/pay'
import { alert } from '@/core/ui/dialogs'
import { $toast } from '@/core/ui/toast'
import { logFailure, reportFailure } from '@/core/ui/failures'
import { isCode } from '@/core/values/codes'
import type { TextKey } from '@/core/language/textKeys'
import { answerInTime, usePaymentWatcher } from '../payment/paymentWatcher'
import type { PostedOrder } from './goodsOrders'

/** The part of `usePaymentWatcher` that is used here. */
interface PaymentWatcher {
  check(PaperNO: string, paid: () => unknown): Promise<boolean>
  watch(
    PaperNO: string,
    reactions: { every: number; limit: number; asked: (count: number) => void; paid: () => void; expired: () => void },
  ): void
  stop(): void
}

interface Options {
  watcher?: PaymentWatcher
  /** Returns what is being sold, and to whom, as plain data. */
  cart: () => unknown
  isEmpty: () => boolean
  /** Books the cart as an order that is still to be paid. */
  post: () => Promise<PostedOrder>
  /** The current cart is paid. */
  paid: (PaperNO: string) => void
  /** An order of an earlier cart is paid, and the user is being told. The current cart is still to be paid. */
  paidEarlier: (PaperNO: string) => void
  notify: (message: string, type: 'loading' | 'success' | 'fail') => void
  /** The keys of the texts. */
  texts: Record<'starting' | 'confirming' | 'paid' | 'failed' | 'expired', TextKey>
}

const EVERY = 1000
const LIMIT = 30

/** Charges a whole cart to the code that the customer shows. */
export function useCodePayment(options: Options) {
  const { watcher = usePaymentWatcher(), cart, isEmpty, post, paid, paidEarlier, notify, texts } = options
  /** A payment is under way: the cart has to stay as it is. */
  const payCodeing = ref(false)
  let payments = 0

  /**
   * The last order that may still get paid, because the customer is typing a password or an answer was lost. `content`
   * is the cart that it was posted for, until that cart is emptied or paid in another way. Until it is emptied, even a
   * changed cart is the same customer's, so its next order replaces this one.
   */
  let openOrder: { PaperNO: string; content?: string; isReplaceable: boolean } | undefined

  const contentOfCart = () => JSON.stringify(cart())
  const orderOfCart = () => (openOrder?.content === contentOfCart() ? openOrder.PaperNO : undefined)

  function leaveOrder() {
    if (openOrder) Object.assign(openOrder, { content: undefined, isReplaceable: false })
  }
  watch(isEmpty, (empty) => empty && leaveOrder(), { flush: 'sync' })

  /** Returns the order whose place the next one for this cart takes. */
  const orderToReplace = () => (openOrder?.isReplaceable ? openOrder.PaperNO : undefined)

  function end(outcome: 'paid' | 'failed' | 'expired') {
    payCodeing.value = false
    notify(translate(texts[outcome]), outcome === 'paid' ? 'success' : 'fail')
  }

  function finish(PaperNO: string) {
    openOrder = undefined
    void removeMarks(PaperNO)
    end('paid')
    paid(PaperNO)
  }

  /** The answer may come so late that the cart has changed, or holds another customer's goods. */
  function takePayment(PaperNO: string) {
    if (PaperNO === orderOfCart()) return finish(PaperNO)
    if (PaperNO === openOrder?.PaperNO) openOrder = undefined
    paidEarlier(PaperNO)
    alert({ msg: translate('booking.paidEarlier', { number: PaperNO }) }).catch(reportFailure)
  }

  /** Returns whether the open order turns out to be paid. A failed or slow request counts as not paid. */
  async function isOpenOrderPaid() {
    const order = openOrder
    if (!order) return false
    const answer = watcher
      .check(order.PaperNO, () => takePayment(order.PaperNO))
      .then((isPaid) => {
        void removeMarks(order.PaperNO)
        // Its customer has left or paid otherwise, so stop asking about it at every sale.
        if (openOrder === order && !order.isReplaceable) openOrder = undefined
        return isPaid
      })
    return answerInTime(answer)
  }

  async function collect(order: string, code: string) {
    const asked = (current: number) => notify(translate(texts.confirming, { current }), 'loading')
    asked(0)
    watcher.watch(order, {
      every: EVERY,
      limit: LIMIT,
      asked,
      paid: () => finish(order),
      expired: () => end('expired'),
    })
    // If the page is gone before it knows whether the customer was charged, the next till warns.
    void addMark(order)
    try {
      await $pay.reverseScan(order, code)
    } catch (failure) {
      // Without an answer the customer may have been charged, so let the polling find out.
      if (isUnanswered(failure)) return
      void removeMarks(order)
      throw failure
    }
  }

  async function charge(code: string) {
    const isPaid = await isOpenOrderPaid()
    if (!payCodeing.value) return // this cart was paid
    if (isPaid) {
      payCodeing.value = false
      return notify(translate('booking.notCharged'), 'fail')
    }
    let order = orderOfCart()
    if (!order) {
      const content = contentOfCart()
      const { OrderPaperNO, OrderTag } = await post()
      if (isCode(OrderTag, 0)) return finish(OrderPaperNO)
      openOrder = { PaperNO: OrderPaperNO, content, isReplaceable: true }
      order = OrderPaperNO
    }
    await collect(order, code)
  }

  async function pay(code: string) {
    if (payCodeing.value) return
    const thisPayment = ++payments
    payCodeing.value = true
    notify(translate(texts.starting), 'loading')
    try {
      await charge(code)
    } catch (error) {
      logFailure(error)
      if (thisPayment !== payments || !payCodeing.value) return
      watcher.stop()
      end('failed')
    }
  }

  /** Call this on the way to another kind of payment. If it returns `true`, the user has been told of a payment. */
  async function isPaidAlready() {
    if (!openOrder) return false
    const clearToast = $toast.loading(translate('common.loading'), { blocksTaps: true })
    try {
      return await isOpenOrderPaid()
    } finally {
      clearToast()
    }
  }

  /** Call this right before posting the cart with another kind of payment, and post only if it returns `true`. */
  async function mayPayOtherwise() {
    if ((await isPaidAlready()) || isEmpty()) return false
    if (openOrder) openOrder.content = undefined
    return true
  }

  return { payCodeing, pay, isPaidAlready, mayPayOtherwise, orderToReplace }
}
