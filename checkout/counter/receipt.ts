import { $cloudPrint } from '@/core/orders/cloudPrint'
import { translate } from '@/core/language/language'
import { logFailure } from '@/core/ui/failures'

/** Nobody waits for it; the HTTP client tells the user of a failure. */
export function printReceipt(PaperNO: string) {
  $cloudPrint.printReceipt(PaperNO, translate('globalPrint022.customerPaid'), 1).catch(logFailure)
}
