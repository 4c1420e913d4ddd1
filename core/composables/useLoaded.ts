import { ref, shallowRef } from 'vue'
import { $toast } from '../ui/toast'
import { reportFailure } from '../ui/failures'

/** The toast that shows while something loads. */
export type Notice = () => { text: string; blocksTaps?: boolean } | undefined

/** An answer within this time needs no notice: it would only flash. In milliseconds. */
const PATIENCE = 200

/** Shows the notice, if there is one. Returns the function that clears it. */
export function showNotice(notice?: Notice) {
  const { text, blocksTaps } = notice?.() ?? {}
  if (text === undefined) return
  if (blocksTaps) return $toast.loading(text, { blocksTaps })
  let clear: (() => void) | undefined
  const timer = setTimeout(() => (clear = $toast.loading(text)), PATIENCE)
  return () => {
    clearTimeout(timer)
    clear?.()
  }
}

/** Something that a page loads as a whole. The last result stays until a newer one has come. */
export function useLoaded<Result>(fetch: () => Promise<Result>, notice?: Notice) {
  const loaded = shallowRef<Result>()
  const failed = ref(false)
  let isOutdated = false
  let loads = 0

  async function run(notice?: Notice) {
    const thisLoad = ++loads
    const clearNotice = showNotice(notice)
    try {
      const result = await fetch()
      if (thisLoad !== loads) return
      loaded.value = result
      failed.value = isOutdated = false
    } catch (error) {
      reportFailure(error)
      if (thisLoad === loads) failed.value = isOutdated
    } finally {
      clearNotice?.()
    }
  }

  function load() {
    isOutdated = true
    failed.value = false
    return run(notice)
  }

  /** The same when nothing is known to have changed, such as after a break: a failure leaves what is shown. */
  const lookAgain = () => run()

  return { loaded, failed, load, lookAgain }
}
