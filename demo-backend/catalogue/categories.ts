/*
 * Answers the requests that list, read, save, delete and reorder categories, working on the
 * merchant data that each handler is given. Lookups go through findCategory, which throws when
 * nothing matches, so a handler stops before it writes. Table areas are the one type tied to a
 * store, and this shows in the list filter, in the check before a change and in what a new
 * category stores. Product saves use categoryOfType to check a posted category before they keep
 * it.
 */
import type { CategoryForm, CategoryRecord } from '@/controls/categories/categories'
import { requireStore } from '../access'
import { isSame, passes } from '../filters'
import { numberOf, rowsOf } from '../forms'
import { CATEGORY, SALE, TABLE, type Category, type MerchantData } from '../model'
import { newID } from '../numbers'
import { answerObject, answerPost, answerQuery, Gone, Refusal, type Caller } from '../server'

function findCategory({ categories }: MerchantData, CateNO: unknown): Category {
  const category = categories.find((category) => isSame(category.CateNO, CateNO))
  if (!category) throw new Gone('This category is not known.')
  return category
}

/** A table area may only be changed by those who work in its store. */
function findOwnCategory(data: MerchantData, caller: Caller, CateNO: unknown) {
  const category = findCategory(data, CateNO)
  // Other types are stored with an empty StoreID, so there is no store to check for them.
  if (category.Type === CATEGORY.tableAreas) requireStore(caller, category)
  return category
}

/** A choice in the category picker fills every open editor, so a post can name a category of another kind. */
export function categoryOfType(data: MerchantData, CateNO: unknown, Type: number) {
  const category = findCategory(data, CateNO)
  if (category.Type !== Type) throw new Refusal('This category is for something else.')
  // Only the id is returned, so that callers can spread the result straight into the fields they
  // are about to save.
  return { CateNO: category.CateNO }
}

/**
 * Lowest first. The list sorts what filter returned, a new array, so the stored order of
 * categories stays as it is.
 */
const byOrder = (a: { OrderIdx: number }, b: { OrderIdx: number }) => a.OrderIdx - b.OrderIdx

// Only table areas belong to a store.
answerQuery<CategoryRecord>('APP_V2MCate', 'staff', ({ Type, StoreID }, { categories }) =>
  categories
    .filter((category) => passes(category.Type, Type))
    .filter((category) => category.Type !== CATEGORY.tableAreas || passes(category.StoreID, StoreID))
    .sort(byOrder),
)

answerObject('APP_V2MCate', 'staff', ({ CateNO }, data) => {
  const category = findCategory(data, CateNO)
  return { ...category, CateType: category.Type }
})

answerPost<CategoryForm>('APP_V2MCateModify', 'manager', (form, data, caller) => {
  const { UpdateFlag, CateNO, Type, CateDesc, RemindDay, StoreID } = form
  // Trimming comes before the check below, so a name made of blanks is refused like a missing one.
  const edited = { CateDesc: String(CateDesc ?? '').trim(), RemindDay: numberOf(RemindDay) }
  if (!edited.CateDesc) throw new Refusal('The category needs a name.')
  if (UpdateFlag === 'U') {
    // Just the name and RemindDay change here. A posted Type or StoreID has no effect on an
    // existing category.
    Object.assign(findOwnCategory(data, caller, CateNO), edited)
    return
  }
  const type = numberOf(Type)
  // New categories go to the end of their own type: with places 1, 2 and 5 taken the next is 6.
  // The 0 makes the first one of a type start at 1.
  const OrderIdx = Math.max(0, ...data.categories.filter((category) => category.Type === type).map(byIdx)) + 1
  const owner = type === CATEGORY.tableAreas ? String(StoreID) : ''
  data.categories.push({ CateNO: newID(data, 'K'), Type: type, StoreID: owner, OrderIdx, ...edited })
})

const byIdx = ({ OrderIdx }: Category) => OrderIdx

/**
 * Products that are off sale still count as held; only deleted ones do not. Tables mark deletion
 * in Tag, products in SaleTag.
 */
const isInUse = ({ goods, services, cardProducts, packageProducts, tables }: MerchantData, wanted: string) =>
  [...goods, ...services, ...cardProducts, ...packageProducts].some(
    ({ CateNO, SaleTag }) => CateNO === wanted && SaleTag !== SALE.deleted,
  ) || tables.some(({ CateNO, Tag }) => CateNO === wanted && Tag !== TABLE.deleted)

answerPost('GoodsCateDel', 'manager', ({ CateNO }, data, caller) => {
  const category = findOwnCategory(data, caller, CateNO)
  if (isInUse(data, category.CateNO)) throw new Refusal('Move what this category holds to another one first.')
  data.categories = data.categories.filter((other) => other !== category)
})

answerPost('APP_CateBatchIdx', 'manager', (form, data) => {
  // Every category is looked up before the first place is written, so one unknown id leaves the
  // whole order unchanged.
  const changes = rowsOf(form, ['CateNO', 'OrderIdx']).map(
    ({ CateNO, OrderIdx }) => [findCategory(data, CateNO), numberOf(OrderIdx)] as const,
  )
  for (const [category, OrderIdx] of changes) category.OrderIdx = OrderIdx
})
