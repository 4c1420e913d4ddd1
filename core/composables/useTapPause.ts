import { useTimeoutFn } from '@vueuse/core'
import { onScopeDispose, watch, type WatchSource } from 'vue'
import { holdTaps } from '../ui/holdTaps'

/** Longer than the gap within a double tap. */
export const DOUBLE_TAP = 400

/**
 * Ignores taps for a moment whenever the step changes, so that a double tap on "Next" does not land on "Submit". The
 * returned ref is `true` during that moment, for what else a double tap may do.
 */
export function useTapPause(step: WatchSource) {
  let releaseTaps: (() => void) | undefined
  const resume = () => releaseTaps?.()
  const { start, isPending } = useTimeoutFn(resume, DOUBLE_TAP, { immediate: false })
  watch(step, () => {
    resume()
    releaseTaps = holdTaps()
    start()
  })
  onScopeDispose(resume)
  return isPending
}
