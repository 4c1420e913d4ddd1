/*
 * Keeps the terms on which each supplier delivers a product, and answers the requests that list,
 * save, delete and assign them. The terms lie in one list, data.supplierTerms, with one entry for
 * a pair of product and supplier. Writers look up or create an entry with termsFor and then use
 * makeDefault to mark one supplier of the product as the main one. Readers go through termsOf, and
 * purchase prices pass through costFor before they leave. The saving handlers check the whole form
 * before they write, so a refused form changes nothing.
 */
import type { AssignableGoods, GoodsTerms, SupplierGoodsEntry } from '@/purchasing/suppliers/terms/supplierTerms'
import { familiesOf, findGoods } from '../catalogue/goods'
import { listProducts, refuseNegative } from '../catalogue/products'
import { finds, isSame, passes } from '../filters'
import { numberOf, rowsOf } from '../forms'
import { findSupplier } from '../ledger/purchases'
import type { Goods, MerchantData, SupplierTerms } from '../model'
import { answerObject, answerPost, answerQuery, Refusal, type Caller } from '../server'
import { costFor, costRight, seesCosts } from './costs'

/**
 * The fields of a saved form that are read as numbers and may not be negative.
 */
const NUMBERS = ['PurchasePrice', 'TaxRate', 'SettleType', 'ShelfLife', 'MinOrderQty', 'LeadDays']

/** What can be bought: no combo, and of a product with variants only the variants. */
export function purchasableGoods(data: MerchantData) {
  const families = familiesOf(data)
  return listProducts(data, data.goods, -1).filter((goods) => goods.GoodsType !== 100 && !families.has(goods.GoodsID))
}

const termsOf = ({ supplierTerms }: MerchantData, GoodsID: unknown) =>
  supplierTerms.filter((terms) => isSame(terms.GoodsID, GoodsID))

const goodsHead = ({ GoodsID, GoodsDesc, GoodsNO, Barcode }: Goods) => ({ GoodsID, GoodsDesc, GoodsNO, Barcode })

/**
 * The order of the spreads matters: the terms overwrite fields of the same name from the supplier,
 * and PurchasePrice comes last so that the stored price cannot replace the one this caller may
 * see.
 */
const termsRow = (data: MerchantData, caller: Caller, terms: SupplierTerms) => ({
  ...findSupplier(data, terms.SupplierNO),
  ...terms,
  PurchasePrice: costFor(caller, terms.PurchasePrice),
})

const searchGoods = (data: MerchantData, typed: unknown) =>
  purchasableGoods(data).filter(({ GoodsDesc, GoodsNO, Barcode }) => finds(typed, GoodsDesc, GoodsNO, Barcode))

/** Returns the stored terms, or adds blank ones. */
function termsFor(data: MerchantData, { GoodsID, ShelfLifeDays }: Goods, SupplierNO: string) {
  const stored = termsOf(data, GoodsID).find((terms) => terms.SupplierNO === SupplierNO)
  if (stored) return stored
  const terms: SupplierTerms = {
    GoodsID,
    SupplierNO,
    SupplierGoodsNO: '',
    PurchasePrice: 0,
    TaxRate: 0,
    SettleType: 0,
    ShelfLife: ShelfLifeDays,
    MinOrderQty: 0,
    LeadDays: 0,
    IsDefault: 0,
    IsEnabled: 1,
    Memo: '',
  }
  // The entry is stored and the same object returned, so what a caller assigns to it afterwards is
  // saved without another step.
  data.supplierTerms.push(terms)
  return terms
}

function makeDefault(data: MerchantData, chosen: SupplierTerms) {
  // Compares by identity, so the chosen terms must be the stored object. A copy would leave the
  // product without a main supplier.
  for (const terms of termsOf(data, chosen.GoodsID)) terms.IsDefault = terms === chosen ? 1 : 0
}

answerQuery<SupplierGoodsEntry>('APP_SupplierGoodsStd', 'staff', (query, data, caller) => ({
  rows: searchGoods(data, query.GoodsDesc)
    .flatMap((goods) =>
      termsOf(data, goods.GoodsID).map((terms) => ({
        RowID: `${goods.GoodsID}-${terms.SupplierNO}`,
        ...termsRow(data, caller, terms),
        ...goodsHead(goods),
      })),
    )
    .filter((row) => passes(row.IsDefault, query.IsDefault) && finds(query.SupplierDesc, row.SupplierDesc)),
  totals: costRight(caller),
}))

