/*
 * Keeps the list of items that can be deposited, either typed in by staff or imported from the
 * merchant's products. Deleting only marks an item, so it can still be found by its number, while
 * the lists and the check for duplicates skip it. An imported item shares the `GoodsID` of its
 * product, which is how the import list knows what to leave out and how a deleted import is found
 * again.
 */
import type { DepositItem, ImportCandidate, ItemPost } from '@/addons/deposits/depositItems'
import { listProducts } from '../catalogue/products'
import { finds, isSame, passes } from '../filters'
import type { MerchantData } from '../model'
import { newID } from '../numbers'
import { answerPost, answerQuery, Refusal } from '../server'

const IMPORTED = 2

const offeredItems = ({ depositItems }: MerchantData) => depositItems.filter(({ Deleted }) => !Deleted)

/** Also finds a deleted item. */
export function findItem({ depositItems }: MerchantData, GoodsID: unknown) {
  const item = depositItems.find((item) => isSame(item.GoodsID, GoodsID))
  if (!item) throw new Refusal('This item is not known.')
  return item
}

/**
 * Accepts numbers and numeric text: "12" gives 12, while "", "1.5" and 100000 are refused.
 */
export function wholeCount(value: unknown, what: 'quantity' | 'validity') {
  const count = Number(value)
  if (!Number.isSafeInteger(count) || count < 1 || count > 99999) {
    throw new Refusal(`The ${what} must be a whole number from 1 to 99999.`)
  }
  return count
}

// The latest additions come first. `reverse` works on the new array from `filter` and `map`, so
// the stored order stays.
answerQuery<DepositItem>('APP_DepositGoodsStd', 'staff', ({ GoodsDesc }, data) =>
  offeredItems(data)
    .filter((item) => finds(GoodsDesc, item.GoodsDesc))
    .map((item) => ({ ...item, RowID: item.GoodsID }))
    .reverse(),
)

answerQuery<ImportCandidate>('APP_DepositImportGoodsStd', 'staff', ({ GoodsDesc, CateNO }, data) => {
  // Built from offered items only, so a product whose item was deleted can be imported again.
  const imported = new Set(offeredItems(data).map(({ GoodsID }) => GoodsID))
  return listProducts(data, data.goods, -1)
    .filter(
      (goods) => !imported.has(goods.GoodsID) && passes(goods.CateNO, CateNO) && finds(GoodsDesc, goods.GoodsDesc),
    )
    .map(({ GoodsID, GoodsDesc, SpecType, CateDesc, Url0 }) => ({
      RowID: GoodsID,
      GoodsID,
      GoodsDesc,
      SpecType,
      CateDesc,
      GoodsPic: Url0,
    }))
})

/**
 * A deleted import is revived with new terms and the product's present name and picture, instead
 * of adding a second item with the same number. One still on offer is left untouched.
 */
function importGoods(data: MerchantData, GoodsID: unknown, terms: { SpecType: string; Day: number }) {
  const goods = data.goods.find((goods) => isSame(goods.GoodsID, GoodsID))
  if (!goods) throw new Refusal('This product is not known.')
  const fields = { ...terms, GoodsID: goods.GoodsID, GoodsDesc: goods.GoodsDesc, GoodsPic: goods.Url0 }
  const earlier = data.depositItems.find((item) => item.GoodsID === goods.GoodsID)
  if (!earlier) data.depositItems.push({ ...fields, Type: IMPORTED })
  else if (earlier.Deleted) Object.assign(earlier, fields, { Deleted: false })
}

/**
 * Names may repeat if `SpecType` differs. `own` is the item being changed, which would otherwise
 * clash with itself.
 */
function nameOf(data: MerchantData, typed: unknown, SpecType: string, own?: object) {
  const name = String(typed ?? '').trim()
  if (!name) throw new Refusal('The item needs a name.')
  if (offeredItems(data).some((item) => item !== own && item.GoodsDesc === name && item.SpecType === SpecType)) {
    throw new Refusal('There is such an item already.')
  }
  return name
}

// `UpdateFlag` D deletes and U changes; anything else adds an item.
answerPost<ItemPost>('APP_DepositGoodsModify', 'staff', (form, data) => {
  if (form.UpdateFlag === 'D') {
    findItem(data, form.GoodsID).Deleted = true
    return
  }
  // Read after the deletion branch, so deleting needs no valid `Day`.
  const terms = { SpecType: String(form.SpecType ?? '').trim(), Day: wholeCount(form.Day, 'validity') }
  if (form.UpdateFlag === 'U') {
    const item = findItem(data, form.GoodsID)
    if (item.Deleted) throw new Refusal('This item has been deleted.')
    // An imported item keeps the name of its product. For others the name is checked before the
    // terms are assigned, so a refusal changes nothing.
    if (item.Type !== IMPORTED) item.GoodsDesc = nameOf(data, form.GoodsDesc, terms.SpecType, item)
    Object.assign(item, terms)
  } else if (isSame(form.Type, IMPORTED)) {
    importGoods(data, form.GoodsID, terms)
  } else {
    const GoodsDesc = nameOf(data, form.GoodsDesc, terms.SpecType)
    data.depositItems.push({ ...terms, GoodsID: newID(data, 'D'), GoodsDesc, Type: 0, GoodsPic: '' })
  }
})
