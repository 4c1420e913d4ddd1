import { ref, watch } from 'vue'
import { translate } from '@/core/language/language'
import { $pay } from '@/core/orders/pay'
import { $toast } from '@/core/ui/toast'
import { isCode } from '../order/orderValue'
import { usePaymentWatcher } from '../payment/paymentWatcher'
import type { PostedOrder } from './goodsOrders'

/** Asks the acquirer, and answers each payment once. */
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
  /** All that is sold. */
  cart: () => unknown
  post: () => Promise<PostedOrder>
  /** The cart is sold. */
  paid: (PaperNO: string) => void
  notify: (message: string, type: 'loading' | 'success' | 'fail') => void
  /** The keys of the texts. */
  texts: Record<'starting' | 'confirming' | 'paid' | 'failed' | 'expired', string>
}

const EVERY = 1000
const LIMIT = 30
/** An acquirer that does not answer must not keep the customer waiting. */
const PATIENCE = 5000

/** Charges a whole cart to the code that the customer shows. */
export function useCodePayment({ watcher = usePaymentWatcher(), cart, post, paid, notify, texts }: Options) {
  /** A payment is under way: the cart has to stay as it is. */
  const payCodeing = ref(false)
  let payments = 0

  /** Of the cart. */
  let changes = 0
  watch(cart, () => changes++, { deep: true, flush: 'sync' })

  /** What was posted last, and after how many changes. */
  let posted: { PaperNO: string; changes: number } | undefined

  /** The order of this cart that may still be paid: the customer types a password, or an answer was lost. */
  const findOpenOrder = () => (posted?.changes === changes ? posted.PaperNO : undefined)

  function end(outcome: 'paid' | 'failed' | 'expired') {
    payCodeing.value = false
    notify(translate(texts[outcome]), outcome === 'paid' ? 'success' : 'fail')
  }

  function finish(PaperNO: string) {
    end('paid')
    paid(PaperNO)
  }

  /** Whether the customer has paid for this cart after all; then it is done. Without an answer she has not. */
  async function isPaidAfterAll(order: string) {
    // The answer may come so late that another customer's goods are in the cart.
    const answer = watcher.check(order, () => findOpenOrder() === order && finish(order)).catch(() => false)
    return Promise.race([answer, new Promise<boolean>((resolve) => setTimeout(resolve, PATIENCE, false))])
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
    await $pay.reverseScan(order, code)
  }

  async function charge(code: string) {
    let order = findOpenOrder()
    if (order && (await isPaidAfterAll(order))) return
    if (!order) {
      const changesBefore = changes
      const { OrderPaperNO, OrderTag } = await post()
      if (isCode(OrderTag, 0)) return finish(OrderPaperNO)
      posted = { PaperNO: OrderPaperNO, changes: changesBefore }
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
      console.error('Failed to charge a customer:', error) // the HTTP client has told the user
      if (thisPayment !== payments || !payCodeing.value) return
      watcher.stop()
      end('failed')
    }
  }

  /** To be asked before the cart is paid in another way. */
  async function isPaidAlready() {
    const order = findOpenOrder()
    if (!order) return false
    const clearToast = $toast.loading(translate('common.loading'), { blocksTaps: true })
    try {
      return await isPaidAfterAll(order)
    } finally {
      clearToast()
    }
  }

  return { payCodeing, pay, isPaidAlready }
}
