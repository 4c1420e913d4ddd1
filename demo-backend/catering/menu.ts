/*
 * Answers the menu for the order methods that are asked for, together with what is needed to put
 * combos together and choose options. Goods on sale are narrowed down twice, first to those
 * offered by the method and then to those that can be served. Parts of combos are looked up among
 * all goods instead, so a dish that isn't offered by itself can still be served in a combo.
 */
import { ORDER_METHOD, type Menu } from '@/catering/cart/menu'
import { familiesOf } from '../catalogue/goods'
import { listProducts } from '../catalogue/products'
import { passes } from '../filters'
import { SALE, type ComboItem, type Goods } from '../model'
import { termsOf } from '../sales/saleCatalogue'
import { answerObject } from '../server'

answerObject<Menu>('APP_TradeGoodsDos', 'staff', ({ DistributionType }, data, { employee }) => {
  const { DefaultPayType, OrderTipEnabled, OrderTipChoise } = termsOf(data, employee)
  // Each method counts only with its own flag: with DistributionType3 off and DistributionType5
  // on, a dish is missing at the counter and present at the table.
  const isOffered = (item: Goods) =>
    (passes(ORDER_METHOD.counter, DistributionType) && item.DistributionType3) ||
    (passes(ORDER_METHOD.table, DistributionType) && item.DistributionType5)
  const onSale = listProducts(data, data.goods, SALE.on)
  const goods = onSale.filter((item) => !item.IsConsumable && isOffered(item))
  // Built from all goods, because `isOnSale` has to read the SaleTag of parts that are off sale as
  // well. Each combo item must refer to goods in this map, or reading its dish throws.
  const byID = new Map(data.goods.map((item) => [item.GoodsID, item]))
  const dishOf = ({ GoodsID }: ComboItem) => byID.get(GoodsID)!
  const isOnSale = (part: ComboItem) => dishOf(part).SaleTag === SALE.on
  // A combo item without a GroupNO is a required dish. One with a GroupNO is a choice within that
  // group.
  const required = data.comboItems.filter(({ GroupNO }) => !GroupNO)
  const offered = data.comboItems.filter(({ GroupNO }) => GroupNO)
  const groupsOf = (GoodsID: string) =>
    new Set(offered.filter(({ ComboGoodsID }) => ComboGoodsID === GoodsID).map(({ GroupNO }) => GroupNO))

  const families = familiesOf(data)
  // Taken from `goods`, so a variant that is on sale but not offered by this method doesn't keep
  // its main dish on the menu.
  const familiesLeft = new Set(goods.map(({ MainGoodsID }) => MainGoodsID))

  // A dish with variants can't be served once they are all sold out. Neither can a combo without its required dishes, or
  // with nothing left to choose in one of its groups.
  const isServable = ({ GoodsID }: { GoodsID: string }) =>
    (!families.has(GoodsID) || familiesLeft.has(GoodsID)) &&
    required.every((part) => part.ComboGoodsID !== GoodsID || isOnSale(part)) &&
    [...groupsOf(GoodsID)].every((GroupNO) => offered.some((part) => part.GroupNO === GroupNO && isOnSale(part)))

  // An OrigPrice of 0 falls back to the price: 0 and 30 give 30 for both, which shows no
  // reduction.
  const rowOf = (item: (typeof goods)[number]) => ({
    RowID: `goods_${item.GoodsID}`,
    GoodsID: item.GoodsID,
    GoodsDesc: item.GoodsDesc,
    CateNO: item.CateNO,
    CateDesc: item.CateDesc,
    SalePrice: item.Price,
    OrigPrice: item.OrigPrice || item.Price,
    GoodsType: item.GoodsType,
    MainGoodsID: item.MainGoodsID,
    Sku: item.Sku,
    ChooseGroupNO: [...groupsOf(item.GoodsID)].join(),
    SkuAttrJSON: item.SkuAttrJSON,
    SaleSkuAttrJSON: item.SaleSkuAttrJSON,
    Barcode: item.Barcode,
    GoodsNO: item.GoodsNO,
  })
  const isInCombo = ({ GoodsID }: Goods) => data.comboItems.some((part) => part.GoodsID === GoodsID)

  // In `$5` GoodsID is the combo and MustGoodsID the dish, while in `$6` GoodsID is the dish. `$7`
  // adds rows for combo dishes that the method's filter removed; `includes` can compare by
  // identity there, as `goods` holds the same objects as `onSale`.
  return {
    DefaultPayType,
    OrderTipEnabled,
    OrderTipChoise,
    $1: goods.filter(isServable).map(rowOf),
    $2: [],
    $4: data.saleOptions,
    $5: required.map((part) => ({
      GoodsID: part.ComboGoodsID,
      MustGoodsID: part.GoodsID,
      GoodsDesc: dishOf(part).GoodsDesc,
      Number: part.Number,
      SpecType: dishOf(part).SpecType,
    })),
    $6: offered.filter(isOnSale).map((part) => ({
      GroupNO: part.GroupNO,
      GroupDesc: part.GroupDesc,
      Repeat: part.Repeat,
      Number: part.Number,
      GoodsID: part.GoodsID,
      GoodsDesc: dishOf(part).GoodsDesc,
      Price: part.AddPrice,
    })),
    $7: onSale.filter((item) => isInCombo(item) && !goods.includes(item)).map(rowOf),
  }
})
