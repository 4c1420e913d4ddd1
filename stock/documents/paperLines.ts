import type { Code } from '@/core/values/codes'
import { readAmount, toNumber, type Amount } from '@/core/values/money'
import { getGoodsBatchKey, normalizeBatch, type BatchIdentity } from '../batches/batchRules'

/** A batch of one warehouse, as the goods queries return it. */
export interface GoodsBatch extends BatchIdentity {
  RowID?: Code
  GoodsDesc?: string
  GoodsNO?: string | null
  Barcode?: string | null
  TypeDesc?: string | null
  GoodsTypeDesc?: string | null
  SpecType?: string | null
  Sku?: string | null
  StockQty?: Amount
  BeforeStockQty?: Amount
  /** The last entry of the stock log when the stock was read. The backend needs it to book a count. */
  BookLogID?: Code | null
  /** In a transfer, the same batch's stock in the receiving warehouse. */
  ToStockQty?: Amount
  /** Above 0 while an open stock-take holds the batch. */
  HasStockCheck?: Code | null
}

/** A line as a document returns it. Adjustments call its quantity `Qty`, the other kinds `Number`. */
export interface StoredLine extends GoodsBatch {
  Qty?: Amount
  DiffQty?: Amount
  Number?: Amount
  /** In stock-takes and adjustments, the book stock that the quantity was set against. */
  BookQty?: Amount
  AdjustTypeDesc?: string | null
  Memo?: string | null
}

export type StockPaperLine = ReturnType<typeof lineOf>

/** How a kind of document counts. */
export interface Counting {
  /** The backend's name for the quantity. */
  field: 'Qty' | 'Number'
  /** The quantity of a batch that is picked from the list. */
  picked: (stock: number) => number
  /** What the number typed after a scan does to the line's quantity. */
  scan: 'sets' | 'adds'
  /** What the first digit does after the keyboard has opened on a line. */
  firstDigit: 'replaces' | 'appends'
  /** When typing stops at the batch's stock. A scan never stops at a stock of 0 or less. */
  cap: 'never' | 'ifStocked' | 'always'
}

const isGiven = (value: Amount) => (value ?? '') !== ''

function lineOf(record: StoredLine, quantity: number, before: number) {
  return {
    key: getGoodsBatchKey(record),
    GoodsID: record.GoodsID,
    GoodsDesc: record.GoodsDesc ?? '',
    TypeDesc: record.TypeDesc || record.GoodsTypeDesc || '',
    SpecType: record.SpecType ?? '',
    Sku: record.Sku ?? '',
    ...normalizeBatch(record),
    StockQty: toNumber(record.StockQty),
    ToStockQty: toNumber(record.ToStockQty),
    BeforeStockQty: before,
    AdjustTypeDesc: record.AdjustTypeDesc ?? '',
    Memo: record.Memo ?? '',
    quantity,
    BookQty: isGiven(record.BookQty) ? toNumber(record.BookQty) : null,
    BookLogID: record.BookLogID ?? null,
  }
}

export function buildGoodsItem(counting: Counting, record: GoodsBatch, source: 'picked' | 'scanned') {
  const stock = toNumber(record.StockQty)
  const quantity = source === 'scanned' && counting.scan === 'adds' ? 0 : counting.picked(stock)
  return lineOf({ ...record, Memo: '', BookQty: stock }, quantity, toNumber(record.BeforeStockQty) || stock)
}

export function loadedLine({ field }: Counting, record: StoredLine) {
  if (field === 'Number') return lineOf(record, toNumber(record.Number), toNumber(record.StockQty))
  const before = toNumber(record.BeforeStockQty ?? record.StockQty)
  const target = isGiven(record.Qty) ? record.Qty : readAmount(record.DiffQty).plus(before)
  return lineOf(record, toNumber(target), before)
}

export const differenceOf = (quantity: number, before: number) => readAmount(quantity).minus(before).toNumber()

export const signed = (difference: number) => (difference > 0 ? `+${difference}` : String(difference))

const LONGEST_QUANTITY = 8

/** Applies a key of the number keyboard to the text of a quantity. */
export function typeDigits(text: string, key: string) {
  if (key === 'backspace') return text.slice(0, -1)
  if (!/^\d$/.test(key) || text.length >= LONGEST_QUANTITY) return text
  return text === '0' ? key : text + key
}

type Quantities = Pick<StockPaperLine, 'quantity' | 'StockQty'>

/** Returns a line's quantity after a key of the page's keyboard. */
export function typedQuantity(counting: Counting, { quantity, StockQty }: Quantities, key: string, isFirst: boolean) {
  const startsAnew = isFirst && counting.firstDigit === 'replaces' && key !== 'backspace'
  // Backspace on "-3" leaves "-", which counts as 0.
  const typed = toNumber(typeDigits(startsAnew ? '' : String(quantity), key))
  const isCapped = counting.cap === 'always' || (counting.cap === 'ifStocked' && StockQty > 0)
  return isCapped && key !== 'backspace' ? Math.min(typed, Math.max(StockQty, 0)) : typed
}

/** Returns what the digits typed after a scan make of a quantity. Without a digit it stays: a 0 has to be typed. */
export function scannedTotal({ scan }: Counting, quantity: number, digits: string) {
  if (!digits) return quantity
  return scan === 'sets' ? Number(digits) : readAmount(quantity).plus(digits).toNumber()
}

export function confirmedQuantity(counting: Counting, { quantity, StockQty }: Quantities, digits: string) {
  const total = scannedTotal(counting, quantity, digits)
  const isCut = counting.cap !== 'never' && StockQty > 0 && total > StockQty
  return { quantity: isCut ? StockQty : total, isCut }
}

/** The lines as they are posted: one array for each field. */
export const lineColumns = ({ field }: Counting, lines: StockPaperLine[]) => ({
  GoodsID: lines.map((line) => line.GoodsID),
  BatchNO: lines.map((line) => line.BatchNO),
  ProduceDate: lines.map((line) => line.ProduceDate),
  ExpireDate: lines.map((line) => line.ExpireDate),
  [field]: lines.map((line) => line.quantity),
  DtlMemo: lines.map((line) => line.Memo.trim()),
})
