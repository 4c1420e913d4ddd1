import { moneyText } from '@/controls/numbers/moneyText'
import { translate } from '@/core/language/language'
import { isAgreed } from '@/core/ui/dialogs'
import type { Amount } from '@/core/values/money'

/** Asks before a customer's code is charged that was scanned too early: the cashier was still busy with the order. */
export const confirmCharge = (amount: Amount) =>
  isAgreed({
    title: translate('globalLeftover015.payment.collectPayment'),
    msg: `${translate('orderCore001.common.receivable')} ${moneyText(amount)}`,
  })
