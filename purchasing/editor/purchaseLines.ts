import { isCode, type Code } from '@/core/values/codes'
import { readAmount, toNumber, type Amount } from '@/core/values/money'
import {
  dateOrEmpty,
  getGoodsBatchKey,
  isRealDate,
  normalizeBatch,
  type DateField,
  type TypedDates,
} from '@/stock/batches/batchRules'
import { shortPrice } from '../purchaseRules'
import type { StoredPurchaseLine } from '../purchases'

/** A product as the picker and the scan lookup return it. Its `Price` is the one to propose. */
export interface PurchaseGoods extends StoredPurchaseLine {
  RowID?: Code
  CateDesc?: string
  /** Above 0 while an open stock count holds the product. */
  HasStockCheck?: Code | null
}

/** What is typed on a number keyboard, on a line's card or in a scan panel. */
export interface LineEntry extends TypedDates {
  Qty: number
  ReceiveQty: number
  /** A text while it is being typed, such as "12.". */
  Price: number | string
  BatchNO: string
}

export type LineField = Exclude<keyof LineEntry, 'derived'>

export interface PurchaseLine extends LineEntry, Omit<StoredPurchaseLine, LineField> {
  /** Identifies the line in the editor. Its batch can't, because that changes with every digit. */
  LocalRowID: string
  /** A further batch of the product above. */
  IsNewBatchRow: boolean
  /** Somebody has entered what arrived, though perhaps neither a batch number nor a date. */
  IsCounted?: boolean
}

let rows = 0
const newRowID = () => `goods-${++rows}`
export const hasBatchNO = ({ BatchManageTag }: StoredPurchaseLine) => isCode(BatchManageTag, 1)
export const hasDates = ({ ExpireManageTag }: StoredPurchaseLine) => isCode(ExpireManageTag, 1)
export const isLocked = ({ HasStockCheck }: PurchaseGoods) => Number(HasStockCheck) > 0
export const priceText = ({ Price }: LineEntry) => (typeof Price === 'string' ? Price : shortPrice(Price))
export const nameOf = ({ GoodsDesc }: StoredPurchaseLine) => GoodsDesc || '-'

export function initGoodsRow(goods: PurchaseGoods, quantity = 1): PurchaseLine {
  const { GoodsID, GoodsNO, Barcode, GoodsDesc, SpecType, Sku, BatchManageTag, ExpireManageTag, ShelfLifeDays } = goods
  return {
    ...{ GoodsID, GoodsNO, Barcode, GoodsDesc, SpecType, Sku, BatchManageTag, ExpireManageTag, ShelfLifeDays },
    LocalRowID: newRowID(),
    TypeDesc: goods.TypeDesc || goods.CateDesc,
    Qty: quantity,
    ReceiveQty: quantity,
    Price: toNumber(goods.Price),
    BatchNO: String(goods.BatchNO ?? ''),
    ProduceDate: dateOrEmpty(goods.ProduceDate),
    ExpireDate: dateOrEmpty(goods.ExpireDate),
    Memo: '',
    IsNewBatchRow: false,
  }
}

/** A draft is ordered, a sent order is received, and a received or voided purchase is only shown. */
export type Stage = 'draft' | 'receivable' | 'received' | 'closed'

/** A stored received quantity of 0 stays: it says that nothing arrived. */
export function loadedLines(records: StoredPurchaseLine[], stage: Stage): PurchaseLine[] {
  const isOpen = stage === 'draft' || stage === 'receivable'
  return records.map((record, index) => {
    const ordered = toNumber(record.Qty) || toNumber(record.Number) || (isOpen ? 1 : 0)
    const ReceiveQty = (record.ReceiveQty ?? '') === '' ? ordered : toNumber(record.ReceiveQty)
    const isRepeat = records.findIndex(({ GoodsID }) => isCode(GoodsID, record.GoodsID)) < index
    return {
      ...initGoodsRow(record, ordered),
      ReceiveQty,
      Memo: record.Memo ?? '',
      IsNewBatchRow: stage === 'receivable' && isRepeat,
      // A sent order expects what was ordered, until somebody enters what arrived.
      IsCounted: isRepeat || ReceiveQty !== ordered,
    }
  })
}

