import { cents } from '../amounts'
import { isSame } from '../filters'
import { numberOf, rowsOf } from '../forms'
import type { ComboPart, MerchantData } from '../model'
import type { Parameters } from '../server'
import { itemOf, quantityOf } from './posted'

/** The counter posts the name of a group as `GoodsGroupDesc`, a table as `GroupDesc`. */
const FIELDS = ['GoodsID', 'GoodsQty', 'GoodsTotal', 'GoodsSKU', 'GoodsSKUKV', 'GoodsGroupDesc', 'GroupDesc']

/** Returns the required and the chosen dishes of a posted combo. Their field `tie` names the line that they belong to. */
export const comboPartsOf = (data: MerchantData, form: Parameters, tie: string, line: unknown): ComboPart[] =>
  ['ComboMust', 'ComboChoose']
    .flatMap((prefix) => rowsOf(form, [...FIELDS, tie], prefix))
    .filter((part) => isSame(part[tie], line))
    .map((part) => {
      const { RelContentID, RelContentName } = itemOf(data, 'Goods', part.GoodsID)
      return {
        RelContentID,
        RelContentDesc: RelContentName,
        GroupDesc: part.GoodsGroupDesc ?? part.GroupDesc ?? '',
        Number: quantityOf(part.GoodsQty),
        SalePrice: cents(numberOf(part.GoodsTotal)),
        SKU: part.GoodsSKU ?? '',
        SKUKV: part.GoodsSKUKV ?? '',
      }
    })
