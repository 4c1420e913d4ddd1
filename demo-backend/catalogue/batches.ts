// Changes to many goods or services at once.

import type { BatchForms } from '@/catalogue/batch/batchWrites'
import type { Code } from '@/core/values/codes'
import { numberOf } from '../forms'
import { CATEGORY, SALE, type Goods, type MerchantData, type Service } from '../model'
import { answerPost, Refusal } from '../server'
import { categoryOfType } from './categories'
import { changeGoods, findGoods, findGoodsToDelete } from './goods'
import { saleTag } from './products'
import { findService, findServiceToDelete } from './services'

/**
 * Picks the posts whose form has a list of codes under `Key`; the others become `never` and drop
 * out of the union. A post can thus be registered only with an id column that its form really has.
 */
type NamesWith<Key extends string> = {
  [Name in keyof BatchForms]: BatchForms[Name] extends Record<Key, Code[]> ? Name : never
}[keyof BatchForms]

/** Returns the fields to change in the record at `index` of the posted ids. */
type Change<Form, Item> = (form: Form, index: number, data: MerchantData) => Partial<Item>

/** Every record and value is checked before the first is changed, so a refusal changes nothing. */
function batchesOf<Key extends string, Item>(
  key: Key,
  find: (data: MerchantData, id: Code) => Item,
  apply: (item: Item, fields: Partial<Item>) => unknown,
) {
  return <Name extends NamesWith<Key>>(name: Name, change: Change<BatchForms[Name], Item>) =>
    answerPost<BatchForms[Name] & Record<Key, Code[]>>(name, 'manager', (form, data) => {
      const ids: Code[] = form[key]
      // This also catches ids that come as a single value or not at all.
      if (!Array.isArray(ids) || !ids.length) throw new Refusal('Nothing is selected.')
      // Finding and computing happen for all ids here, and either may throw. Records are written
      // only in the next loop. An id that is posted twice is changed twice, in the posted order.
      const changes = ids.map((id, index) => [find(data, id), change(form, index, data)] as const)
      for (const [item, fields] of changes) apply(item, fields)
    })
}

const answerGoods = batchesOf<'GoodsID', Goods>('GoodsID', findGoods, changeGoods)
const answerServices = batchesOf<'ProjectID', Service>('ProjectID', findService, Object.assign)
/**
 * Deletions have finders of their own, since an id that is deleted already must not be refused
 * when the post is repeated.
 */
const deleteGoods = batchesOf<'GoodsID', Goods>('GoodsID', findGoodsToDelete, Object.assign)
const deleteServices = batchesOf<'ProjectID', Service>('ProjectID', findServiceToDelete, Object.assign)

/**
 * Reads the value for the record at `index`. A column that is too short gives `undefined`, then
 * NaN, and is refused: two ids with `OrderIdx` [99] fail at index 1. 0 is allowed.
 */
function numberAt(column: number[] | undefined, index: number) {
  const number = Number(column?.[index])
  if (!Number.isFinite(number) || number < 0) throw new Refusal('A number is missing or below 0.')
  return number
}

const flag = (value: unknown) => (Number(value) === 1 ? 1 : 0)

// The category is sent once for the whole selection, whereas sort numbers and prices are columns
// with one value for each id.
answerGoods('APP_GoodsCateBatchModify', ({ CateNO }, _index, data) => categoryOfType(data, CateNO, CATEGORY.goods))
answerGoods('APP_GoodsBatchIdx', ({ OrderIdx }, index) => ({ OrderIdx: numberAt(OrderIdx, index) }))
answerGoods('APP_GoodsBatchManageModify', ({ BatchManageTag }) => ({ BatchManageTag: flag(BatchManageTag) }))
deleteGoods('APP_GoodsBatchDelete', () => ({ SaleTag: SALE.deleted }))

answerGoods('APP_GoodsPriceBatchModify', ({ OrigPrice, Price }, index) => ({
  OrigPrice: numberAt(OrigPrice, index),
  Price: numberAt(Price, index),
}))

// The quantity is checked as a number but stored as text.
answerGoods('APP_GoodsSpecBatchModify', ({ Spec, SpecType }) => {
  if (numberOf(Spec) <= 0 || !SpecType) throw new Refusal('A product needs a quantity and a unit.')
  return { Spec: String(Spec), SpecType }
})

// Each flag has to be present for each id, but a valid number other than 1 is stored as 0.
answerGoods('APP_GoodsDistributionModify', (form, index) => ({
  DistributionType1: flag(numberAt(form.DistributionType1, index)),
  DistributionType2: flag(numberAt(form.DistributionType2, index)),
  DistributionType3: flag(numberAt(form.DistributionType3, index)),
  DistributionType4: flag(numberAt(form.DistributionType4, index)),
  DistributionType5: flag(numberAt(form.DistributionType5, index)),
}))

// Switching the tracking off clears the days as well, so whatever was posted for them is neither
// checked nor kept.
answerGoods('APP_GoodsExpireManageModify', ({ ExpireManageTag, ShelfLifeDays }) => {
  if (!flag(ExpireManageTag)) return { ExpireManageTag: 0, ShelfLifeDays: 0 }
  if (numberOf(ShelfLifeDays) <= 0) throw new Refusal('Expiry tracking needs a shelf life.')
  return { ExpireManageTag: 1, ShelfLifeDays: numberOf(ShelfLifeDays) }
})

answerServices('APP_ServiceCateBatchModify', ({ CateNO }, _index, data) =>
  categoryOfType(data, CateNO, CATEGORY.services),
)
answerServices('APP_ServiceBatchIdx', ({ OrderIdx }, index) => ({ OrderIdx: numberAt(OrderIdx, index) }))
answerServices('APP_ServiceTagBatchModify', ({ Tag }) => ({ SaleTag: saleTag(Tag) }))
deleteServices('APP_ServiceBatchDelete', () => ({ SaleTag: SALE.deleted }))

answerServices('APP_ServicePriceBatchModify', ({ FirstPrice, Price }, index) => ({
  FirstPrice: numberAt(FirstPrice, index),
  Price: numberAt(Price, index),
}))
