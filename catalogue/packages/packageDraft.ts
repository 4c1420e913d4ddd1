import { emptyCardContent, type CardContentMap } from '@/checkout/content/cardContent'
import { contentRows, groupbyGroupNO, mergeContent } from '@/checkout/content/contentMap'
import { GOODS_FIELDS, lists, SERVICE_FIELDS } from '@/checkout/content/contentPayload'
import type { Code } from '@/core/values/codes'
import { readAmount, type Amount } from '@/core/values/money'
import { mergerOf } from '@/core/values/versions'
import type { Categorized, SaleCommissionSetting } from '../fields/fieldValues'
import type { TimesCardProduct } from './packageProducts'

/** The values of `SalePriceWorkCommissionType`. */
export const USE_EARNS = { asConfigured: 0, shareOfPrice: 1 } as const

export interface PackageDraft extends Omit<Categorized, 'CateType'> {
  CardDesc: string
  OrigPrice: Amount
  SalePrice: Amount
  commission: SaleCommissionSetting
  CalcATV: Code
  FirstConsumeDate: number
  SalePriceWorkCommissionType: number
  SaleTag?: Code
  content: CardContentMap
}

export const blankPackage = (): PackageDraft => ({
  CardDesc: '',
  OrigPrice: 0,
  SalePrice: 0,
  commission: { SaleCommission: 100, SaleCommissionType: 4 },
  CalcATV: 1,
  FirstConsumeDate: 1,
  SalePriceWorkCommissionType: USE_EARNS.shareOfPrice,
  content: emptyCardContent(),
})

export function packageDraftOf(product: TimesCardProduct): PackageDraft {
  const { SaleCommission, SaleCommissionType, $1, $2, ...header } = product
  return {
    ...header,
    FirstConsumeDate: Number(header.FirstConsumeDate),
    SalePriceWorkCommissionType: Number(header.SalePriceWorkCommissionType),
    commission: { SaleCommission, SaleCommissionType },
    content: groupbyGroupNO($1 ?? [], $2 ?? []),
  }
}

export const mergePackages = mergerOf<PackageDraft & Categorized>({ content: mergeContent })

/** Staff would earn nothing for a use of a free package, if their commission is a share of its price. */
export const sharesZeroPrice = ({ SalePrice, SalePriceWorkCommissionType }: PackageDraft) =>
  readAmount(SalePrice).isZero() && SalePriceWorkCommissionType === USE_EARNS.shareOfPrice

export const isEmpty = ({ content }: PackageDraft) => !Object.keys({ ...content.service, ...content.goods }).length

export function packageForm(draft: PackageDraft) {
  const { CardDesc, CateNO, SalePrice, OrigPrice, CalcATV, SalePriceWorkCommissionType, FirstConsumeDate } = draft
  const services = contentRows(draft.content.service)
  const goods = contentRows(draft.content.goods)
  return {
    CardDesc,
    CateNO,
    SalePrice,
    OrigPrice,
    ...draft.commission,
    CalcATV,
    SalePriceWorkCommissionType,
    FirstConsumeDate,
    ProjectID: services.map(({ id }) => id),
    ...lists(services, 'Project_', SERVICE_FIELDS),
    Project_ExtWorkCommission: services.map(() => 0),
    GoodsID: goods.map(({ id }) => id),
    ...lists(goods, 'Goods_', GOODS_FIELDS),
  }
}

export type PackageForm = ReturnType<typeof packageForm>
