import { computed, ref } from 'vue'
import { useLoaded } from './useLoaded'
import { translate } from '../language/language'
import type { TextKey } from '../language/textKeys'

/** The record of a read-only page, for `<RecordFrame>`. Call `get_data` to load it. */
export function useRecord<Result>(fetch: () => Promise<Result>, loadingText: TextKey = 'common.loading') {
  const { loaded, load, lookAgain } = useLoaded(fetch, () => ({ text: translate(loadingText), blocksTaps: true }))
  const loads = ref(0)

  async function get_data() {
    loads.value++
    await load()
    loads.value--
  }

  return { record: loaded, isLoading: computed(() => loads.value > 0), get_data, lookAgain }
}
