import { expect, it } from 'vitest'
import { discardLines, draftOf, mergePhotoDrafts, paperOf, readAIImages, statusOf, stockInFault } from './photoDraft'
import type { PhotoPurchaseRecord } from './photoPurchases'

const read: PhotoPurchaseRecord = {
  PaperNO: '1',
  StockNO: 'H1',
  StockDesc: 'Stockroom',
  SupplierNO: 'Y1',
  SupplierDesc: 'Pine',
  ChargeDay: '2026-03-01',
  Memo: '',
  AIImages: '/note.png',
  AIResult: '[{"qty":1}]',
  $1: [{ GoodsDesc: 'Jam', Qty: 1 }],
}

it.each([
  ['', []],
  ['/a.png', ['/a.png']],
  ['["/a%20b.png","",null]', ['/a%20b.png']],
  ['%5B%22/%u5355.png%22%2C%22/b.png%22%5D', ['/单.png', '/b.png']],
])('reads the pictures %s', (text, pictures) => {
  expect(readAIImages(text)).toEqual(pictures)
})

it.each<[Partial<PhotoPurchaseRecord>, string, string | undefined]>([
  [{}, 'photoGenerated', undefined],
  [{ Status: '3', AIStatus: 1 }, 'stockedIn', 'aiGeneratingViewOnly'],
  [{ Tag: '1' }, 'voided', 'docCompletedNoAction'],
  [{ AIStatus: '1' }, 'generating', 'aiGeneratingViewOnly'],
  [{ AIStatus: 2 }, 'generateFailed', 'requireStockInDetails'],
  [{ $1: [] }, 'photoPending', 'requireStockInDetails'],
  [{ $1: [], AIImages: '' }, 'draft', 'requireUploadImages'],
  [{ StockNO: '', SupplierNO: '' }, 'photoGenerated', 'requireStock'],
  [{ $1: [{ SourceGoodsDesc: ' ', Qty: 1 }] }, 'photoGenerated', 'requireGoodsNameAndQty'],
  [{ $1: [{ GoodsDesc: 'Jam', Qty: 0 }] }, 'photoGenerated', 'requireGoodsNameAndQty'],
])('%o is %s, and receiving it meets %s', (change, status, fault) => {
  const draft = draftOf({ ...read, ...change })
  expect(statusOf(draft).text).toBe(`purchase.${status}`)
  expect(stockInFault(draft)).toBe(fault && `purchase.${fault}`)
})

it('keeps what a colleague has entered, and takes no lines of other photos', () => {
  const [opened, stored] = [draftOf(read), draftOf({ ...read, Memo: 'Theirs', $1: [{ GoodsDesc: 'Jam', Qty: 4 }] })]
  const edited = draftOf({ ...read, $1: [{ GoodsDesc: 'Jam', Qty: 1, SourceBarcode: '690' }] })
  expect(mergePhotoDrafts({ opened, edited, stored })).toMatchObject({
    Memo: 'Theirs',
    lines: [{ Qty: 4, SourceBarcode: '690' }],
  })
  const retaken = { ...edited, pictures: ['/other.png'], lines: [] }
  expect(mergePhotoDrafts({ opened, edited: retaken, stored })).toMatchObject({ Memo: 'Theirs', lines: [] })
  expect(mergePhotoDrafts({ opened, edited, stored: { ...stored, ...retaken } }).lines).toEqual([])
  const fromAnotherSupplier = { ...opened, SupplierNO: 'Y2', lines: [] }
  expect(mergePhotoDrafts({ opened, edited: fromAnotherSupplier, stored }).lines).toEqual([])
})

it('saves no result once the lines are discarded', () => {
  const draft = draftOf(read)
  discardLines(draft)
  expect(paperOf(draft).AIResult).toBe('')
})
