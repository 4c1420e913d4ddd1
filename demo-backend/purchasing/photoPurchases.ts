/*
 * Saves purchases that start from photos of a delivery note, shows their rows beside the products
 * they match, and books them into stock. The rows live twice on the purchase, as JSON in
 * `AIResult` and as `lines`, and both are written together by `keepRows`. A caller without the
 * cost right reads prices of 0, so both posts pass through `withPrices` before anything is kept.
 * Receiving needs a draft with `AIStatus` 0 and at least one row; it links rows to products,
 * adding missing ones, and then hands the purchase to the ledger.
 */
import { plainCode } from '@/core/values/codes'
import type { PhotoPurchaseRecord, StoredPhotoLine } from '@/purchasing/photo/photoPurchases'
import { isManager } from '../access'
import { averagePrice } from '../amounts'
import { findGoodsToDelete } from '../catalogue/goods'
import { newGoods, refuseTakenBarcode } from '../catalogue/newGoods'
import { categoryName } from '../catalogue/products'
import { isSame, isSameCode } from '../filters'
import { receivePurchase } from '../ledger/documents'
import { findDraft, findPurchase, isDay, mergeLines, newPurchase, postedHeader } from '../ledger/purchases'
import { undoBy } from '../ledger/undo'
import { CATEGORY, SALE, type MerchantData } from '../model'
import { answerObject, answerPost, Refusal, type Caller } from '../server'
import { wordsOf } from '../words'
import { costFor, seesCosts } from './costs'
import { keepRows, lineOf, noteRow, readRows, writeRows, type NoteRow } from './photoRows'
import { purchaseHeader } from './purchases'
import { purchasableGoods } from './supplierTerms'

/**
 * The product is looked up by id alone, so a row without one gets `MatchStatus` 0 and undefined
 * catalogue fields, while the `Source` fields still show what the row itself says. The third row,
 * index 2, gets `RowID` 3 and `LineIndex` 2.
 */
function photoLine(data: MerchantData, row: NoteRow, index: number): StoredPhotoLine {
  const words = wordsOf(data)
  const goods = data.goods.find(({ GoodsID }) => GoodsID === row.goodsID)
  return {
    ...lineOf(row),
    RowID: index + 1,
    LineIndex: index,
    GoodsDesc: goods?.GoodsDesc,
    GoodsNO: goods?.GoodsNO,
    Barcode: goods?.Barcode,
    SpecType: goods?.SpecType,
    TypeDesc: goods && categoryName(data, goods.CateNO),
    SourceGoodsDesc: row.goodsName,
    SourceGoodsNO: row.goodsNO,
    SourceBarcode: row.barcode,
    SourceSpec: row.spec,
    MatchStatus: goods ? 2 : 0,
    MatchMessage: goods
      ? words('已匹配商品', 'Product found')
      : words('入库时新建商品', 'Will be added as a new product'),
    RawJson: JSON.stringify(row),
  }
}

answerObject<PhotoPurchaseRecord>('APP_PurchasePhotoDos', 'staff', ({ PaperNO }, data, caller) => {
  const purchase = findPurchase(data, caller, PaperNO)
  const rows = readRows(purchase.AIResult).map((row) => noteRow({ ...row, price: costFor(caller, row.price) }))
  const $1 = rows.map((row, index) => photoLine(data, row, index))
  return { ...purchaseHeader(data, caller, purchase), AIResult: writeRows(rows), $1 }
})

function findPhotoDraft(data: MerchantData, caller: Caller, PaperNO: unknown) {
  const purchase = findDraft(data, caller, PaperNO)
  if (!purchase.IsPhotoPurchase) throw new Refusal('This purchase has no photos.')
  return purchase
}

/** A caller who was not shown the prices posts 0, so each row takes the price of the stored rows that it stands for. */
function withPrices(caller: Caller, posted: NoteRow[], stored: NoteRow[], keyOf: (row: NoteRow) => unknown) {
  if (seesCosts(caller)) return posted
  // Modify matches rows by `lineNO`, stock-in by article and batch, so several stored rows may
  // stand behind one posted row and their prices are averaged.
  const priceOf = (row: NoteRow) => averagePrice(stored.filter((other) => keyOf(other) === keyOf(row)).map(lineOf))
  // Passing through `noteRow` again brings the total in line with the restored price: 4 pieces at
  // 0 become 4 at 2.5, total 10.
  return posted.map((row) => noteRow({ ...row, price: priceOf(row) }))
}

answerPost('APP_PurchasePhotoModify', 'staff', (form, data, caller) => {
  const stored = form.UpdateFlag === 'U' ? findPhotoDraft(data, caller, form.PaperNO) : undefined
  const header = postedHeader(data, caller, form)
  const rows = withPrices(caller, readRows(form.AIResult), readRows(stored?.AIResult), ({ lineNO }) => lineNO)
  // The posted rows are parsed first, so rows that cannot be read are refused before a new
  // purchase is made.
  const purchase = stored ?? newPurchase(data, caller, header)
  // A posted 2 leaves the status as it was. Any other value sets 0, the one status that stock-in
  // accepts.
  const AIStatus = isSame(form.AIStatus, 2) ? purchase.AIStatus : 0
  Object.assign(purchase, header, { IsPhotoPurchase: 1, AIStatus, AIImages: String(form.AIImages ?? '') })
  keepRows(purchase, rows)
  return { PaperNO: purchase.PaperNO }
})

