/*
 * Answers the requests that list, read, save and delete goods, and those that list the printers. A
 * save first gathers the sent fields and checks category and barcode, then changes the stored
 * goods or creates new ones, and links printers last, because a link needs the id of the goods.
 * Deleting only sets SaleTag and leaves the row in data.goods, so lookups go through findProduct,
 * or through findProductToDelete where a deleted row must be found too.
 */
import type { TrackedGoodsRow } from '@/catalogue/batch/batchWrites'
import type { GoodsRecord, GoodsRow, Printer } from '@/catalogue/goods/goods'
import { sum } from '../amounts'
import { isSame, isSameCode } from '../filters'
import { rowsOf, sentOf } from '../forms'
import { CATEGORY, SALE, type Goods, type GoodsPrinter, type MerchantData } from '../model'
import { answerObject, answerPost, answerQuery, Refusal, type Parameters } from '../server'
import { categoryOfType } from './categories'
import { newGoods, refuseTakenBarcode } from './newGoods'
import {
  categoryName,
  findProduct,
  findProductToDelete,
  listProducts,
  productNumbersOf,
  saleTag,
  toSaveProduct,
} from './products'

export const findGoods = ({ goods }: MerchantData, GoodsID: unknown) =>
  findProduct(goods, (item) => isSame(item.GoodsID, GoodsID))

export const findGoodsToDelete = ({ goods }: MerchantData, GoodsID: unknown) =>
  findProductToDelete(goods, (item) => isSame(item.GoodsID, GoodsID))

/** The ids of the goods that are sold in variants. Once all variants are deleted, the goods are sold as they are. */
export const familiesOf = ({ goods }: MerchantData) =>
  new Set(goods.filter(({ SaleTag }) => SaleTag !== SALE.deleted).map(({ MainGoodsID }) => MainGoodsID))

// The unit is read as `SpecDesc` and written as `SpecType`.
const goodsRow = <Item extends Goods>(item: Item) => ({ ...item, SpecDesc: item.SpecType })

answerQuery<GoodsRow>('APP_V2MGoods', 'staff', ({ Tag }, data) => listProducts(data, data.goods, Tag).map(goodsRow))

/** The goods under which printers are linked. A product's variants share its printers. */
export const printedAs = ({ MainGoodsID, GoodsID }: Pick<Goods, 'MainGoodsID' | 'GoodsID'>) => MainGoodsID || GoodsID

answerObject<GoodsRecord>('APP_V2MGoods', 'staff', ({ GoodsID }, data) => {
  const item = findGoods(data, GoodsID)
  // Links are stored under the main goods, so a variant shows those of its family.
  const $1 = data.goodsPrinters.filter((link) => link.GoodsID === printedAs(item))
  return { ...goodsRow(item), CateDesc: categoryName(data, item.CateNO), $1 }
})

const printersOf = ({ printers, stores }: MerchantData, type: number) =>
  printers
    .filter(({ PrintType }) => PrintType === type)
    .map(({ StoreID, PrintDeviceNO, PrintDeviceDesc, PrintDeviceSN }) => {
      // A printer whose store is not found is still listed, with an empty store name.
      const StoreDesc = stores.find((store) => store.StoreID === StoreID)?.StoreDesc ?? ''
      return { StoreID, StoreDesc, PrintDeviceNO, PrintDeviceDesc, PrintDeviceSN }
    })

answerQuery<Printer>('PC_PrintDeviceType2Std', 'staff', (_parameters, data) => printersOf(data, 2))
answerQuery<Printer>('PC_PrintDeviceType3Std', 'staff', (_parameters, data) => printersOf(data, 3))

/** The price with the default options moves along with the price. */
export function changeGoods(item: Goods, edited: Partial<Goods>) {
  // Without a new price the old one stands in, and the difference below is 0.
  const { Price = item.Price } = edited
  // This has to be worked out before Object.assign overwrites item.Price. With a price of 10, a
  // default price of 12 and a new price of 15, the result is 12 + 15 - 10 = 17.
  const SaleSkuAttr_DefaultPrice = sum(item.SaleSkuAttr_DefaultPrice, Price, -item.Price)
  return Object.assign(item, edited, { SaleSkuAttr_DefaultPrice })
}

