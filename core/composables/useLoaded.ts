import { ref, shallowRef } from 'vue'
import { $toast } from '../ui/toast'
import { reportFailure } from '../ui/failures'

/** What a page loads as a whole, under a notice. It stays until something newer is there. */
export function useLoaded<Result>(fetch: () => Promise<Result>, notice: () => { text: string; blocksTaps?: boolean }) {
  const loaded = shallowRef<Result>()
  const failed = ref(false)
  let loads = 0

  async function load() {
    const thisLoad = ++loads
    failed.value = false
    const { text, blocksTaps } = notice()
    const clearNotice = $toast.loading(text, { blocksTaps })
    try {
      const result = await fetch()
      if (thisLoad === loads) loaded.value = result
    } catch (error) {
      reportFailure(error)
      if (thisLoad === loads) failed.value = true
    } finally {
      clearNotice()
    }
  }

  return { loaded, failed, load }
}
