import type { RecognitionRow } from '@/purchasing/photo/photoPurchases'
import { multiply } from '../amounts'
import { refuseNegative } from '../catalogue/products'
import { numberOf } from '../forms'
import type { Purchase, PurchaseLine } from '../model'
import { Refusal } from '../refusal'
import type { Parameters } from '../server'
import { NO_EXPIRY_DATE, NO_PRODUCTION_DATE } from '../storeTime'

/** `lineNO` is the row's place on the delivery note. The app sends it back with the row. */
export type NoteRow = RecognitionRow & { goodsID: string; lineNO: number }

export function noteRow(given: Parameters): NoteRow {
  const text = (field: string) => String(given[field] ?? '').trim()
  const [qty, receiveQty, price] = [numberOf(given.qty), numberOf(given.receiveQty ?? given.qty), numberOf(given.price)]
  refuseNegative([qty, receiveQty, price])
  return {
    lineNO: numberOf(given.lineNO),
    goodsID: text('goodsID'),
    goodsName: text('goodsName'),
    goodsNO: text('goodsNO'),
    barcode: text('barcode'),
    spec: text('spec'),
    qty,
    receiveQty,
    price,
    total: multiply(qty, price),
    batchNO: text('batchNO'),
    produceDate: text('produceDate').slice(0, 10) || NO_PRODUCTION_DATE,
    expireDate: text('expireDate').slice(0, 10) || NO_EXPIRY_DATE,
  }
}

/** Reads an array of rows, or an object with one under `items`. */
export function readRows(json: unknown): NoteRow[] {
  if (!json) return []
  try {
    const result = JSON.parse(String(json))
    return (result.items ?? result).map(noteRow)
  } catch (error) {
    throw error instanceof Refusal ? error : new Refusal('The lines of this purchase cannot be read.')
  }
}

export const writeRows = (rows: NoteRow[]) => (rows.length ? JSON.stringify({ items: rows }) : '')

export const lineOf = (row: NoteRow): PurchaseLine => ({
  GoodsID: row.goodsID,
  BatchNO: row.batchNO,
  ProduceDate: row.produceDate,
  ExpireDate: row.expireDate,
  Qty: row.qty,
  ReceiveQty: row.receiveQty,
  Price: row.price,
  Memo: '',
})

/** The purchase's lines follow its rows, so that the list can count them. */
export function keepRows(purchase: Purchase, rows: NoteRow[]) {
  purchase.AIResult = writeRows(rows)
  purchase.lines = rows.map(lineOf)
}
