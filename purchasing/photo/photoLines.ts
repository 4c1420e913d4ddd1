import { isCode } from '@/core/values/codes'
import { readAmount, toNumber } from '@/core/values/money'
import { parseJsonField } from '@/core/values/records'
import { dateOrEmpty, isRealDate, normalizeBatch } from '@/stock/batches/batchRules'
import type { PhotoLine, RecognitionRow, StoredPhotoLine } from './photoPurchases'

const firstText = (...values: unknown[]) => String(values.find(Boolean) ?? '')

function objectOf(json: string | null | undefined): Record<string, unknown> {
  const parsed = parseJsonField(json)
  return typeof parsed === 'object' && !Array.isArray(parsed) ? { ...parsed } : {}
}

/**
 * A stored line, ready to be edited. Texts that only the recogniser's record has are taken over here and not when
 * posting, so that a misread batch number or barcode stays away once the user has cleared it.
 */
export function normalizeGoodsRow(line: StoredPhotoLine): PhotoLine {
  const raw = objectOf(line.RawJson)
  const Qty = toNumber(line.Qty) || toNumber(line.Number)
  return {
    ...line,
    SourceGoodsDesc: line.SourceGoodsDesc || (line.GoodsDesc ? '' : firstText(raw.goodsName, raw.name)),
    SourceGoodsNO: line.SourceGoodsNO || (line.GoodsNO ? '' : firstText(raw.goodsNO, raw.code)),
    SourceBarcode: line.SourceBarcode || (line.Barcode ? '' : firstText(raw.barcode, raw.barCode)),
    Qty,
    ReceiveQty: (line.ReceiveQty ?? '') === '' ? Qty : toNumber(line.ReceiveQty),
    Price: toNumber(line.Price),
    BatchNO: firstText(line.BatchNO, line.batchNO, line.batchNo, raw.batchNO, raw.batchNo),
  }
}

export const isUnmatched = ({ MatchStatus, GoodsID }: PhotoLine) => !Number(MatchStatus) || !GoodsID

const isMatched = (line: PhotoLine) => isCode(line.MatchStatus, 2) || !isUnmatched(line)

export type LineGroup = 'all' | 'unmatched' | 'matched'

export const groupLines = (lines: PhotoLine[]): Record<LineGroup, PhotoLine[]> => ({
  all: lines,
  unmatched: lines.filter(isUnmatched),
  matched: lines.filter(isMatched),
})

export const lineTotal = ({ Qty, Price }: PhotoLine) => readAmount(Qty).times(readAmount(Price)).toNumber()

export const canBeReceived = ({ SourceGoodsDesc, GoodsDesc, Qty }: PhotoLine) =>
  !!firstText(SourceGoodsDesc, GoodsDesc).trim() && toNumber(Qty) > 0

/** Returns the day as "YYYY-MM-DD", or an empty text if there is none or it can't be read. */
export function shownDate(value: string | null | undefined) {
  const day = dateOrEmpty(value)
  return isRealDate(day) ? day.replace(/\D/g, '').replace(/^(\d{4})(\d\d)/, '$1-$2-') : ''
}

function recognitionRow(line: PhotoLine): RecognitionRow {
  const raw = objectOf(line.RawJson)
  return {
    ...raw,
    goodsID: line.GoodsID || firstText(raw.goodsID, raw.GoodsID),
    goodsName: firstText(line.SourceGoodsDesc, line.GoodsDesc),
    goodsNO: firstText(line.SourceGoodsNO, line.GoodsNO),
    barcode: firstText(line.SourceBarcode, line.Barcode),
    spec: firstText(line.SourceSpec, line.Spec, raw.spec),
    qty: toNumber(line.Qty),
    receiveQty: toNumber(line.ReceiveQty),
    price: toNumber(line.Price),
    total: lineTotal(line),
    batchNO: line.BatchNO,
    produceDate: firstText(line.ProduceDate, raw.produceDate, raw.productionDate),
    expireDate: firstText(line.ExpireDate, raw.expireDate, raw.validDate),
  }
}

export const buildAIResultRows = (lines: PhotoLine[]) => lines.map(recognitionRow)

const ROW_HOLDERS = ['items', 'goods', 'details', 'products']

/** Writes the lines into the stored result, in the shape that it has. Without lines it stays as it is. */
export function rebuildAIResult(stored: string | null | undefined, lines: PhotoLine[]) {
  if (!lines.length) return stored ?? ''
  const rows = buildAIResultRows(lines)
  if (Array.isArray(parseJsonField(stored))) return JSON.stringify(rows)
  const result = objectOf(stored)
  const holder = ROW_HOLDERS.find((name) => Array.isArray(result[name])) ?? 'items'
  return JSON.stringify({ ...result, [holder]: rows })
}

function mergeKey(row: RecognitionRow) {
  // Without an id, a name or code alone would make one product of all sizes of an article.
  const goods = row.goodsID ? String(row.goodsID) : [row.goodsNO, row.barcode, row.goodsName, row.spec]
  const batch = normalizeBatch({
    BatchNO: firstText(row.batchNO, row.BatchNO),
    ProduceDate: firstText(row.produceDate, row.ProduceDate),
    ExpireDate: firstText(row.expireDate, row.ExpireDate),
  })
  return JSON.stringify([goods, batch])
}

function addRows(first: RecognitionRow, next: RecognitionRow): RecognitionRow {
  const sum = (field: 'qty' | 'receiveQty' | 'total') => readAmount(first[field]).plus(next[field]).toNumber()
  const [qty, total] = [sum('qty'), sum('total')]
  const price = qty ? readAmount(total).div(qty).toNumber() : first.price || next.price
  return { ...first, qty, receiveQty: sum('receiveQty'), total, price }
}

/** One row for each batch of each product, at its average price. */
export function buildStockInRows(lines: PhotoLine[]) {
  const merged = new Map<string, RecognitionRow>()
  for (const row of buildAIResultRows(lines)) {
    const key = mergeKey(row)
    const first = merged.get(key)
    merged.set(key, first ? addRows(first, row) : row)
  }
  return [...merged.values()]
}
