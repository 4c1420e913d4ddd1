import { useIntervalFn } from '@vueuse/core'
import { ref, shallowRef } from 'vue'
import { reportFailure } from '@/core/ui/failures'

const INTERVAL = 5000

/** Browsers run few requests at a time, so reads that get no answer must not take them all. */
const UNANSWERED_LIMIT = 2

/**
 * A record that other phones change too, read again every few seconds. An answer is dropped only if a newer one is
 * shown already, so a slow connection still brings news. A failed read leaves the record as it is.
 */
export function usePolled<Result>(fetch: () => Promise<Result>, isPaused = () => false) {
  const record = shallowRef<Result>()
  const failed = ref(false)
  let reads = 0
  let shownRead = 0
  let unanswered = 0

  async function read(takes: (result: Result) => boolean) {
    const thisRead = ++reads
    unanswered++
    try {
      const result = await fetch()
      if (thisRead < shownRead) return
      shownRead = thisRead
      failed.value = false
      if (takes(result)) record.value = result
    } catch (error) {
      reportFailure(error)
      failed.value = true
    } finally {
      unanswered--
    }
  }

  const differs = (result: Result) => JSON.stringify(result) !== JSON.stringify(record.value)

  useIntervalFn(() => {
    if (!isPaused() && unanswered < UNANSWERED_LIMIT) void read((result) => !isPaused() && differs(result))
  }, INTERVAL)

  return {
    record,
    failed,
    /** Replaces the record. */
    load: () => read(() => true),
    /** Replaces the record only if it has changed. */
    refresh: () => read(differs),
  }
}
