import { onScopeDispose } from 'vue'
import { $pay } from '@/core/orders/pay'
import { reportFailure } from '@/core/ui/failures'

type PaperNO = string | number

interface Watch {
  /** Milliseconds between two questions. */
  every: number
  /** How many questions are asked before `expired`; without it, as many as it takes. */
  limit?: number
  /** Called before each request, with the count so far. */
  asked?: (count: number) => void
  /** Called for each answer, paid or not. */
  answered?: () => void
  paid: () => unknown
  expired?: () => void
}

/** How long a till waits for an open order's status before it goes on without it, in milliseconds. */
const PATIENCE = 5000

/** For a till that is about to take another payment: a failed or slow answer counts as not paid. */
export const answerInTime = (isPaid: Promise<boolean>) =>
  Promise.race([isPaid.catch(() => false), new Promise<boolean>((resolve) => setTimeout(resolve, PATIENCE, false))])

type Ask = (PaperNO: PaperNO, options?: { quiet: boolean }) => Promise<{ paySuccess?: boolean }>

/** Browsers let few requests run at a time: an acquirer that does not answer must not take them all. */
const UNANSWERED_LIMIT = 3

/**
 * Asks whether orders are paid, once or by polling. Requests overlap, and answers come late or never. The first answer
 * that says paid runs `paid`; later ones for the same order are ignored.
 */
export function usePaymentWatcher(ask: Ask = $pay.queryTag) {
  const settled = new Set<string>()
  let timer: number | undefined
  let watched: string | undefined
  let unanswered = 0

  async function settle(PaperNO: PaperNO, paid: Watch['paid']) {
    if (settled.has(String(PaperNO))) return
    settled.add(String(PaperNO))
    if (watched === String(PaperNO)) stop()
    await paid()
  }

  /** Asks once, and returns whether the order is paid, after `paid` has run. Rejects if the request fails. */
  async function check(PaperNO: PaperNO, paid: Watch['paid']) {
    const { paySuccess } = await ask(PaperNO)
    if (paySuccess) await settle(PaperNO, paid)
    return settled.has(String(PaperNO))
  }

  /** Starts polling, and stops any earlier polling. A failed request counts as not paid, and the user hears nothing of it. */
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
    watched = String(PaperNO)

    async function askAgain() {
      unanswered++
      try {
        const { paySuccess } = await ask(PaperNO, { quiet: true }).finally(() => unanswered--)
        if (timer !== own) return
        answered?.()
        if (paySuccess) await settle(PaperNO, paid)
      } catch (error) {
        reportFailure(error)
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
