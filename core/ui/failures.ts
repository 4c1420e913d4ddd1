import { translate } from '../language/language'
import { $toast } from './toast'

/** A failure that the user has been told of already, such as a refused request. */
export class ShownFailure extends Error {}

/**
 * Where every caught error ends. One that the user has been shown is only noted in the log. Any other is a fault of the
 * app or the phone: the user gets a notice, so that no button just does nothing.
 */
export function reportFailure(error: unknown) {
  if (error instanceof ShownFailure) return console.warn('An action has ended early:', error.message)
  console.error('Failed in the page:', error)
  $toast.text(translate('common.operationFail'), { duration: 5000 })
}
