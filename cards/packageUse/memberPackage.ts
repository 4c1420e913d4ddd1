import type { GiftItem, LatestUse } from '@/checkout/gifts/giftEntries'
import type { Pet } from '@/checkout/order/orderValue'
import { $frame } from '@/core/backend/frame'
import { booking } from '@/core/booking/booking'
import type { Code } from '@/core/values/codes'
import type { Amount } from '@/core/values/money'
import type { PackageUseForm } from './packageUse'

export interface PackageKey {
  MemberID?: Code | null
  CardID?: Code
  /** The sale of the package. Without it, all of the member's packages of that product are meant. */
  PaperNO?: string
}

/** What is left of a member's package, with the merchant's settings. */
export interface MemberPackage extends LatestUse {
  /** The services, the goods and the member's pets. */
  $1: GiftItem[] | null
  $2: GiftItem[] | null
  $3?: Pet[] | null
  ConsumeSignature: Code
  WorkCommissionType: Code
  SaleCommissionGoodsType: Code
  ModifyOrderDate: Code
  SysVersion?: string
  /** The minimum length of the note on a discounted line. */
  OrderExtrachargeMemo: Amount
}

export const loadMemberPackage = ({ PaperNO, CardID, MemberID }: PackageKey) =>
  $frame.getDataObjectData<MemberPackage>('App_V3TimesSelect', { PaperNO, CardID, MemberID })

export const packageUseBooking = (form: PackageUseForm) => booking<{ OrderPaperNO: string }>('App_V2TimesConsume', form)
