// Add-ons and flavours: the templates, and their copy on the goods that the till reads.

import type { OptionCopyForm } from '@/catalogue/saleOptions/optionCopy'
import type { LinkedGoods, SaleSkuTemplateRecord, SaleSkuTemplateRow } from '@/catalogue/saleOptions/saleOptions'
import { readEncodedList } from '@/core/values/percentEscape'
import { isSame } from '../filters'
import { numberOf, rowsOf } from '../forms'
import type { MerchantData } from '../model'
import { newID } from '../numbers'
import { answerObject, answerPost, answerQuery, Gone, Refusal } from '../server'
import { listProducts } from './products'

/**
 * Goods can name several templates in one encoded list, and a single match is enough. Deleted
 * goods are left out by listProducts.
 */
const linkedGoods = (data: MerchantData, template: unknown) =>
  listProducts(data, data.goods, undefined).filter(({ SaleSkuAttrTemplateNO }) =>
    readEncodedList(SaleSkuAttrTemplateNO).some((NO) => isSame(NO, template)),
  )

// The list leaves out SkuAttrJSON, which comes with the request for a single template.
answerQuery<SaleSkuTemplateRow>('GoodsSaleSkuTemplateList', 'staff', (_parameters, data) =>
  data.saleOptionTemplates.map(({ SkuTemplateNO, SkuTemplateDesc }) => ({ SkuTemplateNO, SkuTemplateDesc })),
)

answerQuery<LinkedGoods>('GoodsSaleSkuTemplateGoods', 'staff', ({ SkuTemplateNO }, data) =>
  linkedGoods(data, SkuTemplateNO),
)

function findTemplate({ saleOptionTemplates }: MerchantData, SkuTemplateNO: unknown) {
  // Changing or deleting a missing template fails here, unlike reading one, which gives an empty
  // object.
  const template = saleOptionTemplates.find((template) => isSame(template.SkuTemplateNO, SkuTemplateNO))
  if (!template) throw new Gone('This template does not exist any more.')
  return template
}

// A deleted template is no failure: the empty answer is what takes it off the goods that still name it.
answerObject<SaleSkuTemplateRecord>(
  'GoodsSaleSkuTemplateDtl',
  'staff',
  ({ SkuTemplateNO }, { saleOptionTemplates }) =>
    saleOptionTemplates.find((template) => isSame(template.SkuTemplateNO, SkuTemplateNO)) ?? {},
)

answerPost(
  'GoodsSaleSkuTemplateModify',
  'manager',
  ({ UpdateFlag, SkuTemplateNO, SkuTemplateDesc, SkuAttrJSON }, data) => {
    if (UpdateFlag === 'I') {
      data.saleOptionTemplates.push({ SkuTemplateNO: newID(data, 'O'), SkuTemplateDesc, SkuAttrJSON })
      return
    }
    const template = findTemplate(data, SkuTemplateNO)
    // Deleting takes away the template alone. Goods that name it keep its number and their copied
    // options until GoodsSaleSkuTemplateInit writes them again.
    if (UpdateFlag === 'D') data.saleOptionTemplates = data.saleOptionTemplates.filter((other) => other !== template)
    else Object.assign(template, { SkuTemplateDesc, SkuAttrJSON })
  },
)

answerPost<OptionCopyForm>('GoodsSaleSkuTemplateInit', 'manager', (form, data) => {
  const fields = ['GoodsID', 'SaleSkuAttrTemplateNO', 'SaleSkuAttrJSON', 'SaleSkuAttr_DefaultPrice'] as const
  const rows = rowsOf(form, fields)
  // All goods are looked up before anything is written, so one unknown id stops the whole copy.
  // Deleted goods are found too, since SaleTag is not checked.
  const changes = rows.map((row) => {
    const goods = data.goods.find(({ GoodsID }) => isSame(GoodsID, row.GoodsID))
    if (!goods) throw new Refusal('These goods do not exist any more.')
    return { goods, row }
  })
  for (const { goods, row } of changes) {
    // A field missing from the row clears the stored text instead of keeping it.
    goods.SaleSkuAttrTemplateNO = row.SaleSkuAttrTemplateNO ?? ''
    goods.SaleSkuAttrJSON = row.SaleSkuAttrJSON ?? ''
    goods.SaleSkuAttr_DefaultPrice = numberOf(row.SaleSkuAttr_DefaultPrice)
  }
  const options = rowsOf(form, ['GoodsID', 'Name', 'Price'], 'SaleSku')
  // Goods with a row lose all their old options before the posted ones are added. If such goods
  // had three options and one is posted, one remains; if none is posted, none remain. Options of
  // goods that have no row stay, and any posted for them are added to those.
  data.saleOptions = [
    ...data.saleOptions.filter(({ GoodsID }) => !rows.some((row) => isSame(row.GoodsID, GoodsID))),
    ...options.map(({ GoodsID, Name, Price }) => ({
      GoodsID: String(GoodsID),
      SaleSkuName: Name ?? '',
      SaleSkuPrice: numberOf(Price),
    })),
  ]
})
