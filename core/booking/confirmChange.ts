import { translate } from '../language/language'
import { confirm } from '../ui/dialogs'

/** Asks before a changed version is sent, when an earlier one got no answer and may be recorded. Rejects if declined. */
export function confirmChange() {
  const buttons = [translate('common.cancel'), translate('booking.sendChanged')]
  const [title, msg] = [translate('booking.unknownTitle'), translate('booking.changed')]
  return confirm({ title, msg, buttons, danger: true, cancelCb: true })
}
