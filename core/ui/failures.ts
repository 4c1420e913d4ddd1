import { translate } from '../language/language'
import { $toast } from './toast'

/** A failure that the user has been told of already, such as a refused request. */
export class ShownFailure extends Error {}

/**
 * Logs a caught error without telling the user: for work in the background, and where the caller shows its own message.
 * An error that the user has been shown is only a warning. Any other is a fault, and fails the browser tests.
 */
export function logFailure(error: unknown, label?: string) {
  if (error instanceof ShownFailure) console.warn(label ?? 'An action has ended early:', error.message)
  else console.error(label ?? 'Failed in the page:', error)
}

/** Where caught errors end. The user gets a notice unless they have been told already, so that no button does nothing. */
export function reportFailure(error: unknown) {
  logFailure(error)
  if (!(error instanceof ShownFailure)) $toast.text(translate('common.operationFail'), { duration: 5000 })
}

/** Reports what nobody in this document has caught. */
export function reportUncaughtFailures() {
  addEventListener('unhandledrejection', (event) => {
    event.preventDefault()
    reportFailure(event.reason)
  })
  addEventListener('error', (event) => {
    if (!event.error) return // a remark of the browser, such as "ResizeObserver loop completed"
    event.preventDefault()
    reportFailure(event.error)
  })
}
