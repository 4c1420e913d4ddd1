import { httpClient, RequestFailure } from '../backend/http'
import { translate } from '../language/language'
import type { TextKey } from '../language/textKeys'
import { logFailure } from '../ui/failures'
import { $toast } from '../ui/toast'
import type { Code } from '../values/codes'

/** A page may wait for its ticket before it closes, and nobody waits longer at a printer. */
const PATIENCE = 15_000

/** The sale or the change is saved by then, so a failure is told as what may be missing on paper, never as one of saving. */
function tellUnprinted(failure: unknown, text: TextKey): never {
  if (failure instanceof RequestFailure && !failure.tokenTimeout) {
    const reason = failure.outcome === 'refused' ? `\n${failure.message}` : ''
    $toast.text(translate(text) + reason, { duration: 5000 })
  }
  throw failure
}

const print = (job: string, data: object) =>
  httpClient({ url: `/cloudPrint/${job}`, method: 'POST', data, quiet: true, timeout: PATIENCE })

/** For callers that don't wait. */
async function startPrinting(job: string, data: object, unprinted: TextKey) {
  print(job, data)
    .catch((failure: unknown) => tellUnprinted(failure, unprinted))
    .catch(logFailure)
}

async function printReceipt(data: object) {
  await print('printOrder', data).catch((failure: unknown) => tellUnprinted(failure, 'globalPrint022.receiptUnsure'))
}

/** Prints on the store's cloud printers. */
export const $cloudPrint = {
  printOrder: (PaperNO: Code, Title: string, PrintGoods?: number) => printReceipt({ PaperNO, Title, PrintGoods }),

  /** The receipt that a sale prints by itself. A store without a printer does without it. */
  printReceipt: (PaperNO: Code, Title: string, PrintGoods?: number) =>
    printReceipt({ PaperNO, Title, PrintGoods, IsAutomatic: true }),

  /** The kitchen ticket of one round of a table's order. If it fails, the caller tells the user. */
  printKitchenByIdx: (PaperNO: Code, Idx: Code) => print('printKitchenByIdx', { PaperNO, Idx }),

  /** The bill before it is paid. */
  printPreOrder: (PaperNO: Code) => startPrinting('printPreOrder', { PaperNO }, 'globalPrint022.unsure'),

  /** The kitchen ticket of one line again. A round may have the same goods twice, with other options. */
  printKitchenByGoodsId: (PaperNO: Code, Idx: Code, GoodsId: Code, options: { SKU?: unknown; SKUKV?: unknown }) =>
    startPrinting('printKitchenByGoodsId', { PaperNO, Idx, GoodsId, ...options }, 'globalPrint022.unsure'),

  printKitchenByGoodsId_cancel: (PaperNO: Code, Idx: Code, GoodsId: Code, Qty: number) =>
    startPrinting('printKitchenByGoodsId_cancel', { PaperNO, Idx, GoodsId, Qty }, 'globalPrint022.cancellationUnsure'),

  print_change_table: (OldTableNO: Code, NewTableNO: Code) =>
    print('print_change_table', { OldTableNO, NewTableNO }).catch((failure: unknown) =>
      tellUnprinted(failure, 'globalPrint022.tableChangeUnsure'),
    ),
}
