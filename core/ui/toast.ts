import { closeToast, setToastDefaultOptions, showFailToast, showLoadingToast, showSuccessToast, showToast } from 'vant'
import { getShell } from '../shell/shell'

// By default, Vant breaks a toast's lines in the middle of words. And as a toast appears together with its text, screen
// readers only read it as an alert.
setToastDefaultOptions({ wordBreak: 'break-word', ...{ role: 'alert' } })

// The kit shows one toast at a time: the newest takes the place of the one before.
let newest = 0

function closerOf(show: () => void) {
  const own = ++newest
  show()
  return () => {
    if (own === newest) closeToast()
  }
}

/** `loading`, `success` and `fail` return a function that closes their own toast, but not a later one. */
export const $toast = {
  /** Stays until it is cleared. */
  loading: (message: string, { blocksTaps = false } = {}) =>
    closerOf(() => showLoadingToast({ message, forbidClick: blocksTaps, duration: 0 })),

  /** A line of text stays, since it may say more about the same success. */
  success: (message: string) => closerOf(() => showSuccessToast(message)),

  fail(message: string) {
    $toast.endText()
    return closerOf(() => showFailToast(message))
  },

  clear: () => closeToast(),

  /** A line of text in the shell's own toast, which outlives the page that shows it. */
  text(message: string, { duration = 2000, place = 'bottom' as 'middle' | 'bottom' } = {}) {
    const shell = getShell()
    if (shell) shell.ui.toast({ msg: message, duration, place })
    else showToast({ message, duration, position: place })
  },

  /** Takes the line of text away once it is out of date: something new begins, or the user leaves. */
  endText: () => getShell()?.ui.endToast(),
}
