/*
 * Answers the requests that list, read, save and delete packages, and the one that offers services
 * and goods to fill them. A package stores its contents as two lists of ids with terms. The names
 * are added when it is read, and a save builds both lists anew from the form. Deleting sets
 * SaleTag and keeps the row.
 */
import type { PackageRow, TimesCardProduct } from '@/catalogue/packages/packageProducts'
import { isSame } from '../filters'
import { rowsOf } from '../forms'
import { CATEGORY, SALE, type MerchantData, type PackageProduct } from '../model'
import { newID } from '../numbers'
import { answerObject, answerPost, answerQuery, Refusal } from '../server'
import { categoryOfType } from './categories'
import { GOODS_TERMS, postedGoods, postedServices, SERVICE_TERMS, withGoodsNames, withServiceNames } from './contents'
import { categoryName, findProduct, findProductToDelete, listProducts, productNumbersOf, saleTag } from './products'

const findPackage = ({ packageProducts }: MerchantData, CardID: unknown) =>
  findProduct(packageProducts, (product) => isSame(product.CardID, CardID))

answerQuery<PackageRow>('APP_V2MTimes', 'staff', ({ Tag }, data) =>
  listProducts(data, data.packageProducts, Tag).map(({ CardID, CardDesc, CateNO, CateDesc, SalePrice }) => ({
    CardID,
    CardDesc,
    CateNO,
    CateDesc,
    SalePrice,
  })),
)

answerObject<TimesCardProduct>('APP_V2MTimes', 'staff', ({ CardID }, data) => {
  // The two lists are taken out of the product so that they are sent once, with names, as $1 and
  // $2.
  const { services, goods, ...product } = findPackage(data, CardID)
  return {
    ...product,
    CateDesc: categoryName(data, product.CateNO),
    $1: withServiceNames(data, services),
    $2: withGoodsNames(data, goods),
  }
})

// The prefix in RowID keeps a service and goods with the same id apart when both lists are shown
// together.
answerObject('APP_V2MTimes_Select', 'staff', (_parameters, data) => ({
  $1: listProducts(data, data.services, SALE.on).map((item) => ({ ...item, RowID: `service_${item.ProjectID}` })),
  $2: listProducts(data, data.goods, SALE.on).map((item) => ({ ...item, RowID: `goods_${item.GoodsID}` })),
}))

/**
 * A function rather than a constant, so each package gets its own id and its own arrays.
 */
const newPackage = (data: MerchantData): PackageProduct => ({
  CardID: newID(data, 'T'),
  CardDesc: '',
  CateNO: '',
  SalePrice: 0,
  OrigPrice: 0,
  SaleCommission: 100,
  SaleCommissionType: 4,
  CalcATV: 1,
  FirstConsumeDate: 1,
  SalePriceWorkCommissionType: 1,
  SaleTag: SALE.on,
  services: [],
  goods: [],
})

const NUMBERS = [
  'SalePrice',
  'OrigPrice',
  'SaleCommission',
  'SaleCommissionType',
  'CalcATV',
  'SalePriceWorkCommissionType',
  'FirstConsumeDate',
]

answerPost('APP_V2MTimesModify', 'manager', (form, data) => {
  const { UpdateFlag, CardID, CardDesc, CateNO } = form
  if (UpdateFlag === 'ChangeTag') {
    findPackage(data, CardID).SaleTag = saleTag(form.Tag)
    return
  }
  // ProjectID and GoodsID carry the ids, the prefixed fields their terms; both are matched by
  // position.
  const services = postedServices(form.ProjectID, rowsOf(form, SERVICE_TERMS, 'Project_'))
  const goods = postedGoods(form.GoodsID, rowsOf(form, GOODS_TERMS, 'Goods_'))
  // One service or one product is enough; the package is refused when both lists are empty.
  if (!CardDesc || !(services.length + goods.length)) throw new Refusal('The package needs a name and a content.')
  const edited = {
    ...productNumbersOf(form, NUMBERS),
    CardDesc,
    ...categoryOfType(data, CateNO, CATEGORY.packages),
    services,
    goods,
  }
  // The posted lists replace the stored ones whole, so content left out of the form is gone from
  // the package. CardID is not among the edited fields and stays.
  if (UpdateFlag === 'U') Object.assign(findPackage(data, CardID), edited)
  else data.packageProducts.push(Object.assign(newPackage(data), edited))
})

answerPost('MerchantCardDel', 'manager', ({ CardID }, data) => {
  findProductToDelete(data.packageProducts, (product) => isSame(product.CardID, CardID)).SaleTag = SALE.deleted
})
