import { $cloudPrint } from '@/core/orders/cloudPrint'
import { translate } from '@/core/language/language'

/** Nobody waits for it; the HTTP client tells the user of a failure. */
export function printReceipt(PaperNO: string) {
  $cloudPrint.printOrder(PaperNO, translate('globalPrint022.customerPaid'), 1).catch(() => {})
}
