import { alert } from '../ui/dialogs'
import { $empPower } from './employeePower'
import { translate } from '../language/language'

/** Whether the user may cancel and refund orders; one who may not is told so. */
export async function mayReturnOrders() {
  if (await $empPower.hasPower('ReturnOrder')) return true
  await alert({
    title: translate('returnPermission.title'),
    msg: translate('returnPermission.message'),
    buttons: [translate('returnPermission.confirm')],
  })
  return false
}
