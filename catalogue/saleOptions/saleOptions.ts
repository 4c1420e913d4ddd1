import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'
import { readEncodedList } from '@/core/values/percentEscape'
import { listGoods, loadGoods } from '../goods/goods'
import { SALE } from '../products/saleState'
import type { SaleAttrGroup } from '@/checkout/items/saleAttrs'
import { optionCopyForm, templatesOf, updateGoodsLinked, type OptionedGoods } from './optionCopy'

export interface SaleSkuTemplateRow {
  SkuTemplateNO: Code
  SkuTemplateDesc: string
  /** The names of the linked products, as one text. */
  GoodsDescs?: string
}

/** A template that has been deleted comes back without any fields. */
export interface SaleSkuTemplateRecord {
  SkuTemplateDesc?: string | null
  /** The groups, as an encoded list. */
  SkuAttrJSON?: string | null
}

export type TemplateForm =
  | ({ UpdateFlag: 'I' | 'U'; SkuTemplateNO: Code } & Required<SaleSkuTemplateRecord>)
  | { UpdateFlag: 'D'; SkuTemplateNO: Code }

export interface LinkedGoods extends OptionedGoods {
  GoodsDesc?: string
  CateNO?: Code
  CateDesc?: string
}

export const listTemplates = () => $frame.getStdQueryData<SaleSkuTemplateRow>('GoodsSaleSkuTemplateList', {})

export const loadTemplate = async (SkuTemplateNO: Code): Promise<SaleSkuTemplateRecord> =>
  (await $frame.getDataObjectData('GoodsSaleSkuTemplateDtl', { SkuTemplateNO })) ?? {}

export const listLinkedGoods = async (SkuTemplateNO: Code) =>
  (await $frame.getStdQueryData<LinkedGoods>('GoodsSaleSkuTemplateGoods', { SkuTemplateNO })).StdQuery

export const listGoodsOnSale = async () => (await listGoods(SALE.on)).StdQuery

/** Completes a row of the goods list with the product's current price and the templates that it already has. */
export async function loadGoodsToLink(row: LinkedGoods): Promise<LinkedGoods> {
  const { GoodsDesc, CateDesc, Price, SaleSkuAttrTemplateNO } = await loadGoods(row.GoodsID)
  return {
    GoodsID: row.GoodsID,
    GoodsDesc: GoodsDesc ?? row.GoodsDesc,
    CateDesc: CateDesc ?? row.CateDesc,
    Price: Price ?? row.Price,
    SaleSkuAttrTemplateNO,
  }
}

const modifyTemplate = (form: TemplateForm, showToast = true) =>
  $frame.postBusiness('GoodsSaleSkuTemplateModify', form, showToast)

/**
 * Rewrites the options on these products from the templates that they name. If a template fails to load, nothing is
 * posted, so that no product loses its options.
 */
export async function initGoodsSaleSku(goods: OptionedGoods[], showToast = true) {
  if (!goods.length) return
  const templateList = new Map<string, SaleAttrGroup[]>()
  for (const number of goods.flatMap(templatesOf)) {
    if (templateList.has(String(number))) continue
    templateList.set(String(number), readEncodedList((await loadTemplate(number)).SkuAttrJSON))
  }
  await $frame.postBusiness('GoodsSaleSkuTemplateInit', optionCopyForm(goods, templateList), showToast)
}

/** Success shows only once the linked products have the new options too. */
export async function saveTemplate(form: TemplateForm, linkedGoods: OptionedGoods[]) {
  await modifyTemplate(form, !linkedGoods.length)
  await initGoodsSaleSku(linkedGoods)
}

/**
 * Takes the template off its products before deleting it. The other way round, a failure in between would leave its
 * options on sale, with no template left to delete again.
 */
export async function removeTemplate(SkuTemplateNO: Code) {
  const goods = await listLinkedGoods(SkuTemplateNO)
  const unlinked = goods.map((item) => updateGoodsLinked(item, SkuTemplateNO, false))
  await initGoodsSaleSku(unlinked, false)
  await modifyTemplate({ UpdateFlag: 'D', SkuTemplateNO })
}