/**
 * Rows without a product id are the same article only if all four texts agree. JSON keeps the
 * fields apart, so "ab" and "c" do not equal "a" and "bc".
 */
const articleOf = (row: NoteRow) => row.goodsID || JSON.stringify([row.goodsName, row.goodsNO, row.barcode, row.spec])
const batchOf = (row: NoteRow) => JSON.stringify([articleOf(row), row.batchNO, row.produceDate, row.expireDate])
const fullName = ({ goodsName, spec }: NoteRow) => `${goodsName} ${spec}`.trim()

const withBarcode = (data: MerchantData, { barcode }: NoteRow) =>
  purchasableGoods(data).find(({ Barcode }) => isSameCode(Barcode, barcode))

/** The product of a row: by its id, else by the barcode, the code or the name that the user has entered. */
function goodsOf(data: MerchantData, row: NoteRow) {
  // Like a sent order, the delivery has arrived even if the product was deleted meanwhile.
  if (row.goodsID) return findGoodsToDelete(data, row.goodsID)
  // The barcode goes first, then the code, then the name. The code counts only for a row without a
  // spec; "Tea" with spec "500g" can otherwise match only a product described as "Tea 500g".
  const goods = purchasableGoods(data)
  return (
    withBarcode(data, row) ??
    goods.find(({ GoodsNO }) => GoodsNO && GoodsNO === row.goodsNO && !row.spec) ??
    goods.find(({ GoodsDesc }) => GoodsDesc === fullName(row))
  )
}

/** A new product is not on sale until somebody has given it a price. */
function addGoods(data: MerchantData, caller: Caller, row: NoteRow) {
  const GoodsDesc = fullName(row)
  const CateNO = data.categories.find(({ Type }) => Type === CATEGORY.goods)?.CateNO
  // The refusals stand before the push, so a refused row adds no product of its own.
  if (!isManager(caller.employee)) throw new Refusal(`${GoodsDesc}: only the owner and managers may add products.`)
  if (!CateNO) throw new Refusal(`${GoodsDesc}: add a product category first.`)
  refuseTakenBarcode(data, row.barcode)
  const goods = newGoods(data, {
    GoodsDesc,
    CateNO,
    GoodsNO: row.goodsNO,
    Barcode: plainCode(row.barcode),
    SaleTag: SALE.off,
  })
  data.goods.push(goods)
  return goods
}

/** Gives every row a product, and adds those that the catalogue lacks. A line of which nothing arrived adds none. */
function withGoods(data: MerchantData, caller: Caller, rows: NoteRow[]) {
  // Rows of the same article share one entry, so a new product that is spread over two batches is
  // added once and both rows get its id.
  const found = new Map(rows.map((row) => [articleOf(row), goodsOf(data, row)]))
  for (const row of rows) {
    if (!row.receiveQty || found.get(articleOf(row))) continue
    // A row before may have added the same barcode under another name.
    found.set(articleOf(row), withBarcode(data, row) ?? addGoods(data, caller, row))
  }
  // The lookup uses the key from before the id was filled in. A row of which nothing arrived still
  // takes the id found for another row of its article, else it keeps an empty one.
  return rows.map((row) => ({ ...row, goodsID: found.get(articleOf(row))?.GoodsID ?? '' }))
}

/**
 * The ordered quantity must not be 0, but the received one may be. Dates are compared as text,
 * which works for year-month-day order, and an expiry on the production day itself passes.
 */
function checkRow({ goodsID, goodsName, qty, produceDate, expireDate }: NoteRow) {
  if (!(goodsID || goodsName) || !qty) throw new Refusal('Every line needs a name and a quantity.')
  if (!isDay(produceDate) || !isDay(expireDate) || expireDate < produceDate) {
    throw new Refusal(`${goodsName}: the production or expiry date is not valid.`)
  }
}

answerPost('APP_PurchasePhotoStockIn', 'staff', ({ PaperNO, StockInRows }, data, caller) => {
  const purchase = findPhotoDraft(data, caller, PaperNO)
  const posted = withPrices(caller, readRows(StockInRows), readRows(purchase.AIResult), batchOf)
  if (purchase.AIStatus !== 0 || !posted.length) throw new Refusal('The photos have not been read yet.')
  // Every row is checked before `withGoods` runs, since that step may already add products to the
  // catalogue.
  posted.forEach(checkRow)
  keepRows(purchase, withGoods(data, caller, posted))
  // `keepRows` has made one line for each row. They are merged only now, when the product ids are
  // filled in, while `AIResult` keeps the rows apart.
  purchase.lines = mergeLines(purchase.lines)
  receivePurchase(data, purchase, undoBy(caller))
})