/** A further batch of a product. It starts with what the other lines leave of the quantity that was ordered. */
export function batchRowOf(line: PurchaseLine, lines: PurchaseLine[]): PurchaseLine {
  const [first = line, ...others] = lines.filter(({ GoodsID }) => isCode(GoodsID, line.GoodsID))
  const arrived = others.reduce((total, { ReceiveQty }) => total + ReceiveQty, first.ReceiveQty)
  return {
    ...initGoodsRow({ ...line, BatchNO: '', ProduceDate: '', ExpireDate: '' }),
    ReceiveQty: Math.max(0, first.Qty - arrived),
    Memo: line.Memo,
    IsNewBatchRow: true,
  }
}

/** Whether two lines are one batch of their product. Its number alone tells, where it has one. */
export const isSameBatch = (line: PurchaseLine, other: PurchaseLine) =>
  hasBatchNO(line) && postedBatch(line).BatchNO
    ? isCode(line.GoodsID, other.GoodsID) && postedBatch(line).BatchNO === postedBatch(other).BatchNO
    : getGoodsKey(line) === getGoodsKey(other)

/** The lines of a direct purchase. What arrived in further batches was bought with the line above them. */
export function shareQuantities(lines: PurchaseLine[]) {
  let above: PurchaseLine | undefined
  return lines.map((line) => {
    const shared = { ...line }
    if (!above || !line.IsNewBatchRow) return (above = shared)
    shared.Qty = Math.max(1, Math.min(line.ReceiveQty, above.Qty - 1))
    above.Qty = Math.max(1, above.Qty - shared.Qty)
    return shared
  })
}

/** Returns the first line of a product: by its id, else its code, else its barcode. Empty texts match nothing. */
export function findPurchaseGoods(lines: PurchaseLine[], goods: StoredPurchaseLine) {
  function findBy(field: 'GoodsID' | 'GoodsNO' | 'Barcode') {
    const textOf = (record: StoredPurchaseLine) => String(record[field] ?? '').trim()
    return lines.find((line) => textOf(goods) && textOf(line) === textOf(goods))
  }
  return findBy('GoodsID') ?? findBy('GoodsNO') ?? findBy('Barcode')
}

export const DATE_FIELDS: DateField[] = ['ProduceDate', 'ExpireDate']

/** The fields that describe a batch of this product. */
export const batchFields = (line: PurchaseLine): LineField[] => [
  ...(hasBatchNO(line) ? (['BatchNO'] as const) : []),
  ...(hasDates(line) ? DATE_FIELDS : []),
]

/** The batch as it is posted. What the product does not track, and an unfinished date, go out as "none". */
export function postedBatch(line: PurchaseLine) {
  const dateOf = (field: DateField) => (hasDates(line) && isRealDate(line[field]) ? line[field] : '')
  const BatchNO = hasBatchNO(line) ? line.BatchNO.trim() : ''
  return normalizeBatch({ BatchNO, ProduceDate: dateOf('ProduceDate'), ExpireDate: dateOf('ExpireDate') })
}

export const getGoodsKey = (line: PurchaseLine) => getGoodsBatchKey({ GoodsID: line.GoodsID, ...postedBatch(line) })

export const amountOf = (quantity: number, price: Amount) => readAmount(price).times(quantity)

/** What arrived, as it is posted: one array for each field. */
export function receiptColumns(lines: PurchaseLine[]) {
  const batches = lines.map(postedBatch)
  return {
    GoodsID: lines.map((line) => line.GoodsID),
    ReceiveQty: lines.map((line) => line.ReceiveQty),
    BatchNO: batches.map((batch) => batch.BatchNO),
    ProduceDate: batches.map((batch) => batch.ProduceDate),
    ExpireDate: batches.map((batch) => batch.ExpireDate),
  }
}

/** The whole lines. An order that shows no received quantities expects all that it orders. */
export const lineColumns = (lines: PurchaseLine[], showsReceived: boolean) => ({
  ...receiptColumns(showsReceived ? lines : lines.map((line) => ({ ...line, ReceiveQty: line.Qty }))),
  Qty: lines.map((line) => line.Qty),
  Price: lines.map((line) => toNumber(line.Price)),
  Total: lines.map((line) => amountOf(line.Qty, line.Price).toNumber()),
  DtlMemo: lines.map((line) => line.Memo ?? ''),
})
