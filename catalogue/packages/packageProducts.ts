import type { StoredGoods, StoredService } from '@/checkout/content/contentMap'
import { $frame } from '@/core/backend/frame'
import type { Code } from '@/core/values/codes'
import type { Amount } from '@/core/values/money'
import type { SaleCommissionSetting } from '../fields/fieldValues'
import type { SaleTag } from '../products/saleState'
import type { PackageForm } from './packageDraft'

export interface PackageRow {
  CardID: Code
  CardDesc: string
  CateNO: Code
  CateDesc: string
  SalePrice: Amount
}

export interface TimesCardProduct extends PackageRow, SaleCommissionSetting {
  OrigPrice: Amount
  /** 1 if the package counts in the average order value. */
  CalcATV: Code
  /** The validity counts from the first use (1) or from the activation (0). */
  FirstConsumeDate: Code
  /** What a use earns the staff: a share of the price that was paid (1), or what is set for each service (0). */
  SalePriceWorkCommissionType: Code
  SaleTag: Code
  $1?: StoredService[] | null
  $2?: StoredGoods[] | null
}

export type PackagePost =
  ({ UpdateFlag: 'I' | 'U'; CardID?: Code } & PackageForm) | { UpdateFlag: 'ChangeTag'; CardID?: Code; Tag: SaleTag }

export const listPackages = (Tag: SaleTag) => $frame.getStdQueryData<PackageRow>('APP_V2MTimes', { Tag })

export const loadPackage = (CardID?: Code) => $frame.getDataObjectData<TimesCardProduct>('APP_V2MTimes', { CardID })

export const modifyPackage = (form: PackagePost) => $frame.postBusiness('APP_V2MTimesModify', form)

export const deletePackage = (CardID?: Code) => $frame.postBusiness('MerchantCardDel', { CardID })
