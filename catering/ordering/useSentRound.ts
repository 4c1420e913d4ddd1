import { promiseTimeout } from '@vueuse/core'
import { logFailure } from '@/core/ui/failures'
import { isCode, type Code } from '@/core/values/codes'
import { loadTableOrder, type TableLine } from '../tableOrder/tableOrders'
import { findRound, type RoundForm } from './round'

/** How long a round waits for the order as it was before, in milliseconds. */
const PATIENCE = 3000

/** Finds a round whose answer was lost on the table's order. */
export function useSentRound({ TableNO, PaperNO }: { TableNO: Code; PaperNO: Code }) {
  /** What was there before the first try. A colleague may have ordered the same a moment earlier. */
  let before: TableLine[] | undefined

  async function loadLines() {
    const order = await loadTableOrder(TableNO)
    return order && isCode(order.PaperNO, PaperNO) ? order.$1 : undefined
  }

  /** Call this right before the round is sent. If it fails, the round can't be found later, but it is sent all the same. */
  async function prepare() {
    before ??= (await Promise.race([loadLines().catch(logFailure), promiseTimeout(PATIENCE)])) ?? undefined
  }

  /** Returns the number of the round, or `undefined` if it is not on the order as far as anybody can tell. */
  async function find(form: RoundForm) {
    const now = before && (await loadLines().catch(logFailure))
    return before && now ? findRound(form, before, now) : undefined
  }

  return { prepare, find, forget: () => void (before = undefined) }
}