const TEXTS = ['GoodsDesc', 'GoodsNO', 'Barcode', 'Url0', 'Spec', 'SpecType']
const DISTRIBUTION = [1, 2, 3, 4, 5].map((code) => `DistributionType${code}`)
const NUMBERS = ['OrigPrice', 'Price', 'SaleCommission', 'SaleCommissionType', 'CalcATV', ...DISTRIBUTION]

type Device = 'PrintDeviceNO' | 'LabelPrintDeviceNO'

/**
 * Keeps one link for each pair of goods and store, holding both devices. Setting one device leaves
 * the other as it was. For a variant, the link of the whole family changes.
 */
export function linkPrinter({ goodsPrinters }: MerchantData, item: Goods, StoreID: string, device: Device, NO: string) {
  const GoodsID = printedAs(item)
  const isLink = (link: GoodsPrinter) => link.GoodsID === GoodsID && link.StoreID === StoreID
  let link = goodsPrinters.find(isLink)
  // The pushed object is also kept in link, so the assignment below reaches the stored row.
  if (!link) goodsPrinters.push((link = { StoreID, GoodsID, PrintDeviceNO: '', LabelPrintDeviceNO: '' }))
  link[device] = NO
}

function save(form: Parameters, data: MerchantData) {
  const edited = { ...sentOf(form, TEXTS), ...productNumbersOf(form, NUMBERS) }
  // A category that was not sent is neither checked nor changed.
  if (form.CateNO !== undefined) Object.assign(edited, categoryOfType(data, form.CateNO, CATEGORY.goods))
  const stored = form.UpdateFlag === 'U' ? findGoods(data, form.GoodsID) : undefined
  // An unchanged barcode is not checked, because the search would find these very goods as its
  // owner and refuse their own save.
  if (!isSameCode(form.Barcode, stored?.Barcode)) refuseTakenBarcode(data, form.Barcode)
  let item: Goods
  if (stored) {
    item = changeGoods(stored, edited)
  } else {
    const { GoodsDesc, CateNO } = edited as Parameters
    // This is checked for new goods only, and before the push, so a refusal adds nothing to the
    // list.
    if (!GoodsDesc || !CateNO) throw new Refusal('The goods need a name and a category.')
    data.goods.push((item = newGoods(data, { ...edited, GoodsDesc, CateNO })))
  }
  const links = { Kitchen_PD_: 'PrintDeviceNO', Label_PD_: 'LabelPrintDeviceNO' } as const
  // The prefix of the posted fields decides the device: rows under Kitchen_PD_ set PrintDeviceNO,
  // rows under Label_PD_ set LabelPrintDeviceNO. A row without a NO empties that device.
  for (const [prefix, device] of Object.entries(links)) {
    for (const { StoreID, NO } of rowsOf(form, ['StoreID', 'NO'], prefix)) {
      linkPrinter(data, item, String(StoreID), device, NO ?? '')
    }
  }
  // The id is sent back only for new goods.
  return stored ? null : { nGoodsID: item.GoodsID }
}

answerPost('APP_V2MGoodsModify', toSaveProduct, (form, data) => {
  if (form.UpdateFlag !== 'ChangeTag') return save(form, data)
  // The rest of the form is ignored here. Since findGoods passes over deleted goods, this cannot
  // bring them back.
  findGoods(data, form.GoodsID).SaleTag = saleTag(form.Tag)
})

answerPost('MerchantGoodsDel', 'manager', ({ GoodsID }, data) => {
  findGoodsToDelete(data, GoodsID).SaleTag = SALE.deleted
})

answerPost('PC_InitGoodsImg', 'manager', (form, data) => {
  for (const { GoodsID, Url } of rowsOf(form, ['GoodsID', 'Url'])) findGoods(data, GoodsID).Url0 = Url
})

answerQuery<TrackedGoodsRow>('APP_GoodsBatchExpireStd', 'staff', ({ Tag }, data) =>
  listProducts(data, data.goods, Tag).map(goodsRow),
)
