import { httpClient } from '../backend/http'
import { logFailure } from '../ui/failures'

type Code = string | number

const print = (job: string, data: object) => httpClient({ url: `/cloudPrint/${job}`, method: 'POST', data })

/** Callers don't wait for a print job. If one fails, the HTTP client tells the user. */
async function startPrinting(job: string, data: object) {
  print(job, data).catch(logFailure)
}

/** Prints on the store's cloud printers. */
export const $cloudPrint = {
  async printOrder(PaperNO: Code, Title: string, PrintGoods?: number) {
    await print('printOrder', { PaperNO, Title, PrintGoods })
  },

  /** The receipt that a sale prints by itself. A store without a printer does without it. */
  async printReceipt(PaperNO: Code, Title: string, PrintGoods?: number) {
    await print('printOrder', { PaperNO, Title, PrintGoods, IsAutomatic: true })
  },

  /** The kitchen ticket of one round of a table's order. */
  printKitchenByIdx: (PaperNO: Code, Idx: Code) => startPrinting('printKitchenByIdx', { PaperNO, Idx }),

  /** The bill before it is paid. */
  printPreOrder: (PaperNO: Code) => startPrinting('printPreOrder', { PaperNO }),

  /** The kitchen ticket of one line again. */
  printKitchenByGoodsId: (PaperNO: Code, Idx: Code, GoodsId: Code) =>
    startPrinting('printKitchenByGoodsId', { PaperNO, Idx, GoodsId }),

  printKitchenByGoodsId_cancel: (PaperNO: Code, Idx: Code, GoodsId: Code, Qty: number) =>
    startPrinting('printKitchenByGoodsId_cancel', { PaperNO, Idx, GoodsId, Qty }),

  print_change_table: (OldTableNO: Code, NewTableNO: Code) => print('print_change_table', { OldTableNO, NewTableNO }),
}
