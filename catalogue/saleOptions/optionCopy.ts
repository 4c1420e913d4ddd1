// The till never reads the option templates. Each product carries a copy of them, which is built here.

import Decimal from 'decimal.js'
import { BUY_TYPE, type SaleAttrGroup } from '@/checkout/items/saleAttrs'
import { isCode, type Code } from '@/core/values/codes'
import { readAmount, type Amount } from '@/core/values/money'
import { readEncodedList, writeEncodedList } from '@/core/values/percentEscape'

export interface OptionedGoods {
  GoodsID: Code
  Price: Amount
  /** The linked templates, as an encoded list. `null` and an empty text mean none. */
  SaleSkuAttrTemplateNO?: string | null
}

/** The groups of each template, by its number. */
export type TemplateGroups = ReadonlyMap<string, SaleAttrGroup[]>

/** Returns the linked templates in the order of linking, without repeats or empty numbers. */
export const templatesOf = ({ SaleSkuAttrTemplateNO }: OptionedGoods) =>
  readEncodedList<Code | null>(SaleSkuAttrTemplateNO).filter(
    (number, index, all): number is Code =>
      number !== null && number !== '' && all.findIndex((other) => isCode(other, number)) === index,
  )

const writeTemplates = (numbers: Code[]) => (numbers.length ? writeEncodedList(numbers) : null)

/** Returns the product with the template at the end of its list, or without it. */
export function updateGoodsLinked<Goods extends OptionedGoods>(goods: Goods, template: Code, linked: boolean) {
  const others = templatesOf(goods).filter((number) => !isCode(number, template))
  return { ...goods, linked, SaleSkuAttrTemplateNO: writeTemplates(linked ? [...others, template] : others) }
}

function copyFor(goods: OptionedGoods, templateList: TemplateGroups) {
  const groupsOf = (number: Code) => templateList.get(String(number)) ?? []
  const numbers = templatesOf(goods).filter((number) => groupsOf(number).length)
  const groups = numbers.flatMap(groupsOf)
  const preselected = groups.filter(({ buyType }) => isCode(buyType, BUY_TYPE.single)).map(({ item }) => item?.[0])
  return {
    GoodsID: goods.GoodsID,
    numbers,
    groups,
    price: Decimal.sum(readAmount(goods.Price), ...preselected.map((option) => readAmount(option?.value))),
  }
}

/** Builds the post that rewrites the copy on these products. A template without groups drops out of their lists. */
export function optionCopyForm(goods: OptionedGoods[], templateList: TemplateGroups) {
  const copies = goods.map((item) => copyFor(item, templateList))
  const lines = copies.flatMap(({ GoodsID, groups }) =>
    groups.flatMap(({ name, item = [] }) => item.map((option) => ({ GoodsID, name, ...option }))),
  )
  return {
    GoodsID: copies.map(({ GoodsID }) => GoodsID),
    SaleSkuAttrTemplateNO: copies.map(({ numbers }) => writeTemplates(numbers)),
    SaleSkuAttrJSON: copies.map(({ groups }) => writeEncodedList(groups)),
    SaleSkuAttr_DefaultPrice: copies.map(({ price }) => price.toNumber()),
    SaleSkuGoodsID: lines.map(({ GoodsID }) => GoodsID),
    SaleSkuName: lines.map(({ name, label }) => `${name}=${label}`),
    SaleSkuPrice: lines.map(({ value }) => readAmount(value).toNumber()),
  }
}

export type OptionCopyForm = ReturnType<typeof optionCopyForm>