answerObject<GoodsTerms>('APP_SupplierGoodsDos', 'staff', ({ GoodsID }, data, caller) => ({
  ...goodsHead(findGoods(data, GoodsID)),
  ...costRight(caller),
  $1: termsOf(data, GoodsID).map((terms) => termsRow(data, caller, terms)),
}))

answerPost('APP_SupplierGoodsSave', 'staff', (form, data, caller) => {
  const goods = findGoods(data, form.GoodsID)
  // A caller who was not shown the price posts 0 for it.
  const fields = NUMBERS.filter((field) => field !== 'PurchasePrice' || seesCosts(caller))
  // The form holds parallel lists, one entry for each supplier. An unknown supplier is looked up
  // here, before anything is written.
  const rows = rowsOf(form, ['SupplierNO', 'SupplierGoodsNO', 'IsDefault', 'Memo', ...fields]).map((row) => ({
    SupplierNO: findSupplier(data, row.SupplierNO).SupplierNO,
    isDefault: isSame(row.IsDefault, 1),
    texts: { SupplierGoodsNO: String(row.SupplierGoodsNO ?? ''), Memo: String(row.Memo ?? '') },
    numbers: Object.fromEntries(fields.map((field) => [field, numberOf(row[field])])),
  }))
  refuseNegative(rows.flatMap(({ numbers }) => Object.values(numbers)))
  // Exactly one row must be marked: none would leave the product without a main supplier, and with
  // two the later row would silently win.
  if (rows.filter(({ isDefault }) => isDefault).length !== 1) throw new Refusal('A product needs one main supplier.')
  // Suppliers that the form does not name keep their terms, but lose the main mark when
  // makeDefault runs.
  for (const { SupplierNO, isDefault, texts, numbers } of rows) {
    const terms = Object.assign(termsFor(data, goods, SupplierNO), texts, numbers)
    if (isDefault) makeDefault(data, terms)
  }
})

answerPost('APP_SupplierGoodsDelete', 'staff', ({ GoodsID, SupplierNO }, data) => {
  // If nothing matches, deleted is undefined, the filter below removes nothing and the request
  // still succeeds.
  const deleted = termsOf(data, GoodsID).find((terms) => isSame(terms.SupplierNO, SupplierNO))
  data.supplierTerms = data.supplierTerms.filter((terms) => terms !== deleted)
  // Read after the removal, so that next is one of the remaining suppliers. If the main one was
  // deleted, the first that is left takes its place.
  const [next] = termsOf(data, GoodsID)
  if (deleted?.IsDefault && next) makeDefault(data, next)
})

answerQuery<AssignableGoods>('APP_SupplierGoodsSelect', 'staff', ({ GoodsDesc, BindStatus }, data) =>
  searchGoods(data, GoodsDesc)
    .map((goods) => {
      const { SpecType, CateNO, CateDesc } = goods
      // An empty number stands for a product without a main supplier. It also skips the supplier
      // lookup below and counts as 0 for the BindStatus filter.
      const SupplierNO = termsOf(data, goods.GoodsID).find(({ IsDefault }) => IsDefault)?.SupplierNO ?? ''
      const SupplierDesc = SupplierNO && findSupplier(data, SupplierNO).SupplierDesc
      return { ...goodsHead(goods), SpecType, CateNO, CateDesc, SupplierNO, SupplierDesc }
    })
    .filter(({ SupplierNO }) => passes(SupplierNO ? 1 : 0, BindStatus)),
)

answerPost('APP_SupplierGoodsBatch', 'staff', (form, data) => {
  // Every product and supplier is looked up before the first change, so one bad pair stops the
  // whole batch.
  const pairs = rowsOf(form, ['GoodsID', 'SupplierNO']).map((row) => ({
    goods: findGoods(data, row.GoodsID),
    supplier: findSupplier(data, row.SupplierNO),
  }))
  // Earlier suppliers keep their terms and only lose the main mark. If a product occurs twice in
  // the batch, its last supplier becomes the main one.
  for (const { goods, supplier } of pairs) makeDefault(data, termsFor(data, goods, supplier.SupplierNO))
})
