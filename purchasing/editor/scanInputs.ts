import type { TextKey } from '@/core/language/textKeys'
import { readAmount } from '@/core/values/money'
import { dateFault, isRealDate } from '@/stock/batches/batchRules'
import { batchFields, hasDates, type LineEntry, type LineField, type PurchaseLine } from './purchaseLines'

/** What the scan panel asks for after a code was read. */
export interface ScanInput {
  choiceTitle: TextKey
  /** The field that takes the first keys. */
  quantity: 'Qty' | 'ReceiveQty'
  /** The values that do not start from the line's own. */
  start?: Partial<LineEntry>
  fields: (line: PurchaseLine) => LineField[]
  findFault: (entry: PurchaseLine) => { text: TextKey; field: LineField } | undefined
  /** Returns what a confirmation writes into the line. */
  result: (entry: PurchaseLine) => Partial<LineEntry>
}

/** For a draft: how many are bought, and at what price. */
export const PurchaseInScanInput: ScanInput = {
  choiceTitle: 'purchase.selectStockInGoods',
  quantity: 'Qty',
  fields: () => ['Qty', 'Price'],
  findFault: ({ Qty }) => (Qty > 0 ? undefined : { text: 'purchase.requirePurchaseQty', field: 'Qty' }),
  result: ({ Qty, Price }) => ({ Qty, ReceiveQty: Qty, Price: readAmount(Price).toNumber() }),
}

/** For a sent order: how many arrived, and in which batch. */
export const PurchaseReceiveScanInput: ScanInput = {
  choiceTitle: 'purchase.selectReceiveGoods',
  quantity: 'ReceiveQty',
  start: { ReceiveQty: 0 },
  fields: (line) => ['ReceiveQty', ...batchFields(line)],
  findFault(entry) {
    if (entry.ReceiveQty <= 0) return { text: 'purchase.requireReceivedQty', field: 'ReceiveQty' }
    if (!hasDates(entry)) return undefined
    if (!isRealDate(entry.ExpireDate)) return { text: 'purchase.requireExpiryEight', field: 'ExpireDate' }
    if (dateFault(entry.ProduceDate) === 'impossible') return { text: 'purchase.dateEightDigits', field: 'ProduceDate' }
  },
  result: ({ ReceiveQty, BatchNO, ProduceDate, ExpireDate, derived }) => ({
    ReceiveQty,
    BatchNO,
    ProduceDate: isRealDate(ProduceDate) ? ProduceDate : '',
    ExpireDate,
    derived,
  }),
}
