import { isSameCode } from '../filters'
import { SALE, type Goods, type MerchantData } from '../model'
import { newID } from '../numbers'
import { Refusal } from '../refusal'

/** A till sells the first goods that have the scanned barcode, so no others may have it too, not even off sale. */
export function refuseTakenBarcode({ goods }: MerchantData, Barcode: unknown) {
  const owner = goods.find((item) => item.SaleTag !== SALE.deleted && isSameCode(item.Barcode, Barcode))
  if (owner?.SaleTag === SALE.off) {
    throw new Refusal(`${owner.GoodsDesc} has this barcode already, but is off sale. Put it on sale again.`)
  }
  if (owner) throw new Refusal(`${owner.GoodsDesc} has this barcode already.`)
}

/** Goods as they are created, with what is given. */
export function newGoods(data: MerchantData, given: Partial<Goods> & Pick<Goods, 'GoodsDesc' | 'CateNO'>): Goods {
  const { Price = 0 } = given
  return {
    GoodsID: newID(data, 'G'),
    GoodsNO: '',
    Barcode: '',
    Price,
    OrigPrice: Price,
    Url0: '',
    Spec: '1',
    SpecType: data.specUnits[0]?.SpecDesc ?? '',
    SaleCommission: 100,
    SaleCommissionType: 4,
    CalcATV: 1,
    SaleTag: SALE.on,
    OrderIdx: data.goods.length + 1,
    DistributionType1: 1,
    DistributionType2: 1,
    DistributionType3: 1,
    DistributionType4: 1,
    DistributionType5: 1,
    BatchManageTag: 0,
    ExpireManageTag: 0,
    ShelfLifeDays: 0,
    SaleSkuAttrTemplateNO: '',
    SaleSkuAttrJSON: '',
    SaleSkuAttr_DefaultPrice: Price,
    SkuAttrJSON: '',
    MainGoodsID: '',
    Sku: '',
    GoodsType: 0,
    IsConsumable: 0,
    ...given,
  }
}
