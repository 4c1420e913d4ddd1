import { isSame } from '../filters'
import { rowsOf, sentNumbersOf, sentOf } from '../forms'
import { SALE, type Goods, type GoodsPrinter, type MerchantData } from '../model'
import { answerObject, answerPost, answerQuery, Refusal, type Parameters } from '../server'
import { findCategory } from './categories'
import { newGoods } from './newGoods'
import { batchWriters, categoryName, findProduct, listProducts, saleTag } from './products'

const findGoods = ({ goods }: MerchantData, GoodsID: unknown) =>
  findProduct(goods, (item) => isSame(item.GoodsID, GoodsID))

// The unit is read as `SpecDesc` and written as `SpecType`.
const goodsRow = <Item extends Goods>(item: Item) => ({ ...item, SpecDesc: item.SpecType })

answerQuery('APP_V2MGoods', 'staff', ({ Tag }, data) => listProducts(data, data.goods, Tag).map(goodsRow))

answerObject('APP_V2MGoods', 'staff', ({ GoodsID }, data) => {
  const item = findGoods(data, GoodsID)
  const $1 = data.goodsPrinters.filter((link) => link.GoodsID === item.GoodsID)
  return { ...goodsRow(item), CateDesc: categoryName(data, item.CateNO), $1 }
})

const TEXTS = ['GoodsDesc', 'GoodsNO', 'Barcode', 'Url0', 'Spec', 'SpecType']
const DISTRIBUTION = [1, 2, 3, 4, 5].map((code) => `DistributionType${code}`)
const NUMBERS = ['OrigPrice', 'Price', 'SaleCommission', 'SaleCommissionType', 'CalcATV', ...DISTRIBUTION]

type Device = 'PrintDeviceNO' | 'LabelPrintDeviceNO'

function linkPrinter({ goodsPrinters }: MerchantData, GoodsID: string, StoreID: string, device: Device, NO: string) {
  const isLink = (link: GoodsPrinter) => link.GoodsID === GoodsID && link.StoreID === StoreID
  let link = goodsPrinters.find(isLink)
  if (!link) goodsPrinters.push((link = { StoreID, GoodsID, PrintDeviceNO: '', LabelPrintDeviceNO: '' }))
  link[device] = NO
}

function save(form: Parameters, data: MerchantData) {
  const edited = { ...sentOf(form, TEXTS), ...sentNumbersOf(form, NUMBERS) }
  if (form.CateNO !== undefined) edited.CateNO = findCategory(data, form.CateNO).CateNO
  let item: Goods
  if (form.UpdateFlag === 'U') {
    item = Object.assign(findGoods(data, form.GoodsID), edited)
  } else {
    const { GoodsDesc, CateNO } = edited as Parameters
    if (!GoodsDesc || !CateNO) throw new Refusal('The goods need a name and a category.')
    data.goods.push((item = newGoods(data, { ...edited, GoodsDesc, CateNO })))
  }
  const links = { Kitchen_PD_: 'PrintDeviceNO', Label_PD_: 'LabelPrintDeviceNO' } as const
  for (const [prefix, device] of Object.entries(links)) {
    for (const { StoreID, NO } of rowsOf(form, ['StoreID', 'NO'], prefix)) {
      linkPrinter(data, item.GoodsID, String(StoreID), device, NO ?? '')
    }
  }
  return form.UpdateFlag === 'U' ? null : { nGoodsID: item.GoodsID }
}

answerPost('APP_V2MGoodsModify', 'manager', (form, data) => {
  if (form.UpdateFlag !== 'ChangeTag') return save(form, data)
  findGoods(data, form.GoodsID).SaleTag = saleTag(form.Tag)
})

answerPost('MerchantGoodsDel', 'manager', ({ GoodsID }, data) => {
  findGoods(data, GoodsID).SaleTag = SALE.deleted
})

answerPost('PC_InitGoodsImg', 'manager', (form, data) => {
  for (const { GoodsID, Url } of rowsOf(form, ['GoodsID', 'Url'])) findGoods(data, GoodsID).Url0 = Url
})

answerQuery('APP_GoodsBatchExpireStd', 'staff', ({ Tag }, data) => listProducts(data, data.goods, Tag).map(goodsRow))

const { columns, all } = batchWriters('GoodsID', findGoods)

answerPost('APP_GoodsPriceBatchModify', 'manager', columns('OrigPrice', 'Price'))
answerPost('APP_GoodsBatchIdx', 'manager', columns('OrderIdx'))
answerPost('APP_GoodsDistributionModify', 'manager', columns(...DISTRIBUTION))
answerPost(
  'APP_GoodsCateBatchModify',
  'manager',
  all(({ CateNO }) => ({ CateNO: String(CateNO) })),
)
answerPost(
  'APP_GoodsSpecBatchModify',
  'manager',
  all(({ Spec, SpecType }) => ({ Spec: String(Spec), SpecType })),
)
answerPost(
  'APP_GoodsBatchManageModify',
  'manager',
  all((form) => sentNumbersOf(form, ['BatchManageTag'])),
)
answerPost(
  'APP_GoodsExpireManageModify',
  'manager',
  all((form) => sentNumbersOf(form, ['ExpireManageTag', 'ShelfLifeDays'])),
)
answerPost(
  'APP_GoodsBatchDelete',
  'manager',
  all(() => ({ SaleTag: SALE.deleted })),
)
