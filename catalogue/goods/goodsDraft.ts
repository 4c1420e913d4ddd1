import { CATEGORY } from '@/controls/categories/categories'
import type { ProductRecord } from '@/core/scanning/barcode'
import { plainCode, type Code } from '@/core/values/codes'
import type { Amount } from '@/core/values/money'
import type { Categorized, SaleCommissionSetting, Specified } from '../fields/fieldValues'
import { GOODS_SPECS } from '../specs/specs'
import type { GoodsForm, GoodsRecord } from './goods'

/** What the goods editors change. Unlike in the record, `SpecType` is the type of the unit picker. */
export interface GoodsDraft extends Categorized, Specified {
  GoodsDesc: string
  GoodsNO: string
  Barcode: string
  OrigPrice: Amount
  Price: Amount
  /** One picture at most. */
  Url0: string[]
  SaleCommission: SaleCommissionSetting
  CalcATV: number
  SaleTag?: Code
}

/** "Piece", as the backend stores it. */
const DEFAULT_UNIT = '个'

/** The fields that belong to one product alone, and that "Add another" therefore resets. */
export const ownFields = () => ({ GoodsDesc: '', GoodsNO: '', Barcode: '', OrigPrice: 0, Price: 0 })

export const blankGoods = (): GoodsDraft => ({
  ...ownFields(),
  CateType: CATEGORY.goods,
  SpecType: GOODS_SPECS,
  Spec: { Spec: '1', SpecDesc: DEFAULT_UNIT },
  Url0: [],
  SaleCommission: { SaleCommission: 100, SaleCommissionType: 4 },
  CalcATV: 1,
})

export const goodsDraftOf = (record: GoodsRecord): GoodsDraft => ({
  ...blankGoods(),
  GoodsDesc: record.GoodsDesc,
  GoodsNO: record.GoodsNO ?? '',
  Barcode: record.Barcode ?? '',
  CateNO: record.CateNO,
  CateDesc: record.CateDesc,
  OrigPrice: record.OrigPrice ?? 0,
  Price: record.Price ?? 0,
  Url0: record.Url0 ? [record.Url0] : [],
  Spec: { Spec: String(record.Spec ?? ''), SpecDesc: record.SpecDesc ?? '' },
  SaleCommission: { SaleCommission: record.SaleCommission, SaleCommissionType: record.SaleCommissionType },
  CalcATV: Number(record.CalcATV),
  SaleTag: record.SaleTag,
})

export const goodsFormOf = (draft: GoodsDraft): Omit<GoodsForm, 'UpdateFlag' | 'GoodsID'> => ({
  GoodsDesc: draft.GoodsDesc.replace(/[\r\n]/g, ''),
  GoodsNO: String(draft.GoodsNO).trim(),
  Barcode: plainCode(draft.Barcode),
  CateNO: draft.CateNO,
  OrigPrice: draft.OrigPrice,
  Price: draft.Price,
  Url0: draft.Url0[0] ?? '',
  ...draft.SaleCommission,
  CalcATV: draft.CalcATV,
  SpecType: draft.Spec.SpecDesc,
  Spec: draft.Spec.Spec,
})

/** Takes over what the product database knows about a barcode, and keeps the rest. */
export function fillFromProduct(draft: GoodsDraft, { Barcode, GoodsDesc, Spec, SpecDesc, Url }: ProductRecord) {
  if (Barcode) draft.Barcode = Barcode
  if (GoodsDesc) draft.GoodsDesc = GoodsDesc
  if (Spec) draft.Spec = { Spec: String(Spec), SpecDesc: SpecDesc || draft.Spec.SpecDesc }
  if (Url) draft.Url0 = [Url]
}
