import { httpClient } from '@/core/backend/http'
import { currentSession } from '@/core/backend/session'
import { booking } from '@/core/booking/booking'
import type { Code } from '@/core/values/codes'
import type { Amount } from '@/core/values/money'
import { readPurchase, type PurchasePaper, type SaveReply, type StoredPurchaseLine } from '../purchases'

export interface PhotoPurchasePaper extends PurchasePaper {
  /** The addresses of the photos, as escaped JSON. */
  AIImages?: string | null
  /** The recognition rows as JSON: an array, or an object that holds one. */
  AIResult?: string | null
}

/** A line of the delivery note. The `Source…` texts are as printed there; the others are the matched product's. */
export interface StoredPhotoLine extends Partial<StoredPurchaseLine> {
  RowID?: Code
  LineIndex?: number
  Spec?: string
  SourceGoodsDesc?: string
  SourceGoodsNO?: string
  SourceBarcode?: string
  SourceSpec?: string
  batchNO?: string
  batchNo?: string
  /** 0 unmatched, 2 matched. */
  MatchStatus?: Code | null
  MatchMessage?: string
  /** The recogniser's own record of the line. */
  RawJson?: string | null
}

/** A line as the page edits it. */
export interface PhotoLine extends Omit<StoredPhotoLine, 'Qty' | 'ReceiveQty' | 'Price'> {
  Qty: Amount
  ReceiveQty: Amount
  Price: Amount
  BatchNO: string
}

/** A line as it is saved and received. Whatever else the recogniser wrote travels along. */
export interface RecognitionRow extends Record<string, unknown> {
  goodsID: Code
  goodsName: string
  goodsNO: string
  barcode: string
  spec: string
  qty: number
  receiveQty: number
  price: number
  total: number
  batchNO: string
  produceDate: string
  expireDate: string
}

export type PhotoPurchaseRecord = PhotoPurchasePaper & { $1?: StoredPhotoLine[] | null }

export const loadPhotoPurchase = (PaperNO: string) => readPurchase<PhotoPurchaseRecord>('APP_PurchasePhotoDos', PaperNO)

export function photoSaveBooking(paper: PhotoPurchasePaper) {
  const { PaperNO, StockNO, SupplierNO, ChargeDay, Memo, AIStatus, AIImages, AIResult } = paper
  const form = {
    UpdateFlag: PaperNO ? 'U' : 'I',
    PaperNO,
    StoreID: currentSession().storeID,
    StockNO,
    SupplierNO,
    ChargeDay,
    Memo,
    AIStatus: Number(AIStatus) || 0,
    AIImages,
    AIResult: AIResult ?? '',
  }
  return booking<SaveReply>('APP_PurchasePhotoModify', form, { showToast: false })
}

/** Has the backend read the photos of a saved purchase. It stores the lines that it finds. */
export const recognisePhotos = (PaperNO: string) =>
  httpClient({ url: '/ai_goods/stock_in', method: 'POST', data: { PaperNO } })

export const photoStockIn = (PaperNO: string, rows: RecognitionRow[]) =>
  booking('APP_PurchasePhotoStockIn', { PaperNO, StockInRows: JSON.stringify(rows) }, { showToast: false })
