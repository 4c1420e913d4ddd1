import { onScopeDispose } from 'vue'
import { $pay } from '@/core/orders/pay'

type PaperNO = string | number

interface Watch {
  /** Milliseconds between two questions. */
  every: number
  /** How many questions are asked before `expired`; without it, as many as it takes. */
  limit?: number
  /** Each question as it goes out, with their number so far. */
  asked?: (count: number) => void
  /** Each answer, whatever it tells. */
  answered?: () => void
  paid: () => unknown
  expired?: () => void
}

/** Browsers let few requests run at a time: an acquirer that does not answer must not take them all. */
const UNANSWERED_LIMIT = 3

/**
 * Asks whether orders are paid, once or again and again. Questions overlap, and answers come late or never: the first
 * that tells of the payment settles the order, and whatever comes after it for the same number changes nothing.
 */
export function usePaymentWatcher(ask: (PaperNO: PaperNO) => Promise<{ paySuccess?: boolean }> = $pay.queryTag) {
  const settled = new Set<string>()
  let timer: number | undefined
  let unanswered = 0

  async function settle(PaperNO: PaperNO, paid: Watch['paid']) {
    if (settled.has(String(PaperNO))) return
    settled.add(String(PaperNO))
    stop()
    await paid()
  }

  /** One question. Answers whether the order is paid, once `paid` has done its work; rejects when nobody could tell. */
  async function check(PaperNO: PaperNO, paid: Watch['paid']) {
    const { paySuccess } = await ask(PaperNO)
    if (paySuccess) await settle(PaperNO, paid)
    return settled.has(String(PaperNO))
  }

  /** Takes the place of the watch under way. A question that fails counts as one without a payment. */
  function watch(PaperNO: PaperNO, { every, limit = Infinity, asked, answered, paid, expired }: Watch) {
    stop()
    let count = 0
    const own = window.setInterval(() => {
      if (count === limit) {
        stop()
        expired?.()
        return
      }
      asked?.(++count)
      if (unanswered < UNANSWERED_LIMIT) void askAgain()
    }, every)
    timer = own

    async function askAgain() {
      unanswered++
      try {
        const { paySuccess } = await ask(PaperNO).finally(() => unanswered--)
        if (timer !== own) return
        answered?.()
        if (paySuccess) await settle(PaperNO, paid)
      } catch (error) {
        console.error('Failed to watch a payment:', error) // the HTTP client has told the user
      }
    }
  }

  function stop() {
    window.clearInterval(timer)
    timer = undefined
  }

  onScopeDispose(stop)
  return { check, watch, stop }
}
