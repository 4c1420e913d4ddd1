import { cents } from '../amounts'
import { numberOf } from '../forms'
import type { ComboPart, MerchantData } from '../model'
import { itemOf, quantityOf } from './posted'

export const PART_FIELDS = ['GoodsID', 'GoodsQty', 'GoodsTotal', 'GoodsSKU', 'GoodsSKUKV'] as const

/** Only the dishes that the customer chose belong to a group. */
type PostedPart = { [Field in (typeof PART_FIELDS)[number]]: unknown } & { GroupDesc?: string }

/** Reads the required and the chosen dishes of a posted combo. */
export const comboPartsOf = (data: MerchantData, parts: PostedPart[]) =>
  parts.map((part): ComboPart => {
    const { RelContentID, RelContentName } = itemOf(data, 'Goods', part.GoodsID)
    return {
      RelContentID,
      RelContentDesc: RelContentName,
      GroupDesc: part.GroupDesc ?? '',
      Number: quantityOf(part.GoodsQty),
      SalePrice: cents(numberOf(part.GoodsTotal)),
      SKU: String(part.GoodsSKU ?? ''),
      SKUKV: String(part.GoodsSKUKV ?? ''),
    }
  })
