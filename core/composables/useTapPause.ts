import { useTimeoutFn } from '@vueuse/core'
import { onScopeDispose, watch, type WatchSource } from 'vue'

/** Longer than the gap within a double tap. */
const PAUSE = 400

/** Ignores taps for a moment whenever the step changes, so that a double tap on "Next" does not land on "Submit". */
export function useTapPause(step: WatchSource) {
  const resume = () => document.body.style.removeProperty('pointer-events')
  const { start } = useTimeoutFn(resume, PAUSE, { immediate: false })
  watch(step, () => {
    document.body.style.pointerEvents = 'none'
    start()
  })
  onScopeDispose(resume)
}
