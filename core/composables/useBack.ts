import { onScopeDispose, toValue, type MaybeRefOrGetter } from 'vue'
import { useShellEvent } from '../shell/shell'
import { confirm, type ConfirmOptions } from '../ui/dialogs'
import { backHandlers, closeWindow, keyBack } from '../ui/windows'

interface BackOptions {
  /** A swipe to the right anywhere on the page goes back too, not only one from the edge of the screen. */
  anySwipe?: boolean
}

/**
 * Runs `goBack` instead of closing the window: for the back key, the navigation bar's left button and a swipe back.
 * An open popup or layer is closed first, and a post under way holds all of them.
 */
export function useBack(goBack: () => unknown, { anySwipe = false }: BackOptions = {}) {
  keyBack()
  backHandlers.push(goBack)
  onScopeDispose(() => backHandlers.splice(backHandlers.lastIndexOf(goBack), 1))
  if (anySwipe) useShellEvent('swiperight', () => void goBack())
}

/** Asks before going back while the page has unsaved changes. */
export function useLeaveGuard(
  isDirty: MaybeRefOrGetter<boolean>,
  question: () => string | ConfirmOptions,
  options?: BackOptions,
) {
  useBack(async () => {
    if (toValue(isDirty)) await confirm(question())
    await closeWindow()
  }, options)
}
