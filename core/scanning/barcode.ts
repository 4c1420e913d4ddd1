import { httpClient } from '../backend/http'
import { plainCode } from '../values/codes'

export type BarcodeKind = 'ean8' | 'upca' | 'ean13' | 'isbn13' | 'isbn10' | 'upce' | 'unknown'

/** A record of the product database. Some replies nest it once more under `data`. */
export interface ProductRecord {
  Barcode?: string
  GoodsDesc?: string
  Spec?: string
  SpecDesc?: string
  Url?: string
}
type ProductReply = ProductRecord & { data?: ProductRecord }

const KINDS: Record<number, BarcodeKind | undefined> = { 6: 'upce', 8: 'ean8', 10: 'isbn10', 12: 'upca', 13: 'ean13' }

async function lookUp(path: string, code: unknown) {
  const text = plainCode(code)
  if (!text) return
  const { data } = await httpClient<ProductReply | null>({ url: path, params: { code: text } })
  return data
}

/** Finds the product behind a scanned code. */
export const $barcode = {
  detectBarcodeType(code: unknown): BarcodeKind {
    const digits = plainCode(code)
    if (!/^\d+$/.test(digits)) return 'unknown'
    return /^97[89]\d{10}$/.test(digits) ? 'isbn13' : (KINDS[digits.length] ?? 'unknown')
  },

  isIsbn: (code: unknown) => ['isbn10', 'isbn13'].includes($barcode.detectBarcodeType(code)),

  barcode: (code: unknown) => lookUp('/aliyun/barcode', code),
  isbn: (code: unknown) => lookUp('/aliyun/isbn', code),

  query(code: unknown, kind: BarcodeKind | 'isbn' | 'auto' = 'auto') {
    const known = kind === 'auto' ? $barcode.detectBarcodeType(code) : kind
    return known.startsWith('isbn') ? $barcode.isbn(code) : $barcode.barcode(code)
  },
}
